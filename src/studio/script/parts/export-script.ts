import { errorText, isNarrated } from '../../../shared/index.ts'
import { tell, useLumetraStore } from '../../store/index.ts'

/** Writes the script and its subtitles into the output folder, and says where they are. */
export async function exportScript(): Promise<void> {
  const { scenes, projectTitle, subtitleConfig, outputDir } = useLumetraStore.getState()
  if (!scenes.length) return
  const fail = (reason: string) =>
    tell('error', `Chưa xuất được kịch bản: ${reason}`, `Script export failed: ${reason}`)
  try {
    const request = { projectTitle, scenes, subtitleConfig, outputDir }
    const answer = await window.lumetraApi.exportScriptAndSrt(request)
    if (!answer.ok) return fail(answer.errorMessage ?? '')
    const { txtPath, srtPath } = answer
    if (!srtPath) {
      return tell('success', `Đã xuất Kịch bản (.txt): ${txtPath}`, `Exported Script (.txt): ${txtPath}`)
    }
    useLumetraStore.getState().setLastSrtPath(srtPath)
    const silent = scenes.filter((scene) => isNarrated(scene) && !scene.audioWavPath).length
    const warning = silent > 0 && {
      vi: ` · ${silent} câu chưa có giọng nên thời gian phụ đề chỉ là ước tính.`,
      en: ` · ${silent} lines have no voice yet, so subtitle times are estimates.`,
    }
    tell(
      'success',
      `Đã xuất Kịch bản (.txt) & Phụ đề (.srt): ${srtPath}${warning ? warning.vi : ''}`,
      `Exported Script (.txt) & Subtitles (.srt): ${srtPath}${warning ? warning.en : ''}`,
    )
  } catch (error) {
    fail(errorText(error))
  }
}
