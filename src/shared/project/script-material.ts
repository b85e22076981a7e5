import { isAutoWebAsset } from '../media-address.ts'
import type { DelogoRect, MediaAsset, Project, QueueJob, SourceBundle } from '../records/index.ts'
import { mergeAssets, pathKey } from './assets.ts'

/** What a script is written from. */
export interface ScriptMaterial {
  title: string
  siteName: string
  publishedDateText: string
  body: string
  /** Everything that the script may show. */
  assets: MediaAsset[]
  /** What the source brought; it joins the project together with the script. */
  harvested: MediaAsset[]
  delogoRegions: DelogoRect[]
}

type Source = Pick<Project, 'sourceUrl' | 'topicPrompt' | 'inputSourceMode' | 'assets'>

/** A topic of this length is an article of its own. */
const ARTICLE_CHARACTERS = 250
/** A typed text of this length takes the place of the article that was read. */
const OWN_TEXT_CHARACTERS = 60
/** A body that an article without address needs to be written from again. */
const REUSABLE_BODY_CHARACTERS = 80

const isWebAddress = (text: string): boolean => /^https?:\/\//i.test(text)

/** The files that a script may show before its source is read. */
function chooseOwnAssets(project: Source, job: QueueJob | undefined): MediaAsset[] {
  const address = project.sourceUrl.trim()
  const isNewSource = address !== '' || project.topicPrompt.trim() !== ''
  const assets = isNewSource ? project.assets.filter((asset) => !isAutoWebAsset(asset)) : project.assets
  const jobFile = job?.sourceType === 'files' ? pathKey(job.sourceInput) : ''
  if (!jobFile || isWebAddress(address)) return assets
  const ofJob = assets.filter((asset) => pathKey(asset.path) === jobFile)
  return ofJob.length ? ofJob : assets
}

/** The harvest that the project's job holds already, when it is the one that is asked for. */
function findReusableBundle(address: string, job: QueueJob | undefined): SourceBundle | undefined {
  const bundle = job?.harvestedBundle
  if (!bundle?.ok) return undefined
  const fits = address
    ? address.toLowerCase() === bundle.sourceUrl.trim().toLowerCase()
    : bundle.cleanBodyText.length >= REUSABLE_BODY_CHARACTERS
  return fits ? bundle : undefined
}

/** The address that has to be read before a script can be written; empty when the job's harvest will do. */
export function findUnreadAddress(project: Source, job: QueueJob | undefined): string {
  const address = project.sourceUrl.trim()
  return isWebAddress(address) && !findReusableBundle(address, job) ? address : ''
}

const fromBundle = (bundle: SourceBundle, assets: MediaAsset[], body: string): ScriptMaterial => ({
  title: bundle.title,
  siteName: bundle.siteName,
  publishedDateText: bundle.publishedDateText,
  body,
  assets: mergeAssets(
    assets,
    bundle.assets.filter((asset) => asset.path),
  ),
  harvested: bundle.assets,
  delogoRegions: bundle.autoDelogoRegions ?? [],
})

/**
 * Collects what a project's next script is written from. `harvest` is what its unread address gave, if it could
 * be read; otherwise the harvest that its job holds is used again.
 */
export function gatherScriptMaterial(
  project: Source,
  job: QueueJob | undefined,
  harvest?: SourceBundle,
): ScriptMaterial {
  const address = project.sourceUrl.trim()
  const topic = project.topicPrompt.trim()
  const assets = chooseOwnAssets(project, job)
  let material: ScriptMaterial
  const known = findReusableBundle(address, job)
  if (harvest) {
    material = fromBundle(harvest, assets, [topic, harvest.cleanBodyText].filter(Boolean).join('\n\n'))
  } else if (known) {
    const body = topic.length >= OWN_TEXT_CHARACTERS ? topic : known.cleanBodyText || topic
    material = { ...fromBundle(known, assets, body), title: known.title || job!.title }
  } else {
    material = {
      title: '',
      siteName: '',
      publishedDateText: '',
      body: !isWebAddress(address) && topic.length >= ARTICLE_CHARACTERS ? topic : '',
      assets,
      harvested: [],
      delogoRegions: [],
    }
  }
  if (project.inputSourceMode === 'video') return material
  return { ...material, assets: material.assets.filter((asset) => asset.kind === 'image') }
}
