export { FetchButton } from './fetch-button.tsx'
export { AutoLength, chooseOutputLength, OutputLength } from './output-length.tsx'
export { PhotoMatching } from './photo-matching.tsx'
export { SourceQueuePanel } from './source-queue-panel.tsx'
