import { errorText, type MediaAsset } from '../../../shared/index.ts'
import { tell, useLumetraStore } from '../../store/index.ts'
import { type ChosenMedia, chooseMedia, queueClips } from '../../workflows/index.ts'

/** As `chooseMedia`, but says what went wrong. */
async function choose(select: () => Promise<string[]>): Promise<ChosenMedia | null> {
  try {
    return await chooseMedia(select)
  } catch (error) {
    tell('error', errorText(error))
    return null
  }
}

/** Makes an item of its own of photos that were chosen without clips. */
function queuePhotos(photos: MediaAsset[]): void {
  useLumetraStore.getState().addPhotoItem(photos)
  tell(
    'success',
    `Đã thêm 1 mục gồm ${photos.length} ảnh vào danh sách.`,
    `Added 1 item with ${photos.length} photos to the queue.`,
  )
}

/** Lets the user pick clips, which become an item each, or photos. */
export async function handlePickMultipleBatchVideos(): Promise<void> {
  const chosen = await choose(() => window.lumetraApi.selectMediaFiles())
  if (!chosen) return
  const { media } = chosen
  const clips = media.filter((one) => one.kind === 'video')
  const pictures = media.filter((one) => one.kind === 'image')
  if (clips.length) {
    const added = queueClips(clips, pictures)
    if (added) {
      tell(
        'success',
        `Đã thêm ${added} video vào danh sách (bấm “Kịch bản” trên từng mục để chỉnh hoặc bấm “Xuất tất cả”).`,
        `Added ${added} videos to the queue (click "Script" on any item or "Export All").`,
      )
    } else {
      tell(
        'success',
        'Các video đã chọn hiện đã nằm trong danh sách.',
        'Selected videos are already in the queue.',
      )
    }
  } else if (pictures.length) {
    queuePhotos(pictures)
  } else {
    tell(
      'info',
      'Không đọc được tệp video/ảnh hợp lệ. Hỗ trợ .mp4, .mov, .mkv, .webm, .jpg, .png.',
      'No valid video/image files found. Supported: .mp4, .mov, .mkv, .webm, .jpg, .png.',
    )
  }
}

/** Lets the user pick a folder of them; sounds alone go into the project's material. */
export async function handlePickBatchFolder(): Promise<void> {
  const chosen = await choose(() => window.lumetraApi.selectMediaFolder())
  if (!chosen) return
  const { media } = chosen
  const clips = media.filter((one) => one.kind === 'video')
  const pictures = media.filter((one) => one.kind === 'image')
  if (clips.length) {
    const added = queueClips(clips, pictures)
    tell(
      'success',
      `Đã nạp ${added} video từ thư mục vào danh sách Xử Lý Hàng Loạt.`,
      `Loaded ${added} videos from folder into the Batch Queue.`,
    )
  } else if (pictures.length) {
    queuePhotos(pictures)
  } else if (media.length) {
    if (chosen.isTooLate()) return
    useLumetraStore.getState().addAssets(media)
    tell(
      'success',
      `Đã nạp ${media.length} tư liệu từ thư mục (xem trong cửa sổ Kịch bản).`,
      `Loaded ${media.length} assets from folder (view in Script Editor).`,
    )
  } else {
    tell(
      'info',
      'Không đọc được tệp nào trong thư mục này.',
      'None of the files in this folder could be read.',
    )
  }
}
