import { escapeFfmpegFilterPath } from '../../shared/index.ts'
import type { FilmStep } from './film.ts'
import type { CompileFrame } from './frame.ts'

/** Burns the subtitle file in, when this export has one. */
export function subtitleSteps(frame: CompileFrame): FilmStep[] {
  const { job, files, graph } = frame
  if (!files.exists(job.assSubtitlePath)) return []
  const option = (path: string) => `'${escapeFfmpegFilterPath(files.nameOf(path))}'`
  const fonts = files.exists(job.assFontsDir) ? `:fontsdir=${option(job.assFontsDir)}` : ''
  const filter = `ass=filename=${option(job.assSubtitlePath)}${fonts}`
  return [(film, to) => graph.chain([film], [filter], [to])]
}
