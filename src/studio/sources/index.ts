export { PhotoMatching } from './photo-matching.tsx'
export { SourceQueuePanel } from './source-queue-panel.tsx'
