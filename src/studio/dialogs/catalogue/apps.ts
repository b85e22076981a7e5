/*
 * Turns the compact records of APP_DATA into the full rows that the catalogue screens and queries
 * read. The mapping runs once, when the module loads, and splits each Vietnamese and English pair
 * into separate fields. Links and picture paths are built from the id, so changing an id also
 * means renaming its pictures and moving its page and downloads. The position in APP_DATA matters
 * too: it gives the order, and the first record becomes the current app.
 */
import { MAKER_DOMAIN } from '../../../shared/index.ts'
import type { EcosystemAppRow, StoreCategoryId } from './app-row.ts'
import { APP_DATA, type AppData } from './apps-data.ts'

const CATEGORY_LABELS: Readonly<Record<StoreCategoryId, readonly [vi: string, en: string]>> = {
  media: ['Nội dung & Media', 'Content & Media'],
  social: ['Mạng xã hội', 'Social Media'],
  marketing: ['Marketing & SEO', 'Marketing & SEO'],
}

function platformOf({ size, runsOnServers }: AppData): [platform: string, short: string] {
  // A Mac size decides first, so runsOnServers has no effect on a program that has one.
  if (size[1]) return ['Windows 10/11 & macOS', 'Win & macOS']
  return runsOnServers
    ? ['Windows 10/11 & Server VPS', 'Windows / VPS']
    : ['Windows 10/11 (64-bit)', 'Windows 64-bit']
}

function rowOf(app: AppData, index: number): EcosystemAppRow {
  const { id, name, category, featured, version, updatedAt, size } = app
  const [platform, shortPlatform] = platformOf(app)
  const download = `https://${MAKER_DOMAIN}/downloads/${id}/${id}`
  // Spreading a falsy value adds no keys, so optional fields are absent rather than undefined.
  // With sizes 80 and 95, fileSize is '~80 MB Win / ~95 MB Mac', and firstSize in catalogue.ts
  // relies on that slash.
  return {
    id,
    order: index + 1,
    name,
    subtitle: app.subtitle[0],
    subtitleEn: app.subtitle[1],
    categoryId: category,
    categoryLabelVi: CATEGORY_LABELS[category][0],
    categoryLabelEn: CATEGORY_LABELS[category][1],
    logoPath: `./store-logos/${id}.png`,
    coverPath: `./store-covers/${id}.jpg`,
    ...(featured && {
      featuredOrder: featured[0],
      featuredKickerVi: featured[1],
      featuredKickerEn: featured[2],
    }),
    version,
    updatedAt,
    fileSize: size[1] ? `~${size[0]} MB Win / ~${size[1]} MB Mac` : `~${size[0]} MB`,
    platform,
    shortPlatform,
    tagline: app.tagline[0],
    taglineEn: app.tagline[1],
    quickOverview: app.overview[0],
    quickOverviewEn: app.overview[1],
    highlights: app.highlights.map(([vi]) => vi),
    highlightsEn: app.highlights.map(([, en]) => en),
    pageUrl: `https://${MAKER_DOMAIN}/cong-cu/${id}`,
    downloadUrl: `${download}.zip`,
    ...(size[1] && { downloadUrlMac: `${download}_mac.zip` }),
    ...(index === 0 && { isCurrentApp: true }),
  }
}

/** The catalogue that is always there, with or without a network. */
export const ECOSYSTEM_APPS: readonly EcosystemAppRow[] = APP_DATA.map(rowOf)
