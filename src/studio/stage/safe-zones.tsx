import { memo } from 'react'
import { resolveStageDimensions } from '../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../store/index.ts'

/** What the buttons of social networks, or the edge of a television, will cover. */
export const SafeZones = memo(function SafeZones() {
  const { t } = useUiLang()
  const ratio = useLumetraStore((studio) => studio.aspectRatio)
  const { width, height } = resolveStageDimensions(ratio)
  if (width > height) {
    return (
      <div className="stage-layer stage-safe">
        <span className="safe-frame" />
        <span className="safe-foot is-wide">{`TV / YouTube Safe Zone (${ratio} · ${width}×${height})`}</span>
      </div>
    )
  }
  return (
    <div className="stage-layer stage-safe">
      <span className="safe-head" />
      <span className="safe-foot">
        <span>{t(`Vùng An Toàn MXH (${ratio})`, `Social Safe Margin (${ratio})`)}</span>
      </span>
      <span className="safe-side" />
    </div>
  )
})
