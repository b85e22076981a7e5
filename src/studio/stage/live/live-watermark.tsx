import { memo, useCallback, useRef } from 'react'
import {
  buildLocalMediaUrl,
  clamp,
  driftAt,
  resolveDrift,
  resolveMarkOpacity,
  wanderingTextOf,
  withoutEmoji,
} from '../../../shared/index.ts'
import { useLumetraStore, usePageAddress } from '../../store/index.ts'
import { usePlayTime } from '../playback/use-play-time.ts'

/** Puts an element of any size where it stands at a moment. */
function stand(
  element: HTMLElement | null,
  { across, down }: ReturnType<typeof resolveDrift>,
  playTimeSec: number,
): void {
  if (!element) return
  const [x, y] = [across, down].map((drift) => driftAt(drift, playTimeSec) * 100)
  element.style.transform = `translate(calc(${x}cqw - ${x}%), calc(${y}cqh - ${y}%))`
}

const framed = (color: string) => ({
  background: color,
  boxShadow: `0 0 0 calc(14 * var(--stage-px)) ${color}`,
})

/** The text and the logo that drift over the whole video. */
export const StageLiveBounceWatermarkOverlay = memo(function StageLiveBounceWatermarkOverlay({
  stageHeightPx,
}: {
  stageHeightPx: number
}) {
  const text = useRef<HTMLSpanElement>(null)
  const logo = useRef<HTMLImageElement>(null)
  const { bouncingText: mark, bouncingLogo } = useLumetraStore((studio) => studio.customOverlay)
  const logoPicture = useLumetraStore((studio) => studio.imageDataUrlCache[bouncingLogo.logoPath])
  const logoAddress = usePageAddress(buildLocalMediaUrl(bouncingLogo.logoPath))
  const content = useLumetraStore(({ brandKit }) => withoutEmoji(wanderingTextOf(mark.content, brandKit)))
  const hasText = mark.enabled && content !== ''
  const hasLogo = bouncingLogo.enabled && bouncingLogo.logoPath !== ''
  // biome-ignore lint/correctness/useExhaustiveDependencies: a mark that appears needs its place too
  const drift = useCallback(
    (playTimeSec: number) => {
      stand(text.current, resolveDrift('text', mark.speed), playTimeSec)
      stand(logo.current, resolveDrift('logo', bouncingLogo.speed), playTimeSec)
    },
    [mark.speed, bouncingLogo.speed, hasText, hasLogo],
  )
  usePlayTime(drift)
  if (!hasText && !hasLogo) return null
  return (
    <div className="stage-layer stage-marks">
      {hasLogo && (
        <img
          ref={logo}
          src={logoPicture || logoAddress}
          // A file that is gone leaves nothing on the stage.
          alt=""
          draggable={false}
          style={{
            width: `${clamp(Number(bouncingLogo.scalePercent) || 15, 5, 45)}%`,
            opacity: resolveMarkOpacity(bouncingLogo.opacity),
          }}
        />
      )}
      {hasText && (
        <span
          ref={text}
          className={mark.noBg ? 'is-bare' : undefined}
          style={{
            color: mark.color || '#FFFFFF',
            // As a shadow the border doesn't count when the text finds its place.
            ...(!mark.noBg && framed(mark.bgColor || '#0F172A')),
            opacity: resolveMarkOpacity(mark.opacity),
            // The size is meant for a stage of 1080 lines, whatever the shape.
            fontSize: Math.max(10, ((mark.fontSize || 36) * stageHeightPx) / 1080),
          }}
        >
          {content}
        </span>
      )}
    </div>
  )
})
