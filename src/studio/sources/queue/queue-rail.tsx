import { ChevronRight, FileVideo, Newspaper, Play, Square, Upload } from 'lucide-react'
import type { InputSourceMode } from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Icon, IconButton, Rail } from '../../ui/index.ts'
import { countRunnableJobs, runOrStopStudioBatch } from '../../workflows/index.ts'
import { ScannerRailButton } from '../scanner/scanner-doors.tsx'
import { handlePickMultipleBatchVideos } from '../video/pick-media.ts'
import { countJobs } from './queue-head.tsx'

/** Makes the films of the ticked items; while anything renders, stops it. */
function RunButton() {
  const { t } = useUiLang()
  const isBatchRunning = useLumetraStore((studio) => studio.isBatchRunning)
  const isRendering = useLumetraStore((studio) => studio.isRendering)
  const count = useLumetraStore(countRunnableJobs)
  const stops = isBatchRunning || isRendering
  const words = isBatchRunning
    ? t('Dừng xuất hàng loạt', 'Stop batch export')
    : isRendering
      ? t('Dừng xuất video', 'Stop export')
      : t(`Xuất hàng loạt (${count} video đã chọn)`, `Batch export (${count} selected)`)
  return (
    <Button
      className="rail-run"
      kind={stops ? 'danger' : 'primary'}
      aria-label={words}
      title={words}
      disabled={!stops && count === 0}
      onClick={() => runOrStopStudioBatch()}
    >
      <Icon icon={stops ? Square : Play} solid />
    </Button>
  )
}

/** The collapsed panel. */
export function QueueRail({ mode, onScan }: { mode: InputSourceMode; onScan: () => void }) {
  const { t } = useUiLang()
  const count = useLumetraStore((studio) => countJobs(studio, mode))
  const { setSourcePanelCollapsed } = useLumetraStore.getState()
  const isVideo = mode === 'video'
  return (
    <Rail side="left">
      <IconButton
        label={t('Mở rộng cột danh sách nguồn bên trái', 'Expand left Source Queue panel')}
        onClick={() => setSourcePanelCollapsed(false)}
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
      <RunButton />
    </Rail>
  )
}
