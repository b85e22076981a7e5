import { ChevronLeft, FileVideo, Newspaper, Trash2 } from 'lucide-react'
import { type InputSourceMode, resolveJobWorkspaceMode } from '../../../shared/index.ts'
import {
  flushWorkspaceSessionAsync,
  type StudioState,
  tell,
  useLumetraStore,
  useUiLang,
} from '../../store/index.ts'
import { ArmedButton, Button, Icon, IconButton, PanelHead } from '../../ui/index.ts'

/** How many items the list of a mode has. */
export const countJobs = ({ queue }: Pick<StudioState, 'queue'>, mode: InputSourceMode): number =>
  queue.filter((job) => resolveJobWorkspaceMode(job) === mode).length

/** Empties the list of the mode on screen. */
function clearAll(mode: InputSourceMode, count: number): void {
  useLumetraStore.getState().clearAllQueueJobs()
  void flushWorkspaceSessionAsync()
  if (mode === 'video') {
    tell(
      'info',
      `Đã xóa toàn bộ ${count} video trong danh sách Nguồn Video.`,
      `Cleared all ${count} videos from the Video queue.`,
    )
  } else {
    tell(
      'info',
      `Đã xóa toàn bộ ${count} bài báo trong danh sách Nguồn Bài Báo.`,
      `Cleared all ${count} articles from the Article queue.`,
    )
  }
}

/** The panel's title with its count, clearing, and the way to the settings. */
export function QueueHead({ mode }: { mode: InputSourceMode }) {
  const { t } = useUiLang()
  const count = useLumetraStore((studio) => countJobs(studio, mode))
  const hasEnded = useLumetraStore(({ queue }) =>
    queue.some(
      (job) => (job.status === 'done' || job.status === 'error') && resolveJobWorkspaceMode(job) === mode,
    ),
  )
  const isBusy = useLumetraStore((studio) => studio.isBatchRunning || studio.isRendering)
  const { clearFinishedJobs, setInspectorCollapsed, setActiveInspectorTab, toggleSourcePanelCollapsed } =
    useLumetraStore.getState()
  const isVideo = mode === 'video'
  const title = isVideo ? t('Nguồn Video', 'Video Queue') : t('Nguồn Bài Báo', 'Article Queue')
  return (
    <PanelHead
      icon={isVideo ? FileVideo : Newspaper}
      title={
        <>
          <span className="cut">{title}</span>
          <span className="queue-count num">({count})</span>
        </>
      }
    >
      {hasEnded && (
        <Button
          kind="ghost"
          size="sm"
          title={t(
            'Xóa các mục đã hoàn tất hoặc lỗi khỏi danh sách',
            'Clear finished or failed items from queue',
          )}
          onClick={() => clearFinishedJobs()}
        >
          {t('Dọn xong', 'Clear Done')}
        </Button>
      )}
      <ArmedButton
        // What was armed for one list must not clear the other, nor one that was empty meanwhile.
        key={`${mode} ${count > 0}`}
        kind="ghost"
        size="sm"
        className="queue-clear"
        disabled={!count || isBusy}
        confirm={count > 1}
        aria-label={t('Xóa toàn bộ danh sách bên trái', 'Clear all left queue items')}
        title={
          isVideo
            ? t('Xóa toàn bộ video trong danh sách Nguồn Video', 'Clear all videos in the Video queue')
            : t(
                'Xóa toàn bộ bài báo trong danh sách Nguồn Bài Báo',
                'Clear all articles in the Article queue',
              )
        }
        armedTitle={t(
          'Bấm lần nữa để xác nhận xóa toàn bộ danh sách',
          'Click again to confirm clearing all items',
        )}
        armed={
          <>
            <Icon icon={Trash2} /> {t('Xóa?', 'Clear?')}
          </>
        }
        onConfirm={() => clearAll(mode, count)}
      >
        <Icon icon={Trash2} />
      </ArmedButton>
      <Button
        kind="ghost"
        size="sm"
        title={t(
          'Mở toàn bộ thiết lập Biên tập, Thời lượng, Ngôn ngữ, Giọng & AI ở cột bên phải',
          'Open Editorial, Duration, Language, Voice & AI settings on the right panel',
        )}
        onClick={() => {
          setInspectorCollapsed(false)
          setActiveInspectorTab('audio')
        }}
      >
        {t('Thiết lập →', 'Settings →')}
      </Button>
      <IconButton
        size="sm"
        label={t(
          'Thu gọn cột danh sách nguồn bên trái để khung xem trước rộng hơn',
          'Collapse left Source panel for a wider preview stage',
        )}
        onClick={() => toggleSourcePanelCollapsed()}
      >
        <Icon icon={ChevronLeft} />
      </IconButton>
    </PanelHead>
  )
}
