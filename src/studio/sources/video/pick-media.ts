import { errorText, type MediaAsset } from '../../../shared/index.ts'
import { tell, useLumetraStore } from '../../store/index.ts'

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

/** Puts clips into the queue and photos into the project; photos alone become scenes, so that they are seen. */
function takeMedia(media: MediaAsset[], describeClips: (added: number) => [vi: string, en: string]): void {
  const videos = media.filter((one) => one.kind === 'video')
  const pictures = media.filter((one) => one.kind === 'image')
  const studio = useLumetraStore.getState()
  if (videos.length) {
    const { addedCount } = studio.addBatchVideoFiles(videos)
    if (pictures.length) studio.addAssets(pictures)
    tell('success', ...describeClips(addedCount))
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

/** Lets the user pick clips and photos. */
export async function handlePickMultipleBatchVideos(): Promise<void> {
  const media = await choose(() => window.lumetraApi.selectMediaFiles())
  if (!media) return
  takeMedia(media, (added) =>
    added
      ? [
          `Đã thêm ${added} video vào danh sách (bấm “Kịch bản” trên từng mục để chỉnh).`,
          `Added ${added} videos to the queue (click "Script" on any item).`,
        ]
      : ['Các video đã chọn hiện đã nằm trong danh sách.', 'Selected videos are already in the queue.'],
  )
}

/** Lets the user pick a folder of them. */
export async function handlePickBatchFolder(): Promise<void> {
  const media = await choose(() => window.lumetraApi.selectMediaFolder())
  if (!media) return
  takeMedia(media, (added) => [
    `Đã nạp ${added} video từ thư mục vào danh sách Xử Lý Hàng Loạt.`,
    `Loaded ${added} videos from folder into the Batch Queue.`,
  ])
}
