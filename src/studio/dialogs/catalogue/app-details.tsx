/*
 * Shows one program in a dialog and lets the user go on to others without closing it. The open
 * program is not kept here: it comes in as `app`, and stepping, related programs and closing all
 * go through catalogue.select, with null for closing. The download buttons report to the catalogue
 * under their own keys and read back from it which one was opened. Product pages take another way,
 * through openVerifiedStoreUrl, which opens only https addresses on the maker's hosts.
 */
import {
  ArrowLeft,
  Check,
  ChevronLeft,
  ChevronRight,
  Copy,
  Download,
  ExternalLink,
  Globe,
  X,
} from 'lucide-react'
import { useEffect } from 'react'
import { useUiLang } from '../../store/index.ts'
import { Badge, Button, DialogFrame, Icon, IconButton } from '../../ui/index.ts'
import { AppPicture, Cover } from './app-cards.tsx'
import { formatStoreDate, getRelatedStoreApps, openVerifiedStoreUrl } from './app-queries.ts'
import type { EcosystemAppRow } from './app-row.ts'
import { type Catalogue, firstSize } from './catalogue.ts'
import { useShortly } from './use-shortly.ts'

type DetailsProps = { app: EcosystemAppRow; catalogue: Catalogue }

/** The programs around the open one, with the arrow keys too; nothing when there are none. */
function Leaf({ app, catalogue }: DetailsProps) {
  const { t } = useUiLang()
  const { pool, select } = catalogue
  // indexOf compares by identity, so the pool must hold this very row object; a copy with the same
  // id gives -1, and the arrows disappear.
  const at = pool.indexOf(app)
  const canLeaf = pool.length > 1 && at >= 0
  // Steps in a circle. In a pool of 5, going back from 0 gives (0 - 1 + 5) % 5 = 4, and going on
  // from 4 gives (4 + 1 + 5) % 5 = 0. Without the added length the first would be -1, as % keeps
  // the sign in JavaScript. The `!` holds because step is reached only when canLeaf is true.
  const step = (delta: number) => select(pool[(at + delta + pool.length) % pool.length]!)
  // There is no dependency list on purpose of freshness: the listener is replaced after each
  // render, so step works with the current program and pool. With an empty list it would go on
  // stepping from the first program.
  useEffect(() => {
    const onKeyDown = (event: KeyboardEvent) => {
      // Any other key gives undefined. Neither real step is 0, so the test for a falsy delta in
      // the next line can't swallow one.
      const delta = { ArrowLeft: -1, ArrowRight: 1 }[event.key]
      if (!delta || !canLeaf) return
      // Comes after the check, so keys that don't leaf keep their usual effect.
      event.preventDefault()
      step(delta)
    }
    window.addEventListener('keydown', onKeyDown)
    // Needs the same function object that was added; otherwise listeners would pile up and one key
    // press would step several times.
    return () => window.removeEventListener('keydown', onKeyDown)
  })
  // Must stay below the hooks, since React needs them to run in the same order at each render,
  // also when nothing is drawn.
  if (!canLeaf) return null
  return (
    <>
      <IconButton label={t('Phần mềm trước (←)', 'Previous app (←)')} repeats onClick={() => step(-1)}>
        <Icon icon={ChevronLeft} />
      </IconButton>
      <span className="hint num">{`${at + 1} / ${pool.length}`}</span>
      <IconButton label={t('Phần mềm tiếp theo (→)', 'Next app (→)')} repeats onClick={() => step(1)}>
        <Icon icon={ChevronRight} />
      </IconButton>
    </>
  )
}

function Downloads({ app, catalogue }: DetailsProps) {
  const { t } = useUiLang()
  const { openedDownload, download } = catalogue
  // Two keys for one program, such as 'details:dubbing' and 'details-mac:dubbing'. As
  // openedDownload is compared with both, at most one of the two buttons can say that it is
  // opening.
  const [main, mac] = [`details:${app.id}`, `details-mac:${app.id}`]
  // The main button names Windows only when a macOS button stands beside it; alone, it needs no
  // system in its label.
  const words = app.downloadUrlMac
    ? t('Tải về Windows', 'Download Windows')
    : t('Tải về ngay', 'Download Now')
  // The `!` on the macOS address repeats the check around the button, because TypeScript doesn't
  // carry the narrowing of a property into a callback. The result of openVerifiedStoreUrl is
  // dropped: an address that it refuses opens nothing and shows no message.
  return (
    <div className="line store-buttons">
      <Button kind="primary" onClick={() => download(app.downloadUrl, main)}>
        <Icon icon={openedDownload === main ? Check : Download} />{' '}
        {openedDownload === main ? t('Đang mở link tải...', 'Opening download...') : words}
      </Button>
      {app.downloadUrlMac && (
        <Button onClick={() => download(app.downloadUrlMac!, mac)}>
          {openedDownload === mac ? (
            <>
              <Icon icon={Check} className="is-ok" /> {t('Đang tải Mac...', 'Opening Mac...')}
            </>
          ) : (
            t('Bản macOS', 'macOS')
          )}
        </Button>
      )}
      <Button kind="ghost" onClick={() => openVerifiedStoreUrl(app.pageUrl)}>
        {t('Truy cập trang phần mềm', 'Visit Product Page')} <Icon icon={ExternalLink} />
      </Button>
    </div>
  )
}

