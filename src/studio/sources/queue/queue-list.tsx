import { Plus, Upload } from 'lucide-react'
import { useMemo } from 'react'
import { type InputSourceMode, resolveJobWorkspaceMode } from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Empty, Icon } from '../../ui/index.ts'
import { MoreArticles, NoArticles } from '../scanner/scanner-doors.tsx'
import { handlePickMultipleBatchVideos } from '../video/pick-media.ts'
import { JobRow } from './job-row.tsx'
import { QueueSelection } from './queue-selection.tsx'

/** The items of the mode on screen, or the way to the first one. */
export function QueueList({ mode, onScan }: { mode: InputSourceMode; onScan: () => void }) {
  const queue = useLumetraStore((studio) => studio.queue)
  const jobs = useMemo(() => queue.filter((job) => resolveJobWorkspaceMode(job) === mode), [queue, mode])
  const activeId = useLumetraStore((studio) => studio.activeQueueJobId)
  const { t } = useUiLang()
  if (!jobs.length) return mode === 'video' ? <NoVideos /> : <NoArticles onOpen={onScan} />
  return (
    <>
      <QueueSelection />
      {jobs.map((job, index) => (
        <JobRow key={job.id} job={job} mode={mode} position={index + 1} isActive={job.id === activeId} />
      ))}
      {mode === 'video' ? (
        <div className="queue-more">
          <Button kind="dashed" wide onClick={handlePickMultipleBatchVideos}>
            <Icon icon={Plus} /> {t('Thêm thêm video vào danh sách', 'Add more videos to queue')}
          </Button>
        </div>
      ) : (
        <MoreArticles onOpen={onScan} />
      )}
    </>
  )
}

function NoVideos() {
  const { t } = useUiLang()
  return (
    <div className="queue-empty">
      <Empty
        icon={Upload}
        heading={t(
          'Kéo thả nhiều Video vào đây để xử lý hàng loạt',
          'Drop multiple videos here for batch processing',
        )}
        onClick={handlePickMultipleBatchVideos}
      >
        {t('Mỗi video đều có nút ', 'Every video has its own ')}
        <b>{t('Kịch bản', 'Script')}</b>
        {t(
          ' riêng để AI bình luận xuyên suốt hoặc dẫn 1 câu rồi phát trọn video gốc.',
          ' button to narrate continuously or speak a 1-line hook then play original audio.',
        )}
      </Empty>
    </div>
  )
}
