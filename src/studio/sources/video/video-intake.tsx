import { Film, FolderOpen, Link } from 'lucide-react'
import { addressesNotWaiting, tell, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Icon, Input, Section, TextArea } from '../../ui/index.ts'
import { queueStudioProject } from '../queue/queue-project.ts'
import { handlePickBatchFolder, handlePickMultipleBatchVideos } from './pick-media.ts'

/** The box for many addresses; it outlives the folding of the panel and a change of mode. */
export interface BulkDrawerState {
  isOpen: boolean
  text: string
}

const tellKnown = (): void =>
  tell('info', 'Link này đã có trong danh sách.', 'This link is in the list already.')

type VideoIntakeProps = { drawer: BulkDrawerState; onDrawer: (change: Partial<BulkDrawerState>) => void }

/** How clips come into the queue: files, a folder, an address. */
export function VideoIntake({ drawer, onDrawer }: VideoIntakeProps) {
  const { t } = useUiLang()
  const address = useLumetraStore((studio) => studio.videoLinkDraft)
  const { setVideoLinkDraft } = useLumetraStore.getState()

  const wanted = t('Hoặc dán Link video TikTok / YT / FB...', 'Or paste TikTok / YouTube / FB video URL...')
  const addAddress = () => {
    const text = address.trim()
    if (!text) return onDrawer({ isOpen: true })
    const studio = useLumetraStore.getState()
    if (!addressesNotWaiting(studio, 'video', [text]).length) return tellKnown()
    if (!studio.addBatchUrlsFromMultiline(text)) return
    setVideoLinkDraft('')
    tell(
      'success',
      'Đã thêm link vào danh sách. Bấm “Kịch bản” trên mục đó để xem bài gốc & viết kịch bản.',
      'Link added to queue. Click "Script" on the item to inspect source & generate script.',
    )
  }

  return (
    <Section className="stack">
      <div className="halves">
        <Button
          title={t(
            'Chọn cùng lúc 1 hoặc nhiều video từ máy tính để đưa vào danh sách xử lý hàng loạt',
            'Pick one or more local video files to add to the batch queue',
          )}
          onClick={handlePickMultipleBatchVideos}
        >
          <Icon icon={Film} /> {t('+ Chọn Nhiều Video', '+ Pick Videos')}
        </Button>
        <Button
          title={t(
            'Nạp toàn bộ video trong một thư mục vào hàng đợi xử lý hàng loạt',
            'Import an entire folder of videos into the batch queue',
          )}
          onClick={handlePickBatchFolder}
        >
          <Icon icon={FolderOpen} /> {t('+ Thư Mục Video', '+ Video Folder')}
        </Button>
      </div>
      <div className="line">
        <div className="grow">
          <Input
            icon={Link}
            value={address}
            aria-label={t('Link video', 'Video URL')}
            placeholder={wanted}
            title={wanted}
            onChange={(event) => setVideoLinkDraft(event.target.value)}
            onKeyDown={(event) => {
              if (event.key === 'Enter' && address.trim()) addAddress()
            }}
          />
        </div>
        <Button title={t('Thêm link vào danh sách hàng loạt', 'Add URL to batch queue')} onClick={addAddress}>
          + Link
        </Button>
        <Button
          title={t('Dán nhiều link video cùng lúc', 'Paste multiple video URLs')}
          aria-expanded={drawer.isOpen}
          onClick={() => onDrawer({ isOpen: !drawer.isOpen })}
        >
          {drawer.isOpen ? t('Đóng', 'Close') : t('+ Nhiều', '+ Bulk')}
        </Button>
      </div>
    </Section>
  )
}

/** Takes many addresses at once, or the project on screen when none is typed. */
export function BulkDrawer({ drawer, onDrawer }: VideoIntakeProps) {
  const { t } = useUiLang()
  const add = () => {
    if (!drawer.text.trim()) return void queueStudioProject()
    const studio = useLumetraStore.getState()
    const lines = drawer.text.split('\n').filter((line) => line.trim())
    const links = addressesNotWaiting(studio, 'video', lines)
    onDrawer({ isOpen: false, text: '' })
    if (!links.length) return tellKnown()
    const added = studio.addBatchUrlsFromMultiline(links.join('\n'))
    const known = lines.length - added
    tell(
      'success',
      `Đã nạp ${added} mục vào hàng đợi Batch.${known ? ` ${known} mục đã có sẵn.` : ''}`,
      `Added ${added} items to the Batch Queue.${known ? ` ${known} were there already.` : ''}`,
    )
  }
  return (
    <Section className="stack">
      <TextArea
        mono
        rows={4}
        data-local-input="true"
        value={drawer.text}
        aria-label={t('Danh sách link video', 'Video URLs')}
        placeholder={t(
          'Dán nhiều đường dẫn video TikTok / YouTube / Facebook (mỗi dòng 1 link)...',
          'Paste multiple TikTok / YouTube / Facebook video URLs (1 per line)...',
        )}
        onChange={(event) => onDrawer({ text: event.target.value })}
      />
      <div className="line">
        <Button className="grow" onClick={add}>
          {t('Nạp danh sách link vào Hàng Loạt', 'Add URLs to Queue')}
        </Button>
        <Button kind="ghost" onClick={() => onDrawer({ isOpen: false })}>
          {t('Đóng', 'Close')}
        </Button>
      </div>
    </Section>
  )
}
