import type { InspectorTabProps } from '../inspector-tabs.ts'
import { FramingCard } from './framing-card.tsx'
import { TemplatesCard } from './templates-card.tsx'

/** How the video is laid out, and how the selected scene is framed. */
export function LayoutTab(props: InspectorTabProps) {
  return (
    <>
      <TemplatesCard {...props} />
      <FramingCard {...props} />
    </>
  )
}
