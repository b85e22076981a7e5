export { OutdatedFigure } from './parts/outdated-figure.tsx'
export { useVoiceSamplesAhead } from './parts/voice-bar.tsx'
export { ScriptEditorModal } from './script-editor-modal.tsx'
export { HookChoice, StyleChoice } from './style-choices.tsx'
