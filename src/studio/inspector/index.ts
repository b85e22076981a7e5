export { TemplateInspectorPanel } from './template-inspector-panel.tsx'
