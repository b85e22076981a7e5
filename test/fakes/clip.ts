import { spawnSync } from 'node:child_process'
import { join } from 'node:path'
import { getFfmpegPath } from '../../src/host/index.ts'
import type { MediaAsset } from '../../src/shared/index.ts'

/** A real clip of a moving picture, with a tone when it has sound. */
export function makeTestClip(folder: string, name: string, duration: number, hasAudio: boolean): MediaAsset {
  const path = join(folder, `${name}.mp4`)
  const picture = ['-f', 'lavfi', '-i', `testsrc2=s=320x180:r=5:d=${duration}`]
  const sound = hasAudio ? ['-f', 'lavfi', '-i', `sine=d=${duration}`] : []
  const args = ['-y', ...picture, ...sound, '-preset', 'ultrafast', path]
  const { status, stderr } = spawnSync(getFfmpegPath(), args)
  if (status !== 0) throw new Error(String(stderr))
  return { id: name, name, path, kind: 'video', duration, hasAudio, width: 320, height: 180 } as MediaAsset
}