function PageAddress({ address }: { address: string }) {
  const { t } = useUiLang()
  const [isCopied, showCopied] = useShortly<true>(1800)
  // navigator.clipboard is missing where the page is no secure context. The `?.` then skips the
  // whole chain, `then` included, and the label stays as it is. The tick appears only once the
  // browser has confirmed the copy.
  const copy = () =>
    navigator.clipboard?.writeText(address).then(
      () => showCopied(true),
      () => {}, // Nothing was copied, and the button doesn't say so.
    )
  // The address may be cut to fit, so the title holds it in full.
  return (
    <div className="card line">
      <Icon icon={Globe} />
      <span className="cut grow selectable" title={address}>
        {address}
      </span>
      <Button size="sm" className={isCopied ? 'is-ok' : undefined} onClick={copy}>
        <Icon icon={isCopied ? Check : Copy} /> {isCopied ? t('Đã chép', 'Copied') : t('Chép link', 'Copy')}
      </Button>
      <Button size="sm" onClick={() => openVerifiedStoreUrl(address)}>
        {t('Mở web', 'Open')} ↗
      </Button>
    </div>
  )
}

/** Everything about one program, over the catalogue. */
export function AppDetails({ app, catalogue }: DetailsProps) {
  const { t, isEn } = useUiLang()
  // One way out for the back button, the cross and the frame's own closing; the dialog goes when
  // the catalogue has no selected program.
  const close = () => catalogue.select(null)
  // The labels also serve as React keys below, so they must differ from each other in both
  // languages. The date follows the language: '07/03/2026' stays so in Vietnamese and becomes 'Mar
  // 7, 2026' in English.
  const facts = [
    [t('Phiên bản', 'Version'), catalogue.versionOf(app)],
    [t('Dung lượng', 'Size'), firstSize(app)],
    [t('Hệ điều hành', 'Platform'), app.shortPlatform],
    [t('Cập nhật', 'Updated'), formatStoreDate(app.updatedAt, !isEn)],
    [t('Danh mục', 'Category'), t(app.categoryLabelVi, app.categoryLabelEn)],
  ]
  // Up to three programs, those of the same category first, taken from the whole list and not from
  // the pool. One that is opened from here may therefore be outside the pool, and Leaf then draws
  // nothing.
  const related = getRelatedStoreApps(app.id)
  // The key on the body makes React build it anew for another id, which also clears the "copied"
  // mark of PageAddress. The frame and Leaf lie outside it and stay mounted. Highlights are
  // numbered from their index, so index 0 gives '01', and their text is the key, so no line may
  // occur twice in one program.
  return (
    <DialogFrame aria-label={app.name} width={780} closesOutside onClose={close}>
      <header className="dialog-head">
        <Button kind="ghost" onClick={close}>
          <Icon icon={ArrowLeft} /> {t('Quay lại Store', 'Back to Store')}
        </Button>
        <span className="line push">
          <Leaf app={app} catalogue={catalogue} />
          <IconButton
            label={t('Đóng', 'Close')}
            title={t('Đóng cửa sổ chi tiết (Esc)', 'Close detail (Esc)')}
            onClick={close}
          >
            <Icon icon={X} />
          </IconButton>
        </span>
      </header>
      {/* Another program begins at its top. */}
      <div key={app.id} className="dialog-body">
        <div className="store-head">
          <div className="stack">
            <div className="line">
              <AppPicture path={app.logoPath} alt={app.name} className="store-logo-lg" />
              <span className="grow">
                <span className="line">
                  <h3 className="store-title">{app.name}</h3>
                  {app.isCurrentApp && <Badge tone="ok">{t('Ứng dụng đang mở', 'Current App')}</Badge>}
                </span>
                <span>{catalogue.subtitleOf(app)}</span>
              </span>
            </div>
            <Downloads app={app} catalogue={catalogue} />
          </div>
          <Cover app={app} alt={`${app.name} Box`} />
        </div>
        <dl className="store-facts">
          {facts.map(([label, value]) => (
            <div key={label}>
              <dt className="hint">{label}</dt>
              <dd>{value}</dd>
            </div>
          ))}
        </dl>
        <section>
          <h4 className="store-shelf">{t('Giới thiệu nhanh', 'Quick Overview')}</h4>
          <p>{t(app.quickOverview, app.quickOverviewEn)}</p>
        </section>
        <section>
          <h4 className="store-shelf">{t('Tính năng nổi bật', 'Key Highlights')}</h4>
          <ol className="store-highlights">
            {t(app.highlights, app.highlightsEn).map((line, index) => (
              <li key={line} className="line">
                <b className="num">{String(index + 1).padStart(2, '0')}</b> {line}
              </li>
            ))}
          </ol>
        </section>
        <PageAddress address={app.pageUrl} />
        {related.length > 0 && (
          <section className="stack">
            <h4 className="store-shelf">{t('Có thể bạn cũng cần', 'You Might Also Like')}</h4>
            <div className="thirds">
              {related.map((other) => (
                <button
                  key={other.id}
                  type="button"
                  className="card line"
                  title={catalogue.subtitleOf(other)}
                  onClick={() => catalogue.select(other)}
                >
                  <AppPicture path={other.logoPath} alt="" className="store-logo" />
                  <span className="grow">
                    <b className="cut store-name">{other.name}</b>
                    <span className="cut store-line hint">{catalogue.subtitleOf(other)}</span>
                  </span>
                </button>
              ))}
            </div>
          </section>
        )}
      </div>
    </DialogFrame>
  )
}
