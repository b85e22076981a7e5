export { SourceQueuePanel } from './source-queue-panel.tsx'
