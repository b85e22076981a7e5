import type { ReactNode } from 'react'
import { useLumetraStore, useUiLang } from '../store/index.ts'
import { Checkbox } from '../ui/index.ts'

/** Whether the next scripts get pictures from the web, one for each sentence. A place may say so in its own words. */
export function PhotoMatching({
  children,
  title,
  disabled,
}: {
  children?: ReactNode
  title?: string
  disabled?: boolean
}) {
  const { t } = useUiLang()
  const isOn = useLumetraStore((studio) => studio.enrichRelatedMedia)
  const { setEnrichRelatedMedia } = useLumetraStore.getState()
  return (
    <Checkbox
      checked={isOn}
      disabled={disabled}
      onChange={setEnrichRelatedMedia}
      title={
        title ??
        t(
          'Tự động tìm thêm ảnh khớp nội dung từng câu kịch bản trên mạng (1 câu = 1 ảnh riêng biệt, không lặp ảnh).',
          'Automatically fetch unique entity-matched web photos for every script sentence (1 sentence = 1 photo).',
        )
      }
    >
      {children ??
        t(
          'Tự tìm đủ ảnh khớp từng câu kịch bản (1 câu = 1 ảnh)',
          'Auto-match unique photos per sentence (1 line = 1 photo)',
        )}
    </Checkbox>
  )
}
