import { type DelogoRect, errorText, type MediaAsset, type ScriptMaterial } from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { Stopped, unlessStopped } from './stopping.ts'

const MOST_REGIONS = 2
const UNKNOWN_LENGTH_SEC = 12
const FIRST_PERCENT = 10

/** Looks for burnt-in subtitles in a clip. */
export const readOldSubtitles = ({ path, duration }: Pick<MediaAsset, 'path' | 'duration'>) =>
  window.lumetraApi.detectSubtitlesOcr({
    videoPath: path,
    maxRegions: MOST_REGIONS,
    durationSec: duration || UNKNOWN_LENGTH_SEC,
  })

/** The boxes that were found in clips, by their paths. */
type FoundBoxes = ReadonlyMap<string, DelogoRect[]>

/**
 * Looks for burnt-in subtitles in clips that nobody has looked at yet. Their boxes go to the project for which the run
 * began, as part of its script if that has just come. A clip that can't be read stays as it is, and `trouble` says why.
 */
export async function findOldSubtitles(
  assets: readonly MediaAsset[],
  projectId: string,
  signal: AbortSignal | undefined,
  isOfNewScript = false,
): Promise<{ found: FoundBoxes; trouble?: string }> {
  const { setOcrProgress } = useLumetraStore.getState()
  const found = new Map<string, DelogoRect[]>()
  let trouble: string | undefined
  for (const { id, path, kind, duration, delogoRegions } of assets) {
    if (kind !== 'video' || !path || delogoRegions) continue
    setOcrProgress(id, FIRST_PERCENT)
    try {
      const answer = await unlessStopped(readOldSubtitles({ path, duration }), signal)
      if (answer.errorMessage) trouble ??= answer.errorMessage
      else {
        found.set(path, answer.regions)
        const { finishScript, runOnProject } = useLumetraStore
        const bring = isOfNewScript ? finishScript : runOnProject
        bring(projectId, 'updateAssetDelogo', id, answer.regions)
      }
    } catch (error) {
      if (error instanceof Stopped) throw error
      trouble ??= errorText(error)
    } finally {
      setOcrProgress(null, 0)
    }
  }
  return { found, trouble }
}

/** What a script is written from, with the boxes that were found in its clips. */
export function withFoundBoxes(material: ScriptMaterial, found: FoundBoxes): ScriptMaterial {
  const marked = (assets: MediaAsset[]) =>
    assets.map((asset) => {
      const regions = found.get(asset.path)
      return regions ? { ...asset, delogoRegions: regions } : asset
    })
  return {
    ...material,
    assets: marked(material.assets),
    harvested: marked(material.harvested),
    delogoRegions: [...material.delogoRegions, ...[...found.values()].flat()],
  }
}
