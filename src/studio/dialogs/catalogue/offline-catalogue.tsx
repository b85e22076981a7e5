/*
 * Lays out the built-in catalogue: sidebar, head, chips and a scrolling body, with the details of
 * a selected program added after them. OfflineCatalogue makes one Catalogue object from the place
 * it is given and hands it to the parts, so they share section, search text, list mode and
 * selection. Clicks and typing change that object, and the next render lets Contents choose
 * between the discover page, a notice that nothing was found and the filtered programs. A search
 * goes before the section: while it runs, no section is marked as current and the discover page is
 * not shown.
 */
import {
  Clapperboard,
  Compass,
  Download,
  Globe,
  Laptop,
  LayoutGrid,
  List,
  Search,
  Share2,
  Sparkles,
  Store,
  TrendingUp,
  X,
} from 'lucide-react'
import { useLayoutEffect, useRef } from 'react'
import { ECOSYSTEM_DOWNLOADS_HUB_URL, ECOSYSTEM_STORE_HOME_URL, MAKER_DOMAIN } from '../../../shared/index.ts'
import { useUiLang } from '../../store/index.ts'
import {
  Button,
  Chip,
  classes,
  Dot,
  Empty,
  Icon,
  IconButton,
  type IconProps,
  LumetraLogo,
  SearchInput,
} from '../../ui/index.ts'
import { AppCard, AppRow } from './app-cards.tsx'
import { AppDetails } from './app-details.tsx'
import { openVerifiedStoreUrl } from './app-queries.ts'
import { ECOSYSTEM_APPS } from './apps.ts'
import {
  type Catalogue,
  type PlaceState,
  STORE_CATEGORIES,
  type StoreSection,
  useCatalogue,
} from './catalogue.ts'
import { DiscoverPage } from './discover-page.tsx'

/**
 * The whole catalogue, whatever the search or section; the number of programs on view is
 * filtered.length.
 */
const TOTAL = ECOSYSTEM_APPS.length

/**
 * The Record type asks for an icon for every section, so a section added to StoreSection does not
 * compile until it has one here.
 */
const ICONS: Readonly<Record<StoreSection, IconProps['icon']>> = {
  discover: Compass,
  all: LayoutGrid,
  media: Clapperboard,
  social: Share2,
  marketing: TrendingUp,
  macos: Laptop,
}

/** The ways to the sections: an entry of the sidebar, or a chip where there is none. */
function useSections(catalogue: Catalogue) {
  const { t } = useUiLang()
  // The discover page is no category and has no count. The chips rely on that: an entry with a
  // count of 12 reads "Label (12)", one without reads just "Label".
  const sections: { id: StoreSection; label: string; count?: number }[] = [
    { id: 'discover', label: t('Khám phá', 'Discover') },
    ...STORE_CATEGORIES.map(({ id, labelVi, labelEn, count }) => ({ id, label: t(labelVi, labelEn), count })),
  ]
  // Sidebar, chips and header all draw on this list, so their labels and their mark for the
  // current section cannot drift apart.
  return sections.map((section) => ({
    ...section,
    isCurrent: !catalogue.isSearching && catalogue.section === section.id,
    open: () => catalogue.selectSection(section.id),
  }))
}

/**
 * Keeps no text of its own: the typed text goes into the catalogue and comes back as value, which
 * is how the header and the results follow each keystroke.
 */
function SearchField({ catalogue }: { catalogue: Catalogue }) {
  const { t } = useUiLang()
  return (
    <SearchInput
      data-local-input="true"
      label={t('Tìm ứng dụng...', 'Search apps...')}
      clearLabel={t('Xóa tìm kiếm', 'Clear search')}
      value={catalogue.search}
      onChange={(search) => catalogue.change({ search })}
    />
  )
}

/**
 * The heading for the categories hangs on the 'media' entry, so it stands above all of them only
 * as long as that category comes first in STORE_CATEGORIES.
 */
