import { escapeFfmpegFilterPath } from '../../shared/index.ts'
import type { FilmFrame, FilmStep } from './film.ts'

/** Burns the subtitle file in, when this export has one. */
export function subtitleSteps(frame: FilmFrame): FilmStep[] {
  const { job, files, graph } = frame
  if (!files.exists(job.assSubtitlePath)) return []
  const option = (path: string) => `'${escapeFfmpegFilterPath(files.nameOf(path))}'`
  const fonts = files.exists(job.assFontsDir) ? `:fontsdir=${option(job.assFontsDir)}` : ''
  const filter = `ass=filename=${option(job.assSubtitlePath)}${fonts}`
  return [(film, to) => graph.chain([film], [filter], [to])]
}
