/*
 * Draws the controls of the timeline: playback, import, cuts, the voicing of all scenes and the
 * switch between cards and trim ruler. The bar gets the active scene, the totals and the mode from
 * its parent and hands a new mode back through `onMode`, so it keeps no copy that could drift.
 * Playback, import and voicing sit in small components that read the store themselves; a change
 * there draws that part anew and not the whole bar. Split and delete are called without a scene,
 * whereas duplication passes the active one.
 */
import {
  Clapperboard,
  Copy,
  LayoutGrid,
  Mic,
  Pause,
  Play,
  Scissors,
  SkipBack,
  SlidersHorizontal,
  Trash2,
} from 'lucide-react'
import { memo, useState } from 'react'
import { tell, useLumetraStore, useUiLang } from '../store/index.ts'
import { Button, Divider, Icon, IconButton, Segments, Toolbar, ToolbarGroup } from '../ui/index.ts'
import { isVoicing, synthesizeAllStudioVoices } from '../workflows/index.ts'
import { deleteActiveScene, splitAtPlayhead } from './cutting.ts'
import { importMultiMedia } from './import-media.ts'
import { seekTimelineToSec } from './seek.ts'
import { TimelineTimecodeBadge } from './timecode-badge.tsx'

/**
 * The dock draws the ruler for 'trim' and the scene cards otherwise, so a third mode would show
 * cards until the dock handles it.
 */
export type TimelineMode = 'cards' | 'trim'

/**
 * Each value is selected by itself, so the button is drawn anew only when one of them changes, not
 * with other changes in the store.
 */
function PlayToggle() {
  const { t } = useUiLang()
  const isPlaying = useLumetraStore((studio) => studio.isPlaying)
  const togglePlayback = useLumetraStore((studio) => studio.togglePlayback)
  // Behind the demo film nobody would see what plays.
  const isCovered = useLumetraStore((studio) => studio.demoVideoOpen)
  return (
    <Button
      size="sm"
      className="dock-play"
      disabled={isCovered}
      aria-pressed={isPlaying}
      title={t('Phát / Tạm dừng (Phím Space)', 'Play / Pause (Space)')}
      onClick={togglePlayback}
    >
      <Icon icon={isPlaying ? Pause : Play} />{' '}
      <span className="bar-word">{isPlaying ? t('Dừng', 'Pause') : t('Phát', 'Play')}</span>
    </Button>
  )
}

/**
 * The input mode changes only the words here; the click starts the same import in either case.
 */
function ImportMedia() {
  const { t } = useUiLang()
  const isArticle = useLumetraStore((studio) => studio.inputSourceMode === 'article')
  const [isImporting, setImporting] = useState(false)
  const words = isArticle ? t('+ Thêm Ảnh', '+ Photos') : t('+ Video/Ảnh', '+ Media')
  return (
    <Button
      kind="ghost"
      size="sm"
      busy={isImporting}
      aria-label={words}
      title={
        isArticle
          ? t(
              'Thêm nhiều ảnh minh họa nối tiếp vào timeline bài báo',
              'Append photos to the article timeline',
            )
          : t(
              'Thêm nhiều video hoặc ảnh nối tiếp vào timeline',
              'Append multiple videos or photos to the timeline',
            )
      }
      onClick={() => {
        // Set before the import starts, because a busy `Button` takes no clicks and so a second
        // import can't begin from here meanwhile.
        setImporting(true)
        // `finally` clears the flag after a failure as well; otherwise a failed import would leave
        // the button busy for good.
        void importMultiMedia().finally(() => setImporting(false))
      }}
    >
      {!isImporting && <Icon icon={Clapperboard} />} <span className="bar-word">{words}</span>
    </Button>
  )
}

/** Has every narration read aloud. */
async function voiceAll(): Promise<void> {
  // The count comes with the result, so the notice that there was nothing to read appears only
  // once the call has ended. A count above zero says nothing here.
  const { totalCount } = await synthesizeAllStudioVoices()
  if (!totalCount) tell('info', 'Chưa có lời bình để tạo giọng.', 'There is no narration to voice yet.')
}

function VoiceAll() {
  const { t } = useUiLang()
  const isSynthesizing = useLumetraStore((studio) => studio.isSynthesizing)
  // Two flags with different effects: `isSynthesizing` shows the spinner, while `isVoicing` only
  // disables the button, which can thus be out of use without a spinner.
  const isBusy = useLumetraStore(isVoicing)
  // Outside of a run this is an empty string, so progress left in the store is not shown.
  // Selecting the text and not the progress object avoids a new drawing when the words stay the
  // same.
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
        disabled={isBusy}
        aria-label={t('Lồng Tiếng Tất Cả', 'Synthesize All')}
        title={t('Lồng Tiếng Tất Cả', 'Synthesize All')}
        onClick={() => void voiceAll()}
      >
        {!isSynthesizing && <Icon icon={Mic} />}{' '}
        <span className="bar-word">{t('Lồng Tiếng Tất Cả', 'Synthesize All')}</span>
      </Button>
    </>
  )
}

/** What can be done with the scenes, and how they are shown. */
export const TimelineToolbar = memo(function TimelineToolbar({
  activeSceneId,
  sceneCount,
  totalSec,
  mode,
  onMode,
}: {
  /**
   * Undefined when no scene is active; split, duplicate and delete are then disabled.
   */
  activeSceneId: string | undefined
  /**
   * Below 2 the delete button is disabled, so the last scene can't be removed from here. The
   * Delete key keeps the same limit with its own check.
   */
  sceneCount: number
  totalSec: number
  mode: TimelineMode
  /**
   * The dock passes its state setter, whose identity is stable, so `memo` can skip the bar when
   * the other props are unchanged too.
   */
  onMode: (mode: TimelineMode) => void
}) {
  const { t } = useUiLang()
  // Read once without a subscription: the bar needs the function only for a click and should not
  // be drawn anew for other store changes.
  const { duplicateScene } = useLumetraStore.getState()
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
        <ImportMedia />
        <Button
          kind="ghost"
          size="sm"
          className="dock-split"
          aria-label={t('Cắt (S)', 'Split (S)')}
          title={t('Cắt đôi cảnh đang chọn tại vị trí phát (Phím S)', 'Split active scene at playhead (S)')}
          disabled={!activeSceneId}
          onClick={splitAtPlayhead}
        >
          <Icon icon={Scissors} /> <span className="bar-word">{t('Cắt (S)', 'Split (S)')}</span>
        </Button>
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
          onClick={deleteActiveScene}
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
              title: t(
                'Chế độ Thẻ Cảnh trực quan: dễ xem nội dung, kéo đổi thứ tự & nghe thử giọng từng cảnh',
                'Visual Scene Cards mode: reorder scenes & preview voice per scene',
              ),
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
                'Chế độ Thước Cắt chính xác: kéo mép In/Out, gọt đầu/cuối và thu phóng theo giây',
                'Precision Trim Ruler mode: drag In/Out handles & zoom by seconds',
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
})
