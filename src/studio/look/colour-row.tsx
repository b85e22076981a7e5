import type { ComponentProps } from 'react'
import { useUiLang } from '../store/index.ts'
import { ColorSwatchRow } from '../ui/index.ts'

/** The colour of something on the video: a few to choose, or any other. */
export function ColourRow(props: Omit<ComponentProps<typeof ColorSwatchRow>, 'other'>) {
  const { t } = useUiLang()
  return (
    <ColorSwatchRow other={[t('Khác', 'Pick'), t('Chọn mã màu tùy chỉnh', 'Pick custom color')]} {...props} />
  )
}
