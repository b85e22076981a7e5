export { ScriptEditorModal } from './script-editor-modal.tsx'
