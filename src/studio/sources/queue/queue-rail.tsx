import { ChevronRight, FileVideo, Newspaper, Upload } from 'lucide-react'
import type { InputSourceMode } from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Icon, IconButton, Rail } from '../../ui/index.ts'
import { ScannerRailButton } from '../scanner/scanner-doors.tsx'
import { handlePickMultipleBatchVideos } from '../video/pick-media.ts'

/** The collapsed panel. */
export function QueueRail({
  count,
  mode,
  onScan,
}: {
  count: number
  mode: InputSourceMode
  onScan: () => void
}) {
  const { t } = useUiLang()
  const { toggleSourcePanelCollapsed, setSourcePanelCollapsed } = useLumetraStore.getState()
  const isVideo = mode === 'video'
  return (
    <Rail side="left">
      <IconButton
        label={t('Mở rộng cột danh sách nguồn bên trái', 'Expand left Source Queue panel')}
        onClick={() => toggleSourcePanelCollapsed()}
      >
        <Icon icon={ChevronRight} />
      </IconButton>
      <hr className="rail-rule" />
      <IconButton
        className="rail-count"
        label={
          isVideo
            ? t(
                `Nguồn Video (${count} mục) — Bấm để mở rộng`,
                `Video Queue (${count} items) — Click to expand`,
              )
            : t(
                `Nguồn Bài Báo (${count} mục) — Bấm để mở rộng`,
                `Article Queue (${count} items) — Click to expand`,
              )
        }
        onClick={() => setSourcePanelCollapsed(false)}
      >
        <Icon icon={isVideo ? FileVideo : Newspaper} />
        <span className="num">{count}</span>
      </IconButton>
      {isVideo ? (
        <IconButton
          label={t('Chọn nhiều video từ máy vào danh sách', 'Select multiple local videos')}
          onClick={() => {
            setSourcePanelCollapsed(false)
            void handlePickMultipleBatchVideos()
          }}
        >
          <Icon icon={Upload} />
        </IconButton>
      ) : (
        <ScannerRailButton
          onOpen={() => {
            setSourcePanelCollapsed(false)
            onScan()
          }}
        />
      )}
    </Rail>
  )
}
