import { Check } from 'lucide-react'
import { memo, type RefObject, useEffect, useRef, useState } from 'react'
import type { BackgroundPreset } from '../../../shared/index.ts'
import { getPresetBaseThumbnailDataUrl } from '../../overlay/index.ts'
import { Card, Icon, useIsVisible } from '../../ui/index.ts'
import { BackdropPicture } from './backdrop-picture.tsx'

/** A ready-made backdrop to choose. Its picture is drawn once it comes near; the fade over it is the grid's. */
export const PresetThumbCard = memo(function PresetThumbCard({
  preset,
  isSelected,
  onSelect,
  grid,
}: {
  preset: BackgroundPreset
  isSelected: boolean
  onSelect: (presetId: string) => void
  /** The box in which the cards scroll. */
  grid: RefObject<HTMLElement | null>
}) {
  const box = useRef<HTMLDivElement>(null)
  const isNear = useIsVisible(box, { within: grid, margin: 180 })
  const [picture, setPicture] = useState('')
  useEffect(() => {
    if (isNear) setPicture((known) => known || getPresetBaseThumbnailDataUrl(preset))
  }, [isNear, preset])
  const { id, code, name, midToneHex, baseBottomHex, suggestedHighlightHex } = preset
  const placeholder = `linear-gradient(transparent 20%, ${midToneHex} 65%, ${baseBottomHex})`
  return (
    <div ref={box}>
      <Card
        className="backdrop-card"
        pressed={isSelected}
        title={`${code} · ${name}`}
        onClick={() => onSelect(id)}
      >
        <BackdropPicture
          marks={
            <>
              <span className="backdrop-headline" style={{ background: suggestedHighlightHex }} />
              <span className="thumb-tag">{code}</span>
              {isSelected && <Icon icon={Check} className="backdrop-tick" />}
            </>
          }
        >
          {picture ? (
            <img src={picture} alt="" draggable={false} />
          ) : (
            <span style={{ background: placeholder }} />
          )}
        </BackdropPicture>
        <span className="backdrop-name">{name}</span>
      </Card>
    </div>
  )
})
