/*
 * Renders the landing page of the built-in catalogue: a spotlight on one featured program at a
 * time, then shelves picked by hand from ECOSYSTEM_APPS. The shelves are resolved once, when the
 * module loads, so rendering only walks ready arrays. No component here keeps state of its own.
 * They read hero and openedDownload from the Catalogue object handed down to them and report
 * clicks through its change, select, selectSection and download. Following a shelf's link changes
 * the section there, and the parent then shows something else in place of this page.
 */
import { ArrowRight, Check, ChevronLeft, ChevronRight, Download } from 'lucide-react'
import { useUiLang } from '../../store/index.ts'
import { Button, Icon, IconButton } from '../../ui/index.ts'
import { AppCard, AppPicture, AppRow, Cover } from './app-cards.tsx'
import type { EcosystemAppRow } from './app-row.ts'
import { ECOSYSTEM_APPS } from './apps.ts'
import { type Catalogue, FEATURED_APPS, firstSize, STORE_CATEGORIES, type StoreSection } from './catalogue.ts'

/** The programs of each shelf, by their ids; an id that the catalogue lacks is left out. */
const shelf = (...ids: string[]): EcosystemAppRow[] =>
  ids.flatMap((id) => ECOSYSTEM_APPS.find((app) => app.id === id) ?? [])

/**
 * The order of the ids is the order on the page, because shelf walks the ids and not the
 * catalogue. With the ids "a" and "b" of which only "a" exists, find gives undefined for "b", the
 * empty array takes its place and flatMap flattens it away, so one card remains and no gap.
 */
const CREATIVE_HIGHLIGHTS = shelf('lumetra', 'dubbing', 'batch-edit', 'downloader')
/**
 * The rows are numbered by their place in this array, so a dropped id moves the later ones up:
 * without 'page-groups', 'livestream-desk' is number 2 instead of 3.
 */
const AUTOMATION = shelf(
  'post-planner',
  'page-groups',
  'livestream-desk',
  'comment-desk',
  'channel-insights',
  'seo-writer',
)
/**
 * An id must stand only once in a shelf: it serves as the React key of its card, and shelf does
 * not remove duplicates.
 */
const STUDIO_TOOLS = shelf(
  'ai-film',
  'voice-lab',
  'karaoke-maker',
  'photo-desk',
  'script-writer',
  'text-reader',
  'music-maker',
  'cover-maker',
)
/**
 * The size of the whole media category, not of the shelf that quotes it. The category has to
 * exist: without it, reading count would throw while the module loads, before anything is drawn.
 */
const MEDIA_COUNT = STORE_CATEGORIES.find(({ id }) => id === 'media')!.count

/** One featured program at a time; it changes only when the user wants it to. */
function Spotlight({ catalogue }: { catalogue: Catalogue }) {
  const { t } = useUiLang()
  const count = FEATURED_APPS.length
  // The remainder brings a stored index back into the list: with 5 featured programs, a hero of 7
  // shows the one at index 2. An empty list is handled apart, because a remainder by 0 is NaN.
  const at = count ? catalogue.hero % count : 0
  // With nothing featured, the first program of the catalogue stands in, so the catalogue itself
  // must not be empty.
  const app = FEATURED_APPS[at] ?? ECOSYSTEM_APPS[0]!
  // Adding count before the remainder keeps the index from going negative, since % keeps the sign
  // in JavaScript: from 0 a step of -1 among 5 gives (0 - 1 + 5) % 5 = 4, the last one. With a
  // count of 0 nothing is changed.
  const turn = (step: number) => count && catalogue.change({ hero: (at + step + count) % count })
  // Names this very button and not just the program, so a download started under another key does
  // not put the check mark here.
  const button = `spotlight:${app.id}`
  const isOpened = catalogue.openedDownload === button
  // May be missing, in which case the general heading below is used. Only null and undefined lead
  // to it; an empty string would be shown as it is.
  const kicker = t(app.featuredKickerVi, app.featuredKickerEn)
  return (
    <section className="store-spotlight">
      <div className="store-spotlight-text">
        <span className="hint num">
          {kicker ?? t('TIÊU ĐIỂM HỆ SINH THÁI', 'ECOSYSTEM SPOTLIGHT')} • {catalogue.versionOf(app)} ·{' '}
          {app.shortPlatform} · {firstSize(app)}
        </span>
        <div className="line">
          <AppPicture path={app.logoPath} alt={app.name} className="store-logo-lg" />
          <span className="grow">
            <h4 className="store-title">{app.name}</h4>
            <span>{catalogue.subtitleOf(app)}</span>
          </span>
        </div>
        <p className="store-pitch" title={t(app.quickOverview, app.quickOverviewEn)}>
          {t(app.quickOverview, app.quickOverviewEn)}
        </p>
        <div className="line">
          <Button kind="primary" onClick={() => catalogue.download(app.downloadUrl, button)}>
            <Icon icon={isOpened ? Check : Download} />{' '}
            {isOpened ? t('Đang mở link tải...', 'Opening download...') : t('Tải về ngay', 'Download Now')}
          </Button>
          <Button onClick={() => catalogue.select(app)}>
            {t('Xem giới thiệu nhanh', 'Quick Overview')} <Icon icon={ArrowRight} />
          </Button>
        </div>
      </div>
      <button type="button" className="store-spotlight-cover" onClick={() => catalogue.select(app)}>
        <Cover app={app} alt={app.name} />
      </button>
      <div className="store-switcher">
        <div className="store-tabs">
          {FEATURED_APPS.map((featured, index) => (
            <Button
              key={featured.id}
              size="sm"
              kind="ghost"
              aria-pressed={index === at}
              onClick={() => catalogue.change({ hero: index })}
            >
              <AppPicture path={featured.logoPath} alt="" className="store-logo-sm" /> {featured.name}
            </Button>
          ))}
        </div>
        <IconButton
          size="sm"
          label={t('Tiêu điểm trước', 'Previous spotlight')}
          repeats
          onClick={() => turn(-1)}
        >
          <Icon icon={ChevronLeft} />
        </IconButton>
        <IconButton
          size="sm"
          label={t('Tiêu điểm tiếp theo', 'Next spotlight')}
          repeats
          onClick={() => turn(1)}
        >
          <Icon icon={ChevronRight} />
        </IconButton>
      </div>
    </section>
  )
}