function Sidebar({ catalogue }: { catalogue: Catalogue }) {
  const { t } = useUiLang()
  const sections = useSections(catalogue)
  return (
    <aside className="store-sidebar">
      <div className="line">
        <Icon icon={Store} />
        <span>
          <b className="store-name">VANTORELISK</b>
          <span className="hint store-line">APP STORE</span>
        </span>
      </div>
      <SearchField catalogue={catalogue} />
      <nav className="store-nav">
        {sections.map(({ id, label, count, isCurrent, open }) => (
          <div key={id}>
            {id === 'media' && <h4 className="dialog-heading">{t('Danh mục', 'Categories')}</h4>}
            <button type="button" className="menu-item" aria-current={isCurrent || undefined} onClick={open}>
              <Icon icon={ICONS[id]} /> <span className="cut">{label}</span>
              {id === 'discover' ? (
                <Icon icon={Sparkles} className="push" />
              ) : (
                <span className="hint num push">{count}</span>
              )}
            </button>
          </div>
        ))}
      </nav>
      <div className="card line">
        <LumetraLogo size="sm" />
        <span className="grow">
          <span className="line hint">
            <Dot on /> {t('Đang chạy', 'Active')}
          </span>
          <b className="store-name">Lumetra PRO</b>
          <span className="hint cut store-line">{MAKER_DOMAIN.toUpperCase()}</span>
        </span>
      </div>
      <Button size="sm" kind="ghost" onClick={() => openVerifiedStoreUrl(ECOSYSTEM_STORE_HOME_URL)}>
        <Icon icon={Globe} /> {MAKER_DOMAIN}/cong-cu ↗
      </Button>
    </aside>
  )
}

/**
 * The title has three forms: the search words with the number of hits, the discover page with the
 * size of the catalogue, or the section's name with the number of its programs.
 */
function Header({ catalogue, onClose }: { catalogue: Catalogue; onClose: () => void }) {
  const { t } = useUiLang()
  // The function change is taken out of its object and called on its own, so it must not depend on
  // this.
  const { isSearching, section, search, filtered, isList, change } = catalogue
  const found = filtered.length
  // Fetched even when the title does not use it, because useSections is a hook and has to run at
  // every render. Each section other than 'discover' needs an entry in STORE_CATEGORIES, or
  // reading label throws here.
  const current = useSections(catalogue).find(({ id }) => id === section)!.label
  // The same test as in Contents, and the two must stay alike: it also hides the buttons for grid
  // and list, which have no effect on the discover page.
  const isDiscover = !isSearching && section === 'discover'
  // Spaces around the search words are left out of the title only: "  seo " is quoted as "seo",
  // while the field keeps what was typed.
  const [title, subline] = isSearching
    ? [
        `${t('Kết quả cho', 'Results for')} "${search.trim()}"`,
        t(`Tìm thấy ${found} phần mềm phù hợp`, `Found ${found} matching apps`),
      ]
    : isDiscover
      ? [
          t('Khám phá hệ sinh thái', 'Discover Ecosystem'),
          t(
            `${TOTAL} phần mềm bản quyền chính thức • Cập nhật trực tiếp từ ${MAKER_DOMAIN}`,
            `${TOTAL} official commercial desktop apps • Direct from ${MAKER_DOMAIN}`,
          ),
        ]
      : [current, t(`${found} ứng dụng sẵn sàng tải về`, `${found} apps ready to download`)]
  return (
    <header className="dialog-head">
      <Icon icon={Store} className="store-narrow" />
      <span className="grow store-heading">
        <h3 className="dialog-title cut">{title}</h3>
        <span className="hint cut store-line">{subline}</span>
      </span>
      {!isDiscover && (
        <>
          <IconButton
            aria-pressed={!isList}
            label={t('Xem dạng thẻ hộp 3D', '3D Showcase Grid')}
            onClick={() => change({ isList: false })}
          >
            <Icon icon={LayoutGrid} />
          </IconButton>
          <IconButton
            aria-pressed={isList}
            label={t('Xem dạng danh sách Store', 'Compact Store List')}
            onClick={() => change({ isList: true })}
          >
            <Icon icon={List} />
          </IconButton>
        </>
      )}
      <Button
        title={ECOSYSTEM_DOWNLOADS_HUB_URL}
        onClick={() => openVerifiedStoreUrl(ECOSYSTEM_DOWNLOADS_HUB_URL)}
      >
        <Icon icon={Download} /> {t('Kho tải về', 'Downloads')} ↗
      </Button>
      <IconButton
        label={t('Đóng', 'Close')}
        title={t('Đóng Store (Esc)', 'Close Store (Esc)')}
        onClick={onClose}
      >
        <Icon icon={X} />
      </IconButton>
    </header>
  )
}

