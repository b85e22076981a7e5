import { Copy, LayoutGrid, Mic, Pause, Play, SkipBack, SlidersHorizontal, Trash2 } from 'lucide-react'
import { useLumetraStore, useUiLang } from '../store/index.ts'
import { Button, Divider, Icon, IconButton, Segments, Toolbar, ToolbarGroup } from '../ui/index.ts'
import { synthesizeAllStudioVoices } from '../workflows/index.ts'
import { seekTimelineToSec } from './seek.ts'
import { TimelineTimecodeBadge } from './timecode-badge.tsx'

export type TimelineMode = 'cards' | 'trim'

function PlayToggle() {
  const { t } = useUiLang()
  const isPlaying = useLumetraStore((studio) => studio.isPlaying)
  const togglePlayback = useLumetraStore((studio) => studio.togglePlayback)
  return (
    <Button
      size="sm"
      aria-pressed={isPlaying}
      title={t('Phát / Tạm dừng (Phím Space)', 'Play / Pause (Space)')}
      onClick={togglePlayback}
    >
      <Icon icon={isPlaying ? Pause : Play} /> {isPlaying ? t('Dừng', 'Pause') : t('Phát', 'Play')}
    </Button>
  )
}

function VoiceAll() {
  const { t } = useUiLang()
  const isSynthesizing = useLumetraStore((studio) => studio.isSynthesizing)
  const message = useLumetraStore((studio) => (studio.isSynthesizing ? studio.ttsProgress?.message : ''))
  return (
    <>
      {message && (
        <span className="dock-progress cut" title={message}>
          {message}
        </span>
      )}
      <Button
        kind="ghost"
        size="sm"
        className="voice-all"
        busy={isSynthesizing}
        onClick={() => void synthesizeAllStudioVoices()}
      >
        {!isSynthesizing && <Icon icon={Mic} />} {t('Lồng Tiếng Tất Cả', 'Synthesize All')}
      </Button>
    </>
  )
}

/** What can be done with the scenes, and how they are shown. */
export function TimelineToolbar({
  activeSceneId,
  sceneCount,
  totalSec,
  mode,
  onMode,
}: {
  activeSceneId: string | undefined
  sceneCount: number
  totalSec: number
  mode: TimelineMode
  onMode: (mode: TimelineMode) => void
}) {
  const { t } = useUiLang()
  const { duplicateScene, removeScene } = useLumetraStore.getState()
  return (
    <Toolbar label={t('Dòng thời gian', 'Timeline')}>
      <ToolbarGroup>
        <IconButton
          size="sm"
          label={t('Về đầu video (00:00.0)', 'Jump to start (00:00.0)')}
          onClick={() => seekTimelineToSec(0)}
        >
          <Icon icon={SkipBack} />
        </IconButton>
        <PlayToggle />
        <TimelineTimecodeBadge totalDurationSec={totalSec} />
        <span className="hint num scene-count">
          {sceneCount} {t('cảnh', 'scenes')}
        </span>
        <Divider />
        <IconButton
          size="sm"
          label={t('Nhân bản cảnh đang chọn', 'Duplicate selected scene')}
          disabled={!activeSceneId}
          onClick={() => activeSceneId && duplicateScene(activeSceneId)}
        >
          <Icon icon={Copy} />
        </IconButton>
        <IconButton
          size="sm"
          label={t('Xóa cảnh đang chọn (Phím Delete)', 'Delete selected scene (Delete)')}
          disabled={!activeSceneId || sceneCount < 2}
          onClick={() => activeSceneId && removeScene(activeSceneId)}
        >
          <Icon icon={Trash2} />
        </IconButton>
      </ToolbarGroup>
      <ToolbarGroup className="push">
        <VoiceAll />
        <Divider />
        <Segments<TimelineMode>
          label={t('Cách xem', 'View')}
          value={mode}
          onChange={onMode}
          choices={[
            {
              value: 'cards',
              ariaLabel: t('Thẻ Cảnh', 'Cards'),
              title: t('Chế độ Thẻ Cảnh trực quan: dễ xem nội dung', 'Visual Scene Cards mode'),
              label: (
                <>
                  <Icon icon={LayoutGrid} /> <span>{t('Thẻ Cảnh', 'Cards')}</span>
                </>
              ),
            },
            {
              value: 'trim',
              ariaLabel: t('Thước Cắt', 'Trim Ruler'),
              title: t(
                'Chế độ Thước Cắt chính xác: thu phóng theo giây',
                'Precision Trim Ruler mode: zoom by seconds',
              ),
              label: (
                <>
                  <Icon icon={SlidersHorizontal} /> <span>{t('Thước Cắt', 'Trim Ruler')}</span>
                </>
              ),
            },
          ]}
        />
      </ToolbarGroup>
    </Toolbar>
  )
}
