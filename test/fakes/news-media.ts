/** Photos, clips and streams that the fake news sites show. Each is drawn once, when it is asked for. */
import { mkdtempSync, rmSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setImmediate as nextTurn } from 'node:timers/promises'
import { getFfmpegPath, runChild } from '../../src/host/index.ts'
import { paintLandscape } from './landscape.ts'

const PAINTED_WIDTH = 360
const ENCODERS: Record<string, string[]> = {
  '.jpg': ['-c:v', 'mjpeg', '-q:v', '3', '-pix_fmt', 'yuvj420p'],
  '.png': ['-c:v', 'png'],
  '.webp': ['-c:v', 'libwebp', '-quality', '82'],
}

async function ffmpeg(args: readonly string[], input?: Uint8Array): Promise<Buffer> {
  const result = await runChild(getFfmpegPath(), ['-v', 'error', '-y', ...args], { input })
  if (result.code !== 0) throw new Error(`ffmpeg: ${result.outcome} ${result.errorTail}`)
  return result.stdout
}

/** A landscape with grain; every name gives another one. */
export async function drawPhoto(name: string, size = '800x600', ending = '.jpg'): Promise<Buffer> {
  // Painting holds up everything else; the heads of answers that were asked for together go out before it.
  await nextTurn()
  const [width = 0, height = 0] = size.split('x').map(Number)
  const [w, h] = [PAINTED_WIDTH, Math.round((PAINTED_WIDTH * height) / width)]
  const input = ['-f', 'rawvideo', '-pix_fmt', 'rgb24', '-s', `${w}x${h}`, '-i', 'pipe:0']
  const filter = `scale=${width}:${height}:flags=bicubic,noise=alls=9`
  const output = [...(ENCODERS[ending] ?? []), '-f', 'image2pipe', 'pipe:1']
  return ffmpeg([...input, '-vf', filter, '-frames:v', '1', ...output], paintLandscape(name, w, h))
}

/** A folder with a clip and recorded streams of it, drawn when first needed. */
export class ClipFolder {
  readonly path = mkdtempSync(join(tmpdir(), 'lumetra-news-'))
  #files = new Map<string, Promise<unknown>>()

  #once(name: string, make: () => Promise<unknown>): Promise<unknown> {
    const known = this.#files.get(name) ?? make()
    this.#files.set(name, known)
    return known
  }

  #clip = () =>
    this.#once('clip', () => {
      const picture = ['-f', 'lavfi', '-i', 'mandelbrot=s=640x360:r=25']
      const sound = ['-f', 'lavfi', '-i', 'sine=f=330:r=48000']
      const encoding = [
        '-t',
        '6',
        '-c:v',
        'libx264',
        '-preset',
        'ultrafast',
        '-g',
        '50',
        '-pix_fmt',
        'yuv420p',
      ]
      const output = ['-c:a', 'aac', '-movflags', '+faststart', join(this.path, 'clip.mp4')]
      return ffmpeg([...picture, ...sound, ...encoding, ...output])
    })

  #stream = () =>
    this.#once('stream', async () => {
      await this.#clip()
      const pieces = ['-hls_time', '2', '-hls_playlist_type', 'vod', '-hls_segment_filename']
      const names = [join(this.path, 'piece%d.ts'), join(this.path, 'stream.m3u8')]
      await ffmpeg(['-i', join(this.path, 'clip.mp4'), '-c', 'copy', ...pieces, ...names])
    })

  /** The bytes of "clip.mp4", or of a file of the stream "stream.m3u8". */
  async read(name: string): Promise<Buffer> {
    await (name === 'clip.mp4' ? this.#clip() : this.#stream())
    return readFile(join(this.path, name))
  }

  remove(): void {
    rmSync(this.path, { recursive: true, force: true })
  }
}
