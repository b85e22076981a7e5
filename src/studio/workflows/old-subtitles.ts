import { type DelogoRect, errorText, type MediaAsset, type ScriptMaterial } from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { Stopped, unlessStopped } from './stopping.ts'

const MOST_REGIONS = 2
const UNKNOWN_LENGTH_SEC = 12
const FIRST_PERCENT = 10

/**
 * Looks for burnt-in subtitles in the clips of a script that nobody has looked at yet. Their boxes go to the project for
 * which the run began. A clip that can't be read stays as it is, and `trouble` says why.
 */
export async function findOldSubtitles(
  material: ScriptMaterial,
  projectId: string,
  signal: AbortSignal | undefined,
): Promise<{ material: ScriptMaterial; trouble?: string }> {
  const { setOcrProgress } = useLumetraStore.getState()
  const found = new Map<string, DelogoRect[]>()
  let trouble: string | undefined
  for (const { id, path, kind, duration, delogoRegions } of material.assets) {
    if (kind !== 'video' || !path || delogoRegions) continue
    setOcrProgress(id, FIRST_PERCENT)
    try {
      const request = {
        videoPath: path,
        maxRegions: MOST_REGIONS,
        durationSec: duration || UNKNOWN_LENGTH_SEC,
      }
      const answer = await unlessStopped(window.lumetraApi.detectSubtitlesOcr(request), signal)
      if (answer.errorMessage) trouble ??= answer.errorMessage
      else {
        found.set(path, answer.regions)
        useLumetraStore.runOnProject(projectId, 'updateAssetDelogo', id, answer.regions)
      }
    } catch (error) {
      if (error instanceof Stopped) throw error
      trouble ??= errorText(error)
    } finally {
      setOcrProgress(null, 0)
    }
  }
  const marked = (assets: MediaAsset[]) =>
    assets.map((asset) => {
      const regions = found.get(asset.path)
      return regions ? { ...asset, delogoRegions: regions } : asset
    })
  return {
    material: {
      ...material,
      assets: marked(material.assets),
      harvested: marked(material.harvested),
      delogoRegions: [...material.delogoRegions, ...[...found.values()].flat()],
    },
    trouble,
  }
}
