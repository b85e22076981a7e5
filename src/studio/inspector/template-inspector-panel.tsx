import { ChevronRight } from 'lucide-react'
import { useRef, useState } from 'react'
import { areSubtitlesOn } from '../look/index.ts'
import { isFolded, useLumetraStore, useUiLang } from '../store/index.ts'
import { Dot, Icon, IconButton, Panel, PanelBody, PanelHead, Section, Tabs } from '../ui/index.ts'
import { ExportBlock, ExportSettings } from './export/export-block.tsx'
import './inspector.css'
import { InspectorRail } from './inspector-rail.tsx'
import { INSPECTOR_TABS, type InspectorTabProps, resolveShownTab } from './inspector-tabs.ts'
import { LayoutTab } from './layout/layout-tab.tsx'
import { ScriptVoiceTab } from './script/script-voice-tab.tsx'
import type { InspectorSection } from './stage-targets.ts'
import { isBackdropOn, TabSwitch } from './tab-switches.tsx'
import { TextTab } from './text/text-tab.tsx'
import { useStageTarget } from './use-stage-target.ts'

/** The right column: how the video is written, voiced, laid out and exported. */
export function TemplateInspectorPanel() {
  const { t } = useUiLang()
  const isCollapsed = useLumetraStore((studio) => isFolded(studio, 'inspector'))
  const isLow = useLumetraStore((studio) => studio.windowFit.isLow)
  const tab = useLumetraStore((studio) => resolveShownTab(studio.activeInspectorTab))
  const isOn = {
    audio: true,
    template: useLumetraStore(isBackdropOn),
    graphics: useLumetraStore(areSubtitlesOn),
  }
  const { toggleInspectorCollapsed, setActiveInspectorTab } = useLumetraStore.getState()
  // Which sections are closed outlives the tabs and the folding of the panel.
  const [closed, setClosed] = useState<readonly InspectorSection[]>([])
  const open = (section: InspectorSection) => setClosed((now) => now.filter((one) => one !== section))
  const body = useRef<HTMLDivElement>(null)
  const marked = useStageTarget(body, open)

  if (isCollapsed) return <InspectorRail tab={tab} />
  const sections: InspectorTabProps = {
    marked,
    isOpen: (section) => !closed.includes(section),
    onToggle: (section) => (closed.includes(section) ? open(section) : setClosed([...closed, section])),
  }
  const { icon, title } = INSPECTOR_TABS.find(({ id }) => id === tab)!
  return (
    <Panel side="right">
      <PanelHead icon={icon} title={t(...title)}>
        <TabSwitch tab={tab} />
        <IconButton
          size="sm"
          label={t(
            'Thu gọn cột cấu hình bên phải để khung xem trước video rộng hơn',
            'Collapse right inspector panel to widen video preview',
          )}
          onClick={toggleInspectorCollapsed}
        >
          <Icon icon={ChevronRight} />
        </IconButton>
      </PanelHead>
      <div className="bar">
        <Tabs
          label={t('Nhóm cấu hình', 'Settings group')}
          value={tab}
          choices={INSPECTOR_TABS.map(({ id, icon: drawing, label }) => ({
            value: id,
            label: (
              <>
                <Icon icon={drawing} /> {t(...label)} {id !== tab && isOn[id] && <Dot on />}
              </>
            ),
          }))}
          onChange={setActiveInspectorTab}
        />
      </div>
      <PanelBody key={tab} ref={body}>
        {tab === 'audio' && <ScriptVoiceTab {...sections} />}
        {tab === 'template' && <LayoutTab {...sections} />}
        {tab === 'graphics' && <TextTab {...sections} />}
        {isLow && (
          <Section className="stack">
            <ExportSettings />
          </Section>
        )}
      </PanelBody>
      <ExportBlock />
    </Panel>
  )
}