/**
 * The order of the tests matters: the discover page picks its own programs, so it is settled
 * before filtered is looked at.
 */
function Contents({ catalogue }: { catalogue: Catalogue }) {
  const { t } = useUiLang()
  const { isSearching, section, filtered, isList } = catalogue
  if (!isSearching && section === 'discover') return <DiscoverPage catalogue={catalogue} />
  // Also reached without a search, when a category holds no program. The button leads to the 'all'
  // section.
  if (!filtered.length)
    return (
      <div className="stack store-nothing">
        <Empty icon={Search} heading={t('Không tìm thấy phần mềm phù hợp', 'No matching software found')}>
          {t(
            'Hãy thử tìm theo tên hoặc công dụng như: lồng tiếng, karaoke, tiktok, ocr, seo, ảnh...',
            'Try searching by name or task such as dubbing, karaoke, tiktok, ocr, seo, or image.',
          )}
        </Empty>
        <Button onClick={() => catalogue.selectSection('all')}>
          {t(`Xem toàn bộ ${TOTAL} phần mềm`, `View all ${TOTAL} apps`)}
        </Button>
      </div>
    )
  // The numbers follow the filtered order and not the catalogue, so a program that is fifth in a
  // section can be number 1 in a search.
  return (
    <div className={isList ? 'store-list' : 'store-grid'}>
      {filtered.map((app, index) =>
        isList ? (
          <AppRow key={app.id} app={app} catalogue={catalogue} number={index + 1} />
        ) : (
          <AppCard key={app.id} app={app} catalogue={catalogue} />
        ),
      )}
    </div>
  )
}

/** The built-in catalogue: sections and search at the left, programs at the right. It needs no network. */
export function OfflineCatalogue({ place, onClose }: { place: PlaceState; onClose: () => void }) {
  const catalogue = useCatalogue(place)
  // Made from the same catalogue as the sidebar's entries, so a click in either place moves the
  // mark in both.
  const chips = useSections(catalogue)
  const body = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: every section begins at its top
  useLayoutEffect(() => {
    // Done in a layout effect, before the browser paints, so a new section is not first seen at
    // the old scroll position. Typing or switching between grid and list leaves the position
    // alone, as only the section is watched.
    body.current?.scrollTo(0, 0)
  }, [catalogue.section])
  return (
    <>
      <Sidebar catalogue={catalogue} />
      <div className="store-main">
        <Header catalogue={catalogue} onClose={onClose} />
        <div className="store-chips">
          {chips.map(({ id, label, count, isCurrent, open }) => (
            <Chip key={id} pressed={isCurrent} onClick={open}>
              {count === undefined ? label : `${label} (${count})`}
            </Chip>
          ))}
        </div>
        <div ref={body} className={classes('dialog-body', 'store-body')}>
          <Contents catalogue={catalogue} />
        </div>
      </div>
      {catalogue.selected && <AppDetails app={catalogue.selected} catalogue={catalogue} />}
    </>
  )
}
