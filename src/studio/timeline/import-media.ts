/*
 * Turns files the user picks into scenes at the end of the timeline. chooseMedia supplies the
 * readable media and the count of unreadable files; the list is then narrowed to what the current
 * mode takes, handed to the store in one call, and reported in a toast. What is thrown on the way
 * ends as an error toast.
 */
import { errorText } from '../../shared/index.ts'
import { isVisual, tell, useLumetraStore } from '../store/index.ts'
import { chooseMedia } from '../workflows/index.ts'

/** Lets the user choose clips and photos, each of which becomes a scene after the others; articles take photos only. */
export async function importMultiMedia(): Promise<void> {
  try {
    const chosen = await chooseMedia(() => window.lumetraApi.selectMediaFiles())
    if (!chosen || chosen.isTooLate()) return
    // Read after the wait, so the mode is the one that holds now and not the one from before the
    // file dialog.
    const { inputSourceMode, appendMediaAssetsToTimeline } = useLumetraStore.getState()
    const isArticle = inputSourceMode === 'article'
    const visual = chosen.media.filter(isVisual)
    const fitting = isArticle ? visual.filter(({ kind }) => kind === 'image') : visual
    // Must come before the check of fitting, which is empty in this case too. A lone video in
    // article mode has one visual and none fitting, and gets the hint about the Video tab instead.
    if (!visual.length) {
      tell('error', 'Không đọc được định dạng video/ảnh đã chọn.', 'Unsupported video or image format.')
      return
    }
    if (!fitting.length) {
      tell(
        'info',
        'Chế độ Bài Báo chỉ nhận ảnh minh họa. Để dựng video gốc, hãy chuyển sang tab Video ở thanh trên.',
        'Article mode accepts illustration photos only. Switch to the Video tab above to import source videos.',
      )
      return
    }
    appendMediaAssetsToTimeline(fitting)
    const { length: count } = fitting
    const [vi, en] = isArticle
      ? [
          `Đã thêm ${count} ảnh nối tiếp vào timeline bài báo.`,
          `Appended ${count} photos to the article timeline.`,
        ]
      : [
          `Đã ghép ${count} clip video/ảnh nối tiếp vào timeline.`,
          `Appended ${count} clips/images to the timeline.`,
        ]
    const unreadable = chosen.unreadableCount
    if (!unreadable) tell('success', vi, en)
    else
      tell(
        'success',
        `${vi} ${unreadable} file không đọc được.`,
        `${en} ${unreadable} files couldn't be read.`,
      )
  } catch (error) {
    const message = errorText(error)
    tell('error', `Lỗi thêm tư liệu: ${message}`, `Media import error: ${message}`)
  }
}
