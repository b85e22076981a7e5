import { join } from 'node:path'
import { fileNameFromTitle, sanitizeLocalMediaPath, writeFileAtomic } from '../../host/index.ts'
import { explainWriteError } from '../../render/index.ts'
import {
  type BridgeOperations,
  buildTimelineSubtitleCues,
  completeSubtitleConfig,
  errorText,
  generateSrtContent,
  type Scene,
  type SubtitleConfig,
  stripHighlightMarkers,
} from '../../shared/index.ts'
import type { OutputFolder } from './output-folder.ts'

type ExportScript = BridgeOperations['exportScriptAndSrt']

const BYTE_ORDER_MARK = '\uFEFF'
const UNTITLED = 'Kich_ban_Lumetra'

const onOneLine = (text: string | undefined): string => (text ?? '').replace(/\s*[\r\n]+\s*/g, ' ').trim()

/** The script to read or print, scene by scene; plain editors of every system show its marks and lines. */
export function writeOutScript(scenes: readonly Scene[]): string {
  const blocks = scenes.map(({ phase, displayHeadline, ttsSpokenText }, index) =>
    [
      `CẢNH ${index + 1} · ${phase === 'hook' ? 'MỞ ĐẦU' : 'NỘI DUNG'}`,
      `Tiêu đề: ${stripHighlightMarkers(displayHeadline)}`,
      `Lời đọc: ${onOneLine(ttsSpokenText)}`,
      '',
    ].join('\r\n'),
  )
  return BYTE_ORDER_MARK + blocks.join('\r\n')
}

/** The subtitles that a film of these scenes shows; wanted also where the film itself goes without. */
function writeOutSubtitles(scenes: readonly Scene[], wished: Partial<SubtitleConfig> | undefined): string {
  const config = completeSubtitleConfig(wished)
  const mode = config.mode === 'off' ? 'karaoke_word' : config.mode
  return generateSrtContent(buildTimelineSubtitleCues(scenes, { ...config, enabled: true, mode }))
}

/** Writes the script and its subtitles side by side, in place of those written before. */
export async function exportScriptAndSrt(
  outputFolder: OutputFolder,
  request: Parameters<ExportScript>[0],
): Promise<ReturnType<ExportScript>> {
  try {
    const { projectTitle, subtitleConfig, outputDir } = request
    const scenes = Array.isArray(request.scenes) ? request.scenes : []
    const folder = sanitizeLocalMediaPath(outputDir) ?? (await outputFolder.current())
    const base = join(folder, fileNameFromTitle(projectTitle, UNTITLED))
    const write = (path: string, text: string) =>
      writeFileAtomic(path, text).catch((error) => {
        throw explainWriteError(error, 'kịch bản', folder)
      })
    const txtPath = `${base}_kich_ban.txt`
    await write(txtPath, writeOutScript(scenes))
    const subtitles = writeOutSubtitles(scenes, subtitleConfig)
    if (!subtitles) return { ok: true, txtPath }
    // Not the name of the film's own subtitles, which the film's times fit.
    const srtPath = `${base}_phu_de.srt`
    await write(srtPath, subtitles)
    return { ok: true, txtPath, srtPath }
  } catch (error) {
    return { ok: false, errorMessage: errorText(error) }
  }
}
