import { Plus, Radar } from 'lucide-react'
import { useUiLang } from '../../store/index.ts'
import { Button, Empty, Icon, IconButton, Section } from '../../ui/index.ts'

/* The ways into the window that finds stories. */

type DoorProps = { onOpen: () => void }

/** Above the address box. */
export function ScannerButton({ onOpen }: DoorProps) {
  const { t } = useUiLang()
  return (
    <Section>
      <Button
        wide
        title={t(
          'Nhập trang web hoặc nguồn RSS bạn sở hữu / được phép sử dụng để lọc theo chủ đề và nạp hàng loạt',
          'Enter your authorized website or RSS feed to filter by topic and batch-import articles',
        )}
        onClick={onOpen}
      >
        <Icon icon={Radar} />{' '}
        {t('Nhập RSS / Quét Trang Web (Lọc Chủ Đề)', 'RSS & Web Importer (Filter Topics)')}
      </Button>
    </Section>
  )
}

/** In the collapsed panel. */
export function ScannerRailButton({ onOpen }: DoorProps) {
  const { t } = useUiLang()
  return (
    <IconButton
      label={t('Quét tin web tự động vào danh sách', 'Scan news websites into queue')}
      onClick={onOpen}
    >
      <Icon icon={Radar} />
    </IconButton>
  )
}

/** In place of a list without articles. */
export function NoArticles({ onOpen }: DoorProps) {
  const { t } = useUiLang()
  return (
    <div className="queue-empty">
      <Empty
        icon={Radar}
        heading={t(
          'Quét tin báo tự động hoặc dán link bài viết',
          'Scan news sites automatically or paste article URLs',
        )}
        onClick={onOpen}
      >
        {t('Mỗi bài báo đều có nút ', 'Every article has its own ')}
        <b>{t('Kịch bản', 'Script')}</b>
        {t(
          ' riêng để xem bài gốc, viết lại bằng AI theo 30s/45s/60s và gán ảnh cho từng câu.',
          ' button to inspect source text, rewrite for 30s/45s/60s with AI, and assign per-scene photos.',
        )}
      </Empty>
    </div>
  )
}

/** Under the list. */
export function MoreArticles({ onOpen }: DoorProps) {
  const { t } = useUiLang()
  return (
    <div className="queue-more">
      <Button kind="dashed" wide onClick={onOpen}>
        <Icon icon={Plus} /> {t('Quét thêm bài báo vào danh sách', 'Scan more articles into queue')}
      </Button>
    </div>
  )
}
