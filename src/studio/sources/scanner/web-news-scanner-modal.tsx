import { Download, Link, Radar } from 'lucide-react'
import { useUiLang } from '../../store/index.ts'
import { Badge, Button, Dialog, Icon } from '../../ui/index.ts'
import { PhotoMatching } from '../photo-matching.tsx'
import { ScanFilters } from './scan-filters.tsx'
import { ScanResults } from './scan-results.tsx'
import './scanner.css'
import { SourceArea } from './source-area.tsx'
import { type NewsScanner, useNewsScanner } from './use-news-scanner.ts'

const WIDTH = 1120
const HEIGHT = 900

function QueueButtons({ scanner }: { scanner: NewsScanner }) {
  const { t } = useUiLang()
  const { state, selectedArticles, queueLinksOnly, downloadAndQueue } = scanner
  const count = selectedArticles.length
  const isIdle = state.work === undefined
  return (
    <>
      <PhotoMatching
        disabled={!isIdle}
        title={t(
          'Đồng bộ trực tiếp với hàng loạt: khi AI viết xong 10 câu kịch bản sẽ tự tìm đủ 10 ảnh khớp từng câu trên mạng (không lặp ảnh).',
          'Syncs with batch runs: after AI generates script lines, Lumetra automatically fetches matching unique photos for every line.',
        )}
      >
        {t(
          'Tự tìm đủ ảnh khớp từng câu kịch bản (1 câu = 1 ảnh) khi tạo video',
          'Auto-fetch matching photos for every sentence (1 line = 1 photo)',
        )}
      </PhotoMatching>
      <Button
        disabled={!isIdle || count === 0}
        title={t(
          'Đưa danh sách link vào Hàng Loạt ngay (sẽ tự tải khi chạy Batch)',
          'Add selected URLs directly to queue (fetched automatically during Batch Export)',
        )}
        onClick={queueLinksOnly}
      >
        <Icon icon={Link} /> {t(`Chỉ Nạp Link (${count})`, `Queue URLs Only (${count})`)}
      </Button>
      <Button
        kind="primary"
        busy={state.work === 'downloading'}
        disabled={!isIdle || count === 0}
        title={t(
          'Tải toàn bộ nội dung bài viết + hình ảnh/video gốc của các bài đã chọn và đưa vào Hàng Loạt để làm video',
          'Download full article text & media for selected articles and add them to the batch queue',
        )}
        onClick={downloadAndQueue}
      >
        {state.work !== 'downloading' && <Icon icon={Download} />}{' '}
        {t(
          `Tải Toàn Bộ Thông Tin (${count} bài) & Nạp Hàng Loạt`,
          `Download Full Articles (${count}) & Queue`,
        )}
      </Button>
    </>
  )
}

/** Finds stories on news sites and hands those that are ticked to the queue. It keeps its state while closed. */
export function WebNewsScannerModal({ isOpen, onClose }: { isOpen: boolean; onClose: () => void }) {
  const { t } = useUiLang()
  const scanner = useNewsScanner(onClose)
  if (!isOpen) return null
  const isIdle = scanner.state.work === undefined
  return (
    <Dialog
      className="scanner"
      icon={Radar}
      title={t('Nhập & Lọc Bài Viết Từ RSS / Website Hợp Lệ', 'Authorized RSS & Website Content Importer')}
      head={<Badge>{t('RSS · HTML · BỘ LỌC ĐA CHỦ ĐỀ', 'RSS · HTML · MULTI-TOPIC')}</Badge>}
      width={WIDTH}
      height={HEIGHT}
      onClose={onClose}
      closeLabel={t('Đóng (Esc)', 'Close (Esc)')}
      closeButton={isIdle ? undefined : 'disabled'}
      closesOnEscape={isIdle}
      closesOutside={isIdle}
      foot={<QueueButtons scanner={scanner} />}
    >
      <p className="hint">
        {t(
          'Nhập tên miền hoặc RSS Feed bạn sở hữu / được cấp phép sử dụng, lọc theo chủ đề & thời gian rồi nạp vào hàng đợi dựng video.',
          'Enter a website domain or RSS feed you own or are licensed to use, filter by topic & timeframe, then import into your video batch queue.',
        )}
      </p>
      <SourceArea scanner={scanner} />
      <ScanFilters scanner={scanner} />
      <ScanResults scanner={scanner} />
    </Dialog>
  )
}
