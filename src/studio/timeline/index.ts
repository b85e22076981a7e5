export { NleTimelineDock } from './timeline-dock.tsx'
