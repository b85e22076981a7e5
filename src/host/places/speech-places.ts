import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { getSharedModelsDir, resolveSharedEcosystemHubRoot } from './ecosystem-folders.ts'
import { discoverEcosystemComponentOnMiss } from './family-installs.ts'
import { ensureFastLink } from './folder-links.ts'
import { getResourcesRoot, getWorkspaceRoot, sourceRoot } from './install-roots.ts'
import { LOCAL_VIENEU_FOLDER, OMNIVOICE_FOLDER, VIENEU_FOLDER, WORKERS_FOLDER } from './names.ts'
import { isFile } from './system.ts'

/* Where the speech engines have their models, their worker scripts and their voice samples. */

const holds = (folder: string, ...names: string[]) => existsSync(join(folder, ...names))

const isVieNeuRoot = (folder: string) =>
  holds(folder, 'hub') ||
  holds(folder, 'site-packages', 'vieneu') ||
  holds(folder, 'models', 'huggingface_cache', 'hub')
const isOmniVoiceRoot = (folder: string) => holds(folder, 'models', 'omnivoice', 'model.safetensors')

/** The first valid model root; one that another program brought is linked into the shared folder. */
function findModelRoot(
  folderName: string,
  namedRoot: string | undefined,
  isValid: (folder: string) => boolean,
): string | null {
  const places = [getWorkspaceRoot(), getResourcesRoot(), resolveSharedEcosystemHubRoot()]
  const roots = places.filter((place) => place !== null).map((place) => join(place, folderName))
  const known = [namedRoot, ...roots].find((root) => root && isValid(root))
  if (known) return known
  const found = discoverEcosystemComponentOnMiss(folderName, isValid)
  if (found) ensureFastLink(join(getSharedModelsDir(), folderName), found)
  return found
}

/** The model root of the CPU voices, or null. */
export function resolveSharedVieNeuRoot(): string | null {
  return findModelRoot(VIENEU_FOLDER, process.env.LUMETRA_CPU_VOICE_ROOT, isVieNeuRoot)
}

/** The runtime root of the GPU voices, or null. */
export function resolveSharedOmniVoiceRoot(): string | null {
  return findModelRoot(OMNIVOICE_FOLDER, process.env.OMNIVOICE_RUNTIME_ROOT, isOmniVoiceRoot)
}

/** The folder of CPU voices that belongs to this installation, or null. */
export function getLocalVieNeuRoot(): string | null {
  const places = [
    join(getWorkspaceRoot(), 'Local'),
    join(getResourcesRoot(), LOCAL_VIENEU_FOLDER),
    join(process.cwd(), LOCAL_VIENEU_FOLDER),
  ]
  return places.find((place) => existsSync(getLocalVieNeuVoiceDir(place))) ?? null
}

/** The reference recordings inside the local folder of CPU voices. */
export const getLocalVieNeuVoiceDir = (localRoot: string) => join(localRoot, 'Voice')

/** The cache of model files inside the local folder of CPU voices. */
export const getLocalVieNeuModelCache = (localRoot: string) =>
  join(localRoot, 'models', 'preset_local', 'huggingface_cache')

/** The script of a worker: the compiled form before the source in each folder; it may be missing. */
function resolveWorkerScriptCandidate(
  scriptName: string,
  extraRoots: readonly (string | null | undefined)[] = [],
): string {
  const roots = [getResourcesRoot(), getWorkspaceRoot(), sourceRoot(), ...extraRoots]
  const scripts = roots
    .filter((root) => !!root)
    .flatMap((root) => ['.pyc', '.py'].map((ending) => join(root!, WORKERS_FOLDER, scriptName + ending)))
  return scripts.find(isFile) ?? join(getWorkspaceRoot(), WORKERS_FOLDER, `${scriptName}.py`)
}

/** The worker of the GPU voices; a runtime may bring its own. */
export const getOmniVoiceWorkerScriptPath = () =>
  resolveWorkerScriptCandidate('omnivoice_worker', [resolveSharedOmniVoiceRoot()])
/** The worker of the CPU voices. */
export const getVieNeuWorkerScriptPath = () => resolveWorkerScriptCandidate('vieneu_worker')
/** The worker that finds subtitles in clips. */
export const getSubtitleWorkerScriptPath = () => resolveWorkerScriptCandidate('subtitle_worker')
/** The fallback worker of the online voices. */
export const getEdgeTtsWorkerScriptPath = () => resolveWorkerScriptCandidate('edge_tts_worker')

/** Samples of voices that come with the program. */
export const getVoiceLibraryRoot = () => join(getResourcesRoot(), 'audio', 'voice-library')
/** Sentences and samples for the voice picker. */
export const getVoicePreviewsRoot = () => join(getResourcesRoot(), 'audio', 'voice-previews')
/** Voice catalogues that the local engines read. */
export const getVoiceDataRoot = () => join(getResourcesRoot(), 'voice_data')
