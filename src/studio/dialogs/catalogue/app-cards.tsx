/*
 * Draws a program in two forms, a numbered line of a list and a card with its cover, and supplies
 * the picture and cover that the details dialog uses too. The components keep no state of their
 * own: texts come from the row, while opening, downloading and the "opened" mark go through the
 * shared catalogue object. In both forms a details button and a download button lie side by side
 * as siblings, so a click on one does not pass through the other.
 */
import { Check, ChevronRight, Download } from 'lucide-react'
import type { ReactNode } from 'react'
import { useUiLang } from '../../store/index.ts'
import { Badge, Button, classes, Icon } from '../../ui/index.ts'
import type { EcosystemAppRow } from './app-row.ts'
import { type Catalogue, firstSize } from './catalogue.ts'

type AppProps = { app: EcosystemAppRow; catalogue: Catalogue }

/** A program's picture; the paths of the catalogue begin at the page. */
export function AppPicture({ path, alt, className }: { path: string; alt: string; className?: string }) {
  // The first character is cut off without a look at it, so '/store/a.webp' becomes 'store/a.webp'
  // and is resolved against the page instead of the root of its host. A path that has no leading
  // slash would lose its first letter.
  return <img src={path.slice(1)} alt={alt} className={className} loading="lazy" draggable={false} />
}

/** The button that lies under a whole row or card, so that others can lie on it. */
function OpenDetails({ app, catalogue }: AppProps) {
  // The button has no content, so aria-label is what gives it a name. It stands beside the
  // download button and doesn't wrap the row, because HTML allows no button inside another.
  const { t } = useUiLang()
  return (
    <button
      type="button"
      className="store-open"
      aria-label={app.name}
      title={`${catalogue.subtitleOf(app)}\n${t(app.tagline, app.taglineEn)}`}
      onClick={() => catalogue.select(app)}
    />
  )
}

/**
 * Asks the catalogue to open the download and shows the tick while the catalogue names this very
 * button as the opened one.
 */
function DownloadPill({ app, catalogue, place }: AppProps & { place: 'row' | 'card' }) {
  const { t } = useUiLang()
  // The place is part of the key because one program can stand in a list and on a card at once.
  // For the id 'dubbing' the keys are 'row:dubbing' and 'card:dubbing', so only the pressed button
  // changes. The details dialog uses other prefixes for the same reason.
  const button = `${place}:${app.id}`
  const isOpened = catalogue.openedDownload === button
  // The title adds the program's name to a label that reads the same in each row. On a card it is
  // undefined, and React then leaves the attribute out.
  const title = place === 'row' ? `${t('Tải về', 'Download')} ${app.name}` : undefined
  return (
    <Button
      size="sm"
      className={classes('store-get', isOpened && 'is-ok')}
      title={title}
      onClick={() => catalogue.download(app.downloadUrl, button)}
    >
      <Icon icon={isOpened ? Check : Download} /> {isOpened ? t('Đang tải', 'Opening') : t('TẢI', 'GET')}
    </Button>
  )
}

/** A program as a line of a list. */
export function AppRow({ app, catalogue, number }: AppProps & { number: number }) {
  // The number comes from the caller and not from app.order, so a filtered list can still count
  // from its own start.
  return (
    <div className="row store-row">
      <OpenDetails app={app} catalogue={catalogue} />
      <span className="hint num store-number">{number}</span>
      <AppPicture path={app.logoPath} alt={app.name} className="store-logo" />
      <span className="grow">
        <b className="cut store-name">{app.name}</b>
        <span className="cut store-line">{catalogue.subtitleOf(app)}</span>
        <span className="hint num">
          {catalogue.versionOf(app)} · {app.shortPlatform} · {firstSize(app)}
        </span>
      </span>
      <DownloadPill app={app} catalogue={catalogue} place="row" />
    </div>
  )
}

/** A cover, whole, before a blurred copy of itself. */
export function Cover({ app, alt, children }: { app: EcosystemAppRow; alt: string; children?: ReactNode }) {
  // Both pictures have the same path. The backdrop's alt is empty so that a screen reader meets
  // the cover once; children, such as the badges of a card, come after both.
  return (
    <span className="store-stage">
      <AppPicture path={app.coverPath} alt="" className="store-ambient" />
      <AppPicture path={app.coverPath} alt={alt} className="store-cover" />
      {children}
    </span>
  )
}

/** A program with its cover; the compact form leaves the pitch out. */
export function AppCard({ app, catalogue, compact }: AppProps & { compact?: boolean }) {
  const { t } = useUiLang()
  // The line with the chevron has no handler: opening belongs to OpenDetails alone. The logo's alt
  // is empty because the name stands right beside it. Without `compact` the pitch is shown.
  return (
    <div className={classes('card store-card', compact && 'is-compact')}>
      <OpenDetails app={app} catalogue={catalogue} />
      <Cover app={app} alt={`${app.name} Cover`}>
        {app.downloadUrlMac && <Badge className="store-mac">Win · Mac</Badge>}
        <Badge className="store-version">{catalogue.versionOf(app)}</Badge>
      </Cover>
      <span className="line">
        <AppPicture path={app.logoPath} alt="" className="store-logo" />
        <span className="grow">
          <span className="line">
            <b className="cut store-name">{app.name}</b>
            {app.isCurrentApp && <Badge tone="ok">{t('Đang dùng', 'Active')}</Badge>}
          </span>
          <span className="cut store-line">{catalogue.subtitleOf(app)}</span>
        </span>
      </span>
      {!compact && <span className="store-pitch">{t(app.tagline, app.taglineEn)}</span>}
      <span className="line">
        <span className="line hint grow">
          {t('Giới thiệu', 'Overview')} <Icon icon={ChevronRight} />
        </span>
        <DownloadPill app={app} catalogue={catalogue} place="card" />
      </span>
    </div>
  )
}
