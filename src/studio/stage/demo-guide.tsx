import { Sparkles, X } from 'lucide-react'
import { memo, useState } from 'react'
import { useLumetraStore, useUiLang } from '../store/index.ts'
import { Icon, IconButton } from '../ui/index.ts'

/** How to make one's own video in three steps, as long as the project is the demo. */
export const DemoGuide = memo(function DemoGuide() {
  const { t } = useUiLang()
  const isDemo = useLumetraStore((studio) => studio.isDemoProject)
  const isArticle = useLumetraStore((studio) => studio.inputSourceMode === 'article')
  const [isDismissed, setDismissed] = useState(false)
  if (!isDemo || isDismissed) return null
  const [title, steps] = isArticle
    ? [
        t('3 bước làm Bài Báo:', 'Article 3-Step Flow:'),
        t(
          '1. Quét tin báo / dán link bài viết (bên trái) → 2. Chỉnh Thời lượng · Giọng · Nền · Chữ ở',
          '1. Scan RSS or paste article links (left) → 2. Customize Duration · Voice · Backdrop · Text on the',
        ),
      ]
    : [
        t('3 bước dựng Video:', 'Video 3-Step Flow:'),
        t(
          '1. Thêm video / dán link video (bên trái) → 2. Chọn Bình luận hoặc Dẫn 1 câu + Phát gốc & Giọng · Nền ở',
          '1. Add videos or paste video URLs (left) → 2. Pick Commentary or Hook+Original & Voice · Backdrop on the',
        ),
      ]
  /** Every second piece is plain. */
  const pieces = [
    title,
    steps,
    t('cột phải (mục 1–3)', 'right panel (1–3)'),
    t('→ 3. Bấm', '→ 3. Click'),
    t('Tạo Kịch Bản & Voice', 'Build Script & Voice'),
    t('rồi', 'then'),
    t('Xuất đang chọn', 'Export Selected'),
  ]
  return (
    <div className="stage-bar">
      <Icon icon={Sparkles} />
      <span className="stage-bar-words" title={`${pieces.join(' ')}.`}>
        {pieces.map((piece, at) => (at % 2 ? ` ${piece} ` : <b key={piece}>{piece}</b>))}.
      </span>
      <IconButton size="sm" label={t('Ẩn hướng dẫn', 'Dismiss tip')} onClick={() => setDismissed(true)}>
        <Icon icon={X} />
      </IconButton>
    </div>
  )
})
