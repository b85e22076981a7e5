import { OverlayStudioTab } from '../../look/index.ts'
import type { InspectorTabProps } from '../inspector-tabs.ts'
import { ChannelCard } from './channel-card.tsx'
import { HeadlineCard } from './headline-card.tsx'
import { SubtitleCard } from './subtitle-card.tsx'

/** The words that the overlay writes over the video. */
export function TextTab(props: InspectorTabProps) {
  return (
    <>
      <ChannelCard {...props} />
      <HeadlineCard {...props} />
      <SubtitleCard {...props} />
      <OverlayStudioTab marked={props.marked} />
    </>
  )
}
