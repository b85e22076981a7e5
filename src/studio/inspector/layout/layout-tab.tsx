import { BackgroundStudioTab } from '../../look/index.ts'
import type { InspectorTabProps } from '../inspector-tabs.ts'
import { FramingCard } from './framing-card.tsx'
import { RatioCard } from './ratio-card.tsx'
import { TemplatesCard } from './templates-card.tsx'

/** How the video is laid out, how the selected scene is framed, and what lies behind them all. */
export function LayoutTab(props: InspectorTabProps) {
  return (
    <>
      <RatioCard />
      <TemplatesCard {...props} />
      <FramingCard {...props} />
      <BackgroundStudioTab marked={props.marked} />
    </>
  )
}
