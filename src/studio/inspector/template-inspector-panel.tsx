import { useLumetraStore } from '../store/index.ts'
import { Panel, PanelBody } from '../ui/index.ts'
import { ExportBlock } from './export-block.tsx'
import './inspector.css'

/** The right column: how the video is written, voiced, laid out and exported. */
export function TemplateInspectorPanel() {
  const isCollapsed = useLumetraStore((studio) => studio.inspectorCollapsed)
  if (isCollapsed) return null
  return (
    <Panel side="right">
      <PanelBody />
      <ExportBlock />
    </Panel>
  )
}
