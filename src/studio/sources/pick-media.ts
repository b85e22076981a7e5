import { errorText, type MediaAsset } from '../../shared/index.ts'
import { tell, useLumetraStore } from '../store/index.ts'

/** Asks for files or a folder and reads what they are; null when the user chose nothing. */
async function choose(select: () => Promise<string[]>): Promise<MediaAsset[] | null> {
  try {
    const paths = await select()
    return paths.length ? await window.lumetraApi.probeMediaFiles(paths) : null
  } catch (error) {
    tell('error', errorText(error))
    return null
  }
}

const videosOf = (media: MediaAsset[]) => media.filter((one) => one.kind === 'video')
const picturesOf = (media: MediaAsset[]) => media.filter((one) => one.kind === 'image')

/** Lets the user pick clips, which become queue items, and photos, which join the project. */
export async function handlePickMultipleBatchVideos(): Promise<void> {
  const media = await choose(() => window.lumetraApi.selectMediaFiles())
  if (!media) return
  const videos = videosOf(media)
  const pictures = picturesOf(media)
  const studio = useLumetraStore.getState()
  if (videos.length) {
    const { addedCount } = studio.addBatchVideoFiles(videos)
    if (pictures.length) studio.addAssets(pictures)
    if (addedCount) {
      tell(
        'success',
        `Đã thêm ${addedCount} video vào danh sách (bấm “Kịch bản” trên từng mục để chỉnh).`,
        `Added ${addedCount} videos to the queue (click "Script" on any item).`,
      )
    } else {
      tell(
        'success',
        'Các video đã chọn hiện đã nằm trong danh sách.',
        'Selected videos are already in the queue.',
      )
    }
  } else if (pictures.length) {
    studio.appendMediaAssetsToTimeline(pictures)
    tell(
      'success',
      `Đã nạp ${pictures.length} ảnh vào dự án & Timeline.`,
      `Added ${pictures.length} images to the project & Timeline.`,
    )
  } else {
    tell(
      'info',
      'Không đọc được tệp video/ảnh hợp lệ. Hỗ trợ .mp4, .mov, .mkv, .webm, .jpg, .png.',
      'No valid video/image files found. Supported: .mp4, .mov, .mkv, .webm, .jpg, .png.',
    )
  }
}

/** Lets the user pick a folder; its clips become queue items, its photos join the project. */
export async function handlePickBatchFolder(): Promise<void> {
  const media = await choose(() => window.lumetraApi.selectMediaFolder())
  if (!media?.length) return
  const videos = videosOf(media)
  const pictures = picturesOf(media)
  const studio = useLumetraStore.getState()
  if (studio.inputSourceMode === 'video' && videos.length) {
    const { addedCount } = studio.addBatchVideoFiles(videos)
    if (pictures.length) studio.addAssets(pictures)
    tell(
      'success',
      `Đã nạp ${addedCount} video từ thư mục vào danh sách Xử Lý Hàng Loạt.`,
      `Loaded ${addedCount} videos from folder into the Batch Queue.`,
    )
  } else {
    studio.addAssets(media)
    tell(
      'success',
      `Đã nạp ${media.length} tư liệu từ thư mục (xem trong cửa sổ Kịch bản).`,
      `Loaded ${media.length} assets from folder (view in Script Editor).`,
    )
  }
}
