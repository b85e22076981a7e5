import { foldLower, isMakerHost } from '../../../shared/index.ts'
import type { EcosystemAppRow, StoreCategoryEntry, StoreViewId } from './app-row.ts'
import { ECOSYSTEM_APPS } from './apps.ts'

const EN_MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec']

/** A release date in the words of the interface; what is no date stays as it is written. */
export function formatStoreDate(ddmmyyyy: string, isVi: boolean): string {
  const [, day, month, year] = /^(\d{1,2})\/(\d{1,2})\/(\d{4})$/.exec((ddmmyyyy ?? '').trim()) ?? []
  const name = EN_MONTHS[Number(month) - 1]
  return isVi || !name ? ddmmyyyy : `${name} ${Number(day)}, ${year}`
}

/** Whether a program is shown in a view. */
function isIn(app: EcosystemAppRow, view: string): boolean {
  if (view === 'all') return true
  return view === 'macos' ? Boolean(app.downloadUrlMac) : app.categoryId === view
}

const VIEWS: readonly [id: StoreViewId, labelVi: string, labelEn: string][] = [
  ['all', 'Tất cả phần mềm', 'All Apps'],
  ['media', 'Nội dung & Media', 'Content & Media'],
  ['social', 'Mạng xã hội', 'Social Media'],
  ['marketing', 'Marketing & SEO', 'Marketing & SEO'],
  ['macos', 'Hỗ trợ macOS', 'macOS Ready'],
]

/** The views with the number of programs in each. */
export function getStoreCategories(apps: readonly EcosystemAppRow[] = ECOSYSTEM_APPS): StoreCategoryEntry[] {
  return VIEWS.map(([id, labelVi, labelEn]) => ({
    id,
    labelVi,
    labelEn,
    count: apps.filter((app) => isIn(app, id)).length,
  }))
}

/** The featured programs in their order. */
export function getFeaturedStoreApps(apps: readonly EcosystemAppRow[] = ECOSYSTEM_APPS): EcosystemAppRow[] {
  return apps
    .filter((app) => app.featuredOrder !== undefined)
    .sort((one, other) => (one.featuredOrder || 99) - (other.featuredOrder || 99))
}

/** Programs that go with one: first those of its own category. */
export function getRelatedStoreApps(
  appId: string,
  limit = 3,
  apps: readonly EcosystemAppRow[] = ECOSYSTEM_APPS,
): EcosystemAppRow[] {
  const app = apps.find(({ id }) => id === appId)
  if (!app) return apps.slice(0, limit)
  const isAlike = (other: EcosystemAppRow) => other.categoryId === app.categoryId
  const alike = apps.filter((other) => other !== app && isAlike(other))
  return [...alike, ...apps.filter((other) => !isAlike(other))].slice(0, limit)
}

/** A text as it is searched: small letters without marks. */
export const normalizeStoreSearchText = (input: string): string => foldLower(input ?? '').trim()

/** What is searched of a program, by weight. */
const searchTexts = (app: EcosystemAppRow): string[][] => [
  [app.name],
  [app.subtitle, app.subtitleEn],
  [app.tagline, app.taglineEn, app.categoryLabelVi, app.categoryLabelEn],
  [app.quickOverview, app.quickOverviewEn, app.platform, ...app.highlights, ...app.highlightsEn],
]

/** The programs of a view that hold the typed text; those come first that have it in their names. */
export function filterStoreApps(
  apps: readonly EcosystemAppRow[],
  { category, query }: { category: string; query: string },
): EcosystemAppRow[] {
  const shown = apps.filter((app) => isIn(app, category || 'all'))
  const wanted = normalizeStoreSearchText(query)
  if (!wanted) return shown
  return shown
    .map((app) => ({
      app,
      place: searchTexts(app).findIndex((texts) =>
        normalizeStoreSearchText(texts.join(' ')).includes(wanted),
      ),
    }))
    .filter(({ place }) => place >= 0)
    .sort((one, other) => one.place - other.place || one.app.order - other.app.order)
    .map(({ app }) => app)
}

/** Whether an address is a safe one on the maker's site. */
export function isSafeHttpsStoreUrl(rawUrl: string): boolean {
  const url = URL.parse(rawUrl)
  return url?.protocol === 'https:' && isMakerHost(url.hostname)
}

/** Opens an address of the maker's site in the system's browser; whether it was one. */
export function openVerifiedStoreUrl(url: string): boolean {
  if (!isSafeHttpsStoreUrl(url)) return false
  window.open(url, '_blank', 'noopener,noreferrer')
  return true
}
