import {
  buildLocalMediaUrl,
  changeEach,
  checksumOf,
  isNarrated,
  isSameFile,
  type MediaAsset,
  type ModeWorkspaceSlice,
  patched,
  pick,
  type QueueJob,
  roundToDecimals,
  type Scene,
} from '../../shared/index.ts'
import type { Change } from './action-row.ts'
import { pathKey } from './scenes/assets.ts'
import { dropVoicedAudio } from './scenes/scene-list.ts'
import type { StudioState } from './state.ts'

/*
 * She corrects a photo, a clip or a logo, and saves it under its old name. Every project that has the file then knows
 * how long and how large it is now, and a film that shows the old one is no longer up to date. Lines that were read in the
 * voice of a recording are read again.
 */

type Stretch = Pick<Scene, 'mediaPath' | 'inSec' | 'outSec'>
type Film = Pick<ModeWorkspaceSlice, 'assets' | 'scenes' | 'filmContents'>

/** Clips come with lengths that are rounded in many ways. */
const SAME_MOMENT_SEC = 0.1

/** What is her own about a medium, whatever its file holds. */
const OWN_FACTS = ['id', 'name', 'createdAt', 'isAdded'] as const satisfies (keyof MediaAsset)[]

/** No film that is made from now on has these contents. */
const outdate = (filmContents = ''): string => filmContents && checksumOf(`${filmContents} corrected`)

/** The contents of a film; one whose files were corrected since its making began may show the former ones. */
export function contentsOfMade(
  filmContents: string,
  scenes: readonly Scene[],
  began: StudioState['correctedFiles'],
  now: StudioState['correctedFiles'],
): string {
  const isCorrected = (path = '') => {
    const address = buildLocalMediaUrl(path)
    return began[address] !== now[address]
  }
  const isOld = scenes.some((scene) => isCorrected(scene.mediaPath) || isCorrected(scene.secondaryMediaPath))
  return isOld ? outdate(filmContents) : filmContents
}

/** The corrected files, found by the paths of the old ones. */
class CorrectedFiles {
  readonly #byPath: ReadonlyMap<string, MediaAsset>

  constructor(files: readonly MediaAsset[]) {
    this.#byPath = new Map(files.map((file) => [pathKey(file.path), file]))
  }

  find(path: string | undefined): MediaAsset | undefined {
    return this.#byPath.get(pathKey(path ?? ''))
  }

  measure(assets: readonly MediaAsset[]): MediaAsset[] {
    return changeEach(assets, (asset) => {
      const file = this.find(asset.path)
      if (!file) return asset
      const { delogoRegions = asset.delogoRegions } = file
      return patched(file, { ...pick(asset, OWN_FACTS), delogoRegions })
    })
  }

  /** A stretch that went to the end of its clip goes to the new end; what she cut away stays away. */
  #stretch<T extends Stretch>(shown: T, former: readonly MediaAsset[], grows = true): T {
    const { mediaPath, inSec, outSec } = shown
    const file = this.find(mediaPath)
    if (file?.kind !== 'video' || !(file.duration > inSec)) return shown
    const formerSec = former.find(({ path }) => isSameFile(path, mediaPath))?.duration ?? 0
    const wentToEnd = grows && formerSec > 0 && Math.abs(outSec - formerSec) < SAME_MOMENT_SEC
    if (!wentToEnd && outSec <= file.duration) return shown
    return patched(shown, { outSec: roundToDecimals(file.duration, 2) } as Partial<T>)
  }

  follow(scenes: readonly Scene[], former: readonly MediaAsset[], recording: string | undefined): Scene[] {
    return changeEach(this.find(recording) ? dropVoicedAudio(scenes) : scenes, (scene) => {
      const isSpokenOver = isNarrated(scene)
      // A cut under a narration was made to its length.
      const { inSec, outSec } = this.#stretch(scene, former, !(isSpokenOver && scene.userTrimmed))
      const boxes = this.find(scene.mediaPath)?.delogoRegions
      return patched(scene, {
        outSec,
        ...(boxes && scene.delogoRegions && { delogoRegions: boxes }),
        ...(!isSpokenOver && outSec !== scene.outSec && { estimatedDurationSec: outSec - inSec }),
        ...(scene.typedOver && {
          typedOver: changeEach(scene.typedOver, (medium) => this.#stretch(medium, former)),
        }),
      })
    })
  }

  isShownIn(scenes: readonly Scene[] = []): boolean {
    return scenes.some(({ mediaPath, secondaryMediaPath }) =>
      [mediaPath, secondaryMediaPath].some((path) => this.find(path)),
    )
  }

  film<T extends Film>(film: T, recording: string | undefined): T {
    const { assets, scenes, filmContents } = film
    return patched(film, {
      assets: this.measure(assets),
      scenes: this.follow(scenes, assets, recording),
      ...(this.isShownIn(scenes) && { filmContents: outdate(filmContents) }),
    } as Partial<T>)
  }

  job(job: QueueJob): QueueJob {
    const { addedAssets = [], snapshot, sourceInput } = job
    const source = job.sourceType === 'files' ? this.find(sourceInput) : undefined
    const scenes = snapshot && this.follow(snapshot.scenes, addedAssets, snapshot.customRefWavPath)
    return patched(job, {
      ...(job.addedAssets && { addedAssets: this.measure(addedAssets) }),
      ...(snapshot && { snapshot: patched(snapshot, { scenes }) }),
      ...(source && {
        mediaDurationSec: source.duration,
        mediaWidth: source.width,
        mediaHeight: source.height,
      }),
      ...((source || this.isShownIn(scenes)) && { filmContents: outdate(job.filmContents) }),
    })
  }
}

/** Takes files that were corrected under their old names, as they were measured anew. */
export function takeCorrectedFiles(state: StudioState, files: MediaAsset[]): Change {
  if (files.length === 0) return null
  const corrected = new CorrectedFiles(files)
  const { article, video } = state.modeWorkspaces
  const { assets, scenes, filmContents } = corrected.film(state, state.customVoiceWavPath)
  const counts = files.map(({ path }) => {
    const address = buildLocalMediaUrl(path)
    return [address, (state.correctedFiles[address] ?? 0) + 1]
  })
  const pictures = Object.entries(state.imageDataUrlCache).filter(([path]) => !corrected.find(path))
  return {
    assets,
    scenes,
    filmContents,
    modeWorkspaces: {
      article: corrected.film(article, article.settings?.customVoiceWavPath),
      video: corrected.film(video, video.settings?.customVoiceWavPath),
    },
    queue: changeEach(state.queue, (job) => corrected.job(job)),
    correctedFiles: { ...state.correctedFiles, ...Object.fromEntries(counts) },
    imageDataUrlCache: Object.fromEntries(pictures),
  }
}
