import { memo } from 'react'
import { DEFAULT_DRAWING, LAYOUT_DRAWINGS } from './layout-drawings.ts'

/** A small picture of how a template lays out its videos. */
export const TemplateLayoutMiniPreview = memo(function TemplateLayoutMiniPreview({
  templateId,
  primaryHex,
  highlightHex,
}: {
  templateId: string
  primaryHex: string
  highlightHex: string
}) {
  const draw = LAYOUT_DRAWINGS[templateId] ?? DEFAULT_DRAWING
  return (
    <span className="template-mini" aria-hidden="true">
      {draw({ primary: primaryHex, highlight: highlightHex }).map((shape, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a drawing never changes its order
        <span key={place} style={shape} />
      ))}
    </span>
  )
})
