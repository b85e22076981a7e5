/*
 * Lets the user choose the shape of the video from a row of cards, one for each id in
 * VIDEO_ASPECT_RATIO_ORDER. The store holds only the chosen id. The size in the badge, the pressed
 * card and the line of words below are worked out from that id again on each render. A click hands
 * the setter to changeLayout rather than calling it directly, and the changed id then redraws the
 * card.
 */
import { Proportions } from 'lucide-react'
import {
  ASPECT_RATIO_SPECS,
  type AspectRatioId,
  resolveStageDimensions,
  VIDEO_ASPECT_RATIO_ORDER,
} from '../../../shared/index.ts'
import { changeLayout } from '../../look/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Badge, Card, Icon, Section } from '../../ui/index.ts'

/** The drawn outline of each shape: width and height in pixels. */
const OUTLINES: Readonly<Record<AspectRatioId, readonly [width: number, height: number]>> = {
  '9:16': [10, 17],
  '3:4': [12, 16],
  '1:1': [14, 14],
  '4:3': [16, 12],
  '16:9': [18, 10],
}

/** The shape of the film. */
export function RatioCard() {
  const { t } = useUiLang()
  const aspectRatio = useLumetraStore((studio) => studio.aspectRatio)
  // Taken with getState because an action is only called, never drawn; this read subscribes the
  // component to nothing.
  const { setAspectRatio } = useLumetraStore.getState()
  const { width, height } = resolveStageDimensions(aspectRatio)
  const chosen = ASPECT_RATIO_SPECS[aspectRatio]
  return (
    <Section className="stack">
      <div className="line">
        <h3 className="card-title">
          <Icon icon={Proportions} /> {t('Tỷ Lệ Khung Hình', 'Aspect Ratio')}
        </h3>
        <Badge className="push">
          {width}×{height}
        </Badge>
      </div>
      <div className="ratios">
        {VIDEO_ASPECT_RATIO_ORDER.map((id) => {
          const spec = ASPECT_RATIO_SPECS[id]
          const size = `${spec.width}×${spec.height}`
          // The outline only hints at the shape and is no exact scale: 9:16 is drawn 10 by 17
          // pixels, about 0.59 instead of 0.56. OUTLINES is a full Record, so a new AspectRatioId
          // does not compile until it has an outline.
          const [outlineWidth, outlineHeight] = OUTLINES[id]
          return (
            <Card
              key={id}
              className="ratio"
              pressed={id === aspectRatio}
              title={t(
                `${spec.labelVi} (${size}) · ${spec.platformHintVi}`,
                `${spec.labelEn} (${size}) · ${spec.platformHintEn}`,
              )}
              onClick={() => changeLayout(() => setAspectRatio(id))}
            >
              <span className="ratio-place">
                <span className="ratio-outline" style={{ width: outlineWidth, height: outlineHeight }} />
              </span>
              <b>{spec.shortLabel}</b>
              <span className="hint num">{size}</span>
            </Card>
          )
        })}
      </div>
      <div className="line hint">
        <span>{t(chosen.labelVi, chosen.labelEn)}</span>
        <span className="push">{t(chosen.platformHintVi, chosen.platformHintEn)}</span>
      </div>
    </Section>
  )
}
