import type { Project, QueueJobSnapshot, Scene } from '../records/index.ts'
import { isNarrated } from '../text/narration.ts'
import { changeEach, patched } from '../values.ts'
import { isVisual } from './assets.ts'
import { computeSourceSignature, languageOfSignature } from './source-signature.ts'

/** Whether somebody wrote these scenes: one is narrated or plays its clip's own sound. */
export function holdsScript(scenes: readonly Scene[] | undefined): boolean {
  return scenes?.some((scene) => scene.isSoundbite || isNarrated(scene)) ?? false
}

/**
 * Whether a script has to be written before a film is made: there is none yet, or the address is another one and
 * the user has changed no line. Clips and photos without an address or a topic are shown as they stand.
 */
export function isScriptStale(project: Project): boolean {
  if (project.isDemoProject) return true
  const address = project.sourceUrl.trim()
  if (!holdsScript(project.scenes)) return address !== '' || project.topicPrompt.trim() !== ''
  return address !== '' && address !== project.lastAnalyzedUrl && !project.isScriptEdited
}

/** Whether settings were changed that the present script does not follow. */
export function hasNewScriptSettings(project: Project): boolean {
  const { lastAnalyzedSignature } = project
  return lastAnalyzedSignature !== '' && lastAnalyzedSignature !== computeSourceSignature(project)
}

/** Whether a voice would read a script of another language, of which the user has changed no line. */
export function isInOtherLanguage(project: Project): boolean {
  const written = languageOfSignature(project.lastAnalyzedSignature)
  return !project.isScriptEdited && written !== '' && written !== project.targetLanguage
}

/** The scenes with a picture or clip of the project, in turn, where one has none. */
export function fillBareScenes({ scenes, assets }: Pick<Project, 'scenes' | 'assets'>): Scene[] {
  const media = assets.filter(isVisual)
  let turn = 0
  return changeEach(scenes, (scene) => {
    if (scene.mediaPath?.trim() || media.length === 0) return scene
    const asset = media[turn++ % media.length]!
    return asset.path ? patched(scene, { mediaAssetId: asset.id, mediaPath: asset.path }) : scene
  })
}

const CONTENT_FIELDS = new Set<string>([
  'projectTitle',
  'scenes',
  'projectDelogoRegions',
  'isScriptEdited',
  'lastAnalyzedSignature',
])

/**
 * Whether a job was frozen with its settings. One that only holds scenes goes by what a new project begins with
 * until somebody writes its script.
 */
export function holdsSettings(snapshot: QueueJobSnapshot | undefined): boolean {
  return Object.entries(snapshot ?? {}).some(
    ([field, value]) => value !== undefined && !CONTENT_FIELDS.has(field),
  )
}