/**
 * The texts arrive already translated, so the head needs no language of its own.
 */
type ShelfHeadProps = {
  heading: string
  caption: string
  /**
   * The words on the button, not an address; where it leads is decided by section.
   */
  link: string
  section: StoreSection
  catalogue: Catalogue
}

/**
 * A click here takes the whole page away, because Contents draws it only for the 'discover'
 * section.
 */
function ShelfHead({ heading, caption, link, section, catalogue }: ShelfHeadProps) {
  return (
    <div className="line">
      <span className="grow">
        <h4 className="store-shelf">{heading}</h4>
        <span className="hint">{caption}</span>
      </span>
      <Button size="sm" kind="ghost" onClick={() => catalogue.selectSection(section)}>
        {link} <Icon icon={ArrowRight} />
      </Button>
    </div>
  )
}

/** The first page: a spotlight and three shelves that together hold every program. */
export function DiscoverPage({ catalogue }: { catalogue: Catalogue }) {
  const { t } = useUiLang()
  // Counts the whole catalogue, to match the 'all' section that the last shelf links to, and not
  // the cards on that shelf.
  const total = ECOSYSTEM_APPS.length
  return (
    <>
      <Spotlight catalogue={catalogue} />
      <section className="stack">
        <ShelfHead
          catalogue={catalogue}
          heading={t('Bộ công cụ Video & Âm thanh AI nổi bật', 'Featured Video & Audio AI')}
          caption={t(
            'Dựng tin tức chuyển động, lồng tiếng, hậu kỳ GPU hàng loạt và tải video 4K',
            'Motion news, AI dubbing, batch GPU editing, and 4K/8K downloads',
          )}
          link={t(`Xem cả ${MEDIA_COUNT} phần mềm`, `See all ${MEDIA_COUNT}`)}
          section="media"
        />
        <div className="store-grid is-four">
          {CREATIVE_HIGHLIGHTS.map((app) => (
            <AppCard key={app.id} app={app} catalogue={catalogue} compact />
          ))}
        </div>
      </section>
      <section className="stack">
        <ShelfHead
          catalogue={catalogue}
          heading={t('Tự động hóa Mạng xã hội & SEO 24/7', '24/7 Social Media & SEO Automation')}
          caption={t(
            'Lên lịch và quản lý nhiều kênh trên Windows & macOS',
            'Schedule and manage several channels on Windows & macOS',
          )}
          link={t('Xem danh mục', 'View category')}
          section="social"
        />
        <div className="store-list">
          {AUTOMATION.map((app, index) => (
            <AppRow key={app.id} app={app} catalogue={catalogue} number={index + 1} />
          ))}
        </div>
      </section>
      <section className="stack">
        <ShelfHead
          catalogue={catalogue}
          heading={t(
            'Sản xuất Phim AI, Giọng đọc, Karaoke, Ảnh & Kịch bản',
            'AI Cinema, Voice, Karaoke, Image & Scripts',
          )}
          caption={t(
            'Hoàn thiện dây chuyền sáng tạo nội dung tự động từ ý tưởng đến thành phẩm',
            'End-to-end automated production from script to final render',
          )}
          link={t(`Xem tất cả ${total} app`, `Browse all ${total}`)}
          section="all"
        />
        <div className="store-grid is-four">
          {STUDIO_TOOLS.map((app) => (
            <AppCard key={app.id} app={app} catalogue={catalogue} />
          ))}
        </div>
      </section>
    </>
  )
}
