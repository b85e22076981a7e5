import { ChevronLeft, Rocket, Square } from 'lucide-react'
import { type InspectorTab, useLumetraStore, useUiLang } from '../store/index.ts'
import { Button, Icon, IconButton, Rail } from '../ui/index.ts'
import { isWorking, studioExport } from '../workflows/index.ts'
import { INSPECTOR_TABS } from './inspector-tabs.ts'

function ExportButton() {
  const { t } = useUiLang()
  const isBusy = useLumetraStore(isWorking)
  const isRendering = useLumetraStore((studio) => studio.isRendering)
  const percent = useLumetraStore((studio) => studio.renderProgress?.progress ?? 0)
  const words = isRendering
    ? t(`Đang xuất (${percent}%) — Bấm để hủy`, `Exporting (${percent}%) — Click to cancel`)
    : t('Xuất đang chọn', 'Export Selected')
  return (
    <Button
      className="rail-export"
      kind={isRendering ? 'danger' : 'primary'}
      aria-label={words}
      title={words}
      disabled={isBusy && !isRendering}
      onClick={() => studioExport.toggle()}
    >
      <Icon icon={isRendering ? Square : Rocket} solid={isRendering} />
    </Button>
  )
}

/** The folded inspector: its tabs and the export. */
export function InspectorRail({ tab }: { tab: InspectorTab }) {
  const { t } = useUiLang()
  const { setActiveInspectorTab, setInspectorCollapsed } = useLumetraStore.getState()
  return (
    <Rail side="right">
      <IconButton
        label={t('Mở rộng cột cấu hình bên phải', 'Expand right inspector panel')}
        onClick={() => setInspectorCollapsed(false)}
      >
        <Icon icon={ChevronLeft} />
      </IconButton>
      <hr className="rail-rule" />
      {INSPECTOR_TABS.map(({ id, icon, tooltip }) => (
        <IconButton
          key={id}
          label={t(...tooltip)}
          aria-pressed={id === tab}
          onClick={() => {
            setActiveInspectorTab(id)
            setInspectorCollapsed(false)
          }}
        >
          <Icon icon={icon} />
        </IconButton>
      ))}
      <ExportButton />
    </Rail>
  )
}
