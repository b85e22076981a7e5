import { Film, ShieldAlert, ShieldCheck, ZoomIn, ZoomOut } from 'lucide-react'
import { memo } from 'react'
import {
  ASPECT_RATIO_SPECS,
  getTemplateById,
  resolveStageDimensions,
  VIDEO_ASPECT_RATIO_ORDER,
} from '../../shared/index.ts'
import { changeLayout } from '../look/index.ts'
import { useLumetraStore, useUiLang } from '../store/index.ts'
import { Button, Icon, IconButton, Input, Segments, Toolbar, ToolbarGroup } from '../ui/index.ts'
import { BlurTools } from './blur/blur-tools.tsx'
import { StageDemoToggleButton } from './demo/demo-toggle.tsx'
import { STAGE_ZOOM_STEP } from './stage-keys.ts'

function ProjectTitle() {
  const { t } = useUiLang()
  const title = useLumetraStore((studio) => studio.projectTitle)
  const isArticle = useLumetraStore((studio) => studio.inputSourceMode === 'article')
  const { setProjectTitle } = useLumetraStore.getState()
  const placeholder = isArticle
    ? t('Tiêu đề bài báo...', 'Article title...')
    : t('Tên dự án video...', 'Project title...')
  return (
    <Input
      className="stage-title"
      value={title}
      placeholder={placeholder}
      aria-label={placeholder.replace('...', '')}
      title={title}
      onChange={(event) => setProjectTitle(event.target.value)}
    />
  )
}

/** The size of the film and its template; only wide windows have room for it. */
function DimensionsBadge() {
  const { t } = useUiLang()
  const { width, height } = resolveStageDimensions(useLumetraStore((studio) => studio.aspectRatio))
  const { name, nameEn } = getTemplateById(useLumetraStore((studio) => studio.selectedTemplateId))
  return (
    <span className="hint num cut stage-dimensions">
      {width}×{height} · {t(name, nameEn)}
    </span>
  )
}

function ZoomGroup({ centre }: { centre: () => void }) {
  const { t } = useUiLang()
  const zoomPercent = useLumetraStore((studio) => studio.stageZoomPercent)
  const { stepStageZoom, resetStageZoom } = useLumetraStore.getState()
  return (
    <ToolbarGroup
      title={t(
        'Thu phóng khung xem trước (Ctrl + Lăn chuột hoặc + / -)',
        'Zoom preview monitor (Ctrl + Scroll or + / -)',
      )}
    >
      <IconButton
        size="sm"
        label={t('Thu nhỏ khung hình (-)', 'Zoom out (-)')}
        repeats
        onClick={() => stepStageZoom(-STAGE_ZOOM_STEP)}
      >
        <Icon icon={ZoomOut} />
      </IconButton>
      <Button
        kind="ghost"
        size="sm"
        className="num stage-zoom"
        title={t('Đặt lại 100% vừa khung (Ctrl + 0)', 'Reset to 100% fit (Ctrl + 0)')}
        onClick={() => {
          resetStageZoom()
          centre()
        }}
      >
        {zoomPercent}%
      </Button>
      <IconButton
        size="sm"
        label={t('Phóng to khung hình (+)', 'Zoom in (+)')}
        repeats
        onClick={() => stepStageZoom(STAGE_ZOOM_STEP)}
      >
        <Icon icon={ZoomIn} />
      </IconButton>
    </ToolbarGroup>
  )
}

/** The project's title, the shape of its video, and how the preview shows it. */
export const MonitorToolbar = memo(function MonitorToolbar({
  centre,
  hasSafeZones,
  onSafeZones,
}: {
  /** Puts a stage that was moved back in its place. */
  centre: () => void
  hasSafeZones: boolean
  onSafeZones: (isShown: boolean) => void
}) {
  const { t } = useUiLang()
  const mode = useLumetraStore((studio) => (studio.inputSourceMode === 'article' ? 'article' : 'video'))
  const aspectRatio = useLumetraStore((studio) => studio.aspectRatio)
  const { setAspectRatio } = useLumetraStore.getState()
  return (
    <Toolbar className="monitor-bar" label={t('Khung xem trước', 'Preview monitor')}>
      <ToolbarGroup>
        <Icon icon={Film} />
        <ProjectTitle />
        <DimensionsBadge />
      </ToolbarGroup>
      <ToolbarGroup className="push">
        <Segments
          label={t('Tỷ lệ khung hình', 'Aspect ratio')}
          title={t(
            'Chọn nhanh tỷ lệ khung hình đầu ra (9:16, 3:4, 1:1, 4:3, 16:9)',
            'Quick-switch output aspect ratio (9:16, 3:4, 1:1, 4:3, 16:9)',
          )}
          value={aspectRatio}
          onChange={(id) => changeLayout(() => setAspectRatio(id))}
          choices={VIDEO_ASPECT_RATIO_ORDER.map((id) => {
            const { shortLabel, width, height, labelVi, labelEn } = ASPECT_RATIO_SPECS[id]
            return { value: id, label: shortLabel, title: `${width}×${height} · ${t(labelVi, labelEn)}` }
          })}
        />
      </ToolbarGroup>
      <ZoomGroup centre={centre} />
      <ToolbarGroup>
        <StageDemoToggleButton mode={mode} />
      </ToolbarGroup>
      <BlurTools />
      <ToolbarGroup>
        <Button
          kind="ghost"
          size="sm"
          aria-label={t('Khung MXH', 'Social Frame')}
          aria-pressed={hasSafeZones}
          title={t(
            'Bật/tắt lưới vùng an toàn Mạng Xã Hội (TikTok, Reels, Shorts, Facebook, YouTube) để chữ không bị nút bấm che mất',
            'Toggle Social Media safe-zone guide (TikTok, Reels, Shorts, Facebook, YouTube)',
          )}
          onClick={() => onSafeZones(!hasSafeZones)}
        >
          <Icon icon={hasSafeZones ? ShieldCheck : ShieldAlert} />{' '}
          <span className="bar-word">{t('Khung MXH', 'Social Frame')}</span>
        </Button>
      </ToolbarGroup>
    </Toolbar>
  )
})
