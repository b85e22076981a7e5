export type StoreCategoryId = 'media' | 'social' | 'marketing'
/** "all" and "macos" are views over the categories. */
export type StoreViewId = 'all' | StoreCategoryId | 'macos'

/** One program of the maker. Texts come in pairs: Vietnamese without an ending or with `Vi`, English with `En`. */
export interface EcosystemAppRow {
  id: string
  /** Its place in the list, from 1. */
  order: number
  name: string
  subtitle: string
  subtitleEn: string
  categoryId: StoreCategoryId
  categoryLabelVi: string
  categoryLabelEn: string
  logoPath: string
  coverPath: string
  /** The line over its name when it is featured. */
  featuredKickerVi?: string
  featuredKickerEn?: string
  featuredOrder?: number
  version: string
  /** DD/MM/YYYY. */
  updatedAt: string
  /** The Windows size, and the one for macOS behind a "/". */
  fileSize: string
  platform: string
  shortPlatform: string
  tagline: string
  taglineEn: string
  quickOverview: string
  quickOverviewEn: string
  highlights: readonly string[]
  highlightsEn: readonly string[]
  pageUrl: string
  downloadUrl: string
  downloadUrlMac?: string
  /** Only in the row of the program that shows the list. */
  isCurrentApp?: boolean
}

export interface StoreCategoryEntry {
  id: StoreViewId
  labelVi: string
  labelEn: string
  count: number
}
