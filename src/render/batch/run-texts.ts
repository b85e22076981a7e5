import type { BatchExecutionPlan } from '../../shared/index.ts'

/** What a run tells of its items, in the words of the list. */
export const RUN_TEXTS = {
  gathering: 'Đang thu thập tư liệu nguồn…',
  awaitingVoice: 'Đã có kịch bản — chờ lồng tiếng',
  awaitingRender: 'Đã lồng tiếng — chờ dựng video',
  stopped: 'Đã dừng — sẵn sàng chạy tiếp',
  simpleTexts: 'Chữ trên hình dùng kiểu đơn giản',
  noScript: 'Chưa viết được kịch bản cho mục này. Hãy bấm “Kịch bản” để tự nhập hoặc tạo lại.',
  noFilm: 'Không dựng được video. Hãy bấm “Chạy lại”.',
} as const

export const describeLostFile = (name: string): string =>
  `Không tìm thấy file “${name}”: đã bị xóa hoặc di chuyển. Hãy đưa file về chỗ cũ rồi bấm “Chạy lại”, hoặc thêm lại file.`

export const describeBareFilm = (missingPhotos: number): string =>
  `Chưa tải được ảnh nào của bài báo (thiếu ${missingPhotos}), video mới chỉ có nền. Bấm “Chạy lại” để tải lại ảnh.`

export const describeWriting = ({ aiScriptConcurrency }: BatchExecutionPlan): string =>
  aiScriptConcurrency > 1
    ? `AI đang viết kịch bản (${aiScriptConcurrency} bài cùng lúc)…`
    : RUN_TEXTS.gathering

export const describeVoicing = (engine: string, sceneCount: number): string =>
  `Đang lồng tiếng bằng ${engine} (${sceneCount} cảnh)…`

/** Names the encoder as the plan's summary does. */
export const describeRendering = ({ summaryLabel }: BatchExecutionPlan): string =>
  `Đang dựng video: ${summaryLabel.split(' · ')[0]}`

/** The closing line, with everything that the user should know of the film. */
export function describeFilm(encoder: string, warnings: readonly (string | undefined)[]): string {
  const notes = warnings.flatMap((warning) => warning?.trim().replace(/\.$/, '') || [])
  return [...notes, `Đã xuất MP4 (${encoder})`].join(' · ')
}
