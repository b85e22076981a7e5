import { type DelogoRect, isAutoWebAsset, isVideoPath, type MediaAsset } from '../../shared/index.ts'
import { markOfFile } from '../platform/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { readOldSubtitles } from './old-subtitles.ts'
import { unlessStopped } from './stopping.ts'

type KnownFile = Pick<MediaAsset, 'path'> & Partial<Pick<MediaAsset, 'sizeBytes' | 'delogoRegions'>>

/** Every file of the user's own that a project or a list names; media with the size that they had. */
function ownFiles(): KnownFile[] {
  const { assets, modeWorkspaces, queue, ...studio } = useLumetraStore.getState()
  const { background, staticLogo, bouncingLogo } = studio.customOverlay
  const others = [
    ...studio.customBackgroundLibrary.map(({ path }) => path),
    ...[background.customMediaPath, staticLogo.logoPath, bouncingLogo.logoPath, studio.customBgmPath],
    ...Object.keys(studio.imageDataUrlCache),
    ...[studio.customVoiceWavPath, ...queue.map(({ snapshot }) => snapshot?.customRefWavPath ?? '')],
  ]
  const media = [
    ...assets,
    ...Object.values(modeWorkspaces).flatMap((workspace) => workspace.assets),
    ...queue.flatMap(({ addedAssets = [] }) => addedAssets),
  ]
  return [
    ...others.filter((path) => path.trim()).map((path) => ({ path })),
    ...media.filter((asset) => asset.path && !isAutoWebAsset(asset)),
  ]
}

/** Programs write a clip for minutes, often while she is back in the studio. One that grows is looked at again. */
const WRITING_PAUSE_MS = 1000

/** The present marks of files. One after another: a drive that doesn't answer must not keep the pictures of the page waiting. */
async function marksOf(paths: Iterable<string>): Promise<Map<string, string>> {
  const marks = new Map<string, string>()
  for (const path of new Set(paths)) marks.set(path, await markOfFile(path))
  return marks
}

const SAME_PLACE = 0.02

/** Whether boxes hide the same places of a picture; a film that is made meanwhile is up to date then. */
const areSame = (before: readonly DelogoRect[], now: readonly DelogoRect[]): boolean =>
  before.length === now.length &&
  before.every((box, index) =>
    (['x', 'y', 'w', 'h'] as const).every((side) => Math.abs(box[side] - now[index]![side]) < SAME_PLACE),
  )

/** The newest look for corrections, and the search for old subtitles in corrected clips. */
let last: Promise<unknown> = Promise.resolve()
let searches: Promise<unknown> = Promise.resolve()

/** A drive that doesn't answer keeps no film waiting for longer. */
const LONGEST_WAIT_MS = 10_000

/** Waits for what she has just corrected, so that the film that she makes at once is of it. */
export async function untilCorrectionsAreTaken(signal?: AbortSignal): Promise<void> {
  const limit = new Promise((resolve) => setTimeout(resolve, LONGEST_WAIT_MS))
  await unlessStopped(Promise.race([last.then(() => searches), limit]), signal)
}

/**
 * Looks for files that she has corrected under their old names, whenever she leaves the window or comes back to it: it
 * is in another one that she corrects them. Corrections from before the start are found, too.
 */
export function startWatchForCorrections(): () => void {
  const seen = new Map<string, string>()

  /** Old subtitles that were looked for in a clip may be elsewhere in its correction, or gone. */
  async function coverAnew(clip: MediaAsset, covered: readonly DelogoRect[]): Promise<void> {
    const mark = seen.get(clip.path)
    const { regions, errorMessage } = await readOldSubtitles(clip)
    if (errorMessage || areSame(covered, regions) || seen.get(clip.path) !== mark) return
    useLumetraStore.getState().takeCorrectedFiles([{ ...clip, delogoRegions: regions }])
  }

  async function look(): Promise<void> {
    if (!useLumetraStore.getState().workspaceHydrated) return
    const files = ownFiles()
    const marks = await marksOf(files.map(({ path }) => path))
    const changed = new Set(
      files.flatMap(({ path, sizeBytes }) => {
        const [before, now] = [seen.get(path), marks.get(path)]
        return now && (before ? now !== before : sizeBytes && !now.startsWith(`${sizeBytes} `)) ? path : []
      }),
    )
    for (const [path, now] of marks) if (now && !changed.has(path)) seen.set(path, now)
    if (changed.size === 0) return
    // A photo is written in no time, and she may export at once.
    const clips = [...changed].filter(isVideoPath)
    if (clips.length > 0) await new Promise((resolve) => setTimeout(resolve, WRITING_PAUSE_MS))
    const later = await marksOf(clips)
    const written = [...changed].filter((path) => !later.has(path) || later.get(path) === marks.get(path))
    for (const path of written) seen.set(path, marks.get(path)!)
    if (written.length < changed.size) onChange()
    if (written.length === 0) return
    const measured = await window.lumetraApi.probeMediaFiles(written)
    useLumetraStore.getState().takeCorrectedFiles(measured)
    for (const clip of measured) {
      const read = files.find((file) => file.path === clip.path && file.delogoRegions)
      if (!read) continue
      const search = coverAnew(clip, read.delogoRegions!).catch((error) => reportError(error))
      searches = Promise.all([searches, search])
    }
  }

  const onChange = () => {
    last = last.then(look).catch((error) => reportError(error))
  }
  const stop = useLumetraStore.subscribe((studio, before) => {
    if (studio.workspaceHydrated && !before.workspaceHydrated) onChange()
  })
  window.addEventListener('focus', onChange)
  window.addEventListener('blur', onChange)
  return () => {
    stop()
    window.removeEventListener('focus', onChange)
    window.removeEventListener('blur', onChange)
  }
}
