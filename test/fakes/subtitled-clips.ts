/** Clips with subtitles burnt into their picture, as platforms serve them. */
import { writeFile } from 'node:fs/promises'
import { getFfmpegPath, runChild } from '../../src/host/index.ts'

const FONTS = 'resources/fonts'

export interface SubtitledClip {
  size: string
  /** Shown one after another; a line break makes two lines. */
  texts: readonly string[]
  fontSize: number
  /** From the lower edge, in 288ths of the height. */
  margin: number
  /** As subtitle files write it. */
  color?: string
  seconds?: number
  /** How often a whole picture comes, in frames. */
  keyFrames?: number
}

const clock = (seconds: number) => new Date(seconds * 1000).toISOString().slice(11, 23).replace('.', ',')

/** Draws a clip of a moving picture with these subtitles, or none. */
export async function drawSubtitledClip(path: string, clip: SubtitledClip): Promise<void> {
  const { size, texts, fontSize, margin, color = '&HFFFFFF', seconds = 10, keyFrames = 50 } = clip
  const each = seconds / Math.max(1, texts.length)
  const cues = texts.map((text, place) =>
    [place + 1, `${clock(place * each)} --> ${clock((place + 1) * each)}`, text, ''].join('\n'),
  )
  const subtitles = `${path}.srt`
  await writeFile(subtitles, cues.join('\n'))
  const style = `FontName=Be Vietnam Pro,Bold=1,FontSize=${fontSize},MarginV=${margin},PrimaryColour=${color}`
  const filter = texts.length ? `subtitles=${subtitles}:fontsdir=${FONTS}:force_style='${style}'` : 'null'
  const picture = `gradients=s=${size}:r=25:c0=0x1d3b53:c1=0x6b8f71:c2=0x804a2e:nb_colors=3:speed=0.02,format=yuv420p,noise=alls=6:allf=t`
  const encoder = ['-c:v', 'libx264', '-preset', 'ultrafast', '-g', String(keyFrames), '-pix_fmt', 'yuv420p']
  const sound = ['-f', 'lavfi', '-i', 'sine=f=330:r=48000', '-c:a', 'aac']
  const args = ['-v', 'error', '-y', '-f', 'lavfi', '-i', picture, ...sound.slice(0, 4)]
  const output = ['-t', String(seconds), '-vf', filter, ...encoder, ...sound.slice(4), path]
  const { code, errorTail } = await runChild(getFfmpegPath(), [...args, ...output])
  if (code !== 0) throw new Error(`ffmpeg: ${errorTail}`)
}
