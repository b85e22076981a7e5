export { seekTimelineToSec } from './seek.ts'
export { NleTimelineDock } from './timeline-dock.tsx'
