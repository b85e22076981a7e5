import { type Dispatch, type SetStateAction, useMemo, useState } from 'react'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import {
  filterStoreApps,
  getFeaturedStoreApps,
  getStoreCategories,
  openVerifiedStoreUrl,
} from './app-queries.ts'
import type { EcosystemAppRow, StoreViewId } from './app-row.ts'
import { ECOSYSTEM_APPS } from './apps.ts'
import { useShortly } from './use-shortly.ts'

export type StoreSection = 'discover' | StoreViewId

export const STORE_CATEGORIES = getStoreCategories()
export const FEATURED_APPS = getFeaturedStoreApps()

/** Where the user is in the catalogue; it is the same the next time that she opens it. */
export interface CataloguePlace {
  section: StoreSection
  isList: boolean
  search: string
  /** Which featured program stands in the spotlight. */
  hero: number
}

export const FIRST_PLACE: CataloguePlace = { section: 'discover', isList: false, search: '', hero: 0 }

export type PlaceState = [CataloguePlace, Dispatch<SetStateAction<CataloguePlace>>]

/** What the screens of the built-in catalogue show and do. */
export function useCatalogue([place, setPlace]: PlaceState) {
  const { t } = useUiLang()
  const [selectedId, setSelected] = useState<string | null>(null)
  const [openedDownload, showOpened] = useShortly<string>(2000)
  const { section, search } = place
  const isSearching = search.trim() !== ''
  const filtered = useMemo(() => {
    const category = isSearching || section === 'discover' ? 'all' : section
    return filterStoreApps(ECOSYSTEM_APPS, { category, query: search })
  }, [isSearching, section, search])
  const running = useLumetraStore((studio) => studio.appVersion)
  const subtitleOf = (app: EcosystemAppRow) => t(app.subtitle, app.subtitleEn)
  return {
    ...place,
    change: (change: Partial<CataloguePlace>) => setPlace((now) => ({ ...now, ...change })),
    /** Goes to a section; a search ends there. */
    selectSection: (next: StoreSection) => setPlace((now) => ({ ...now, section: next, search: '' })),
    isSearching,
    filtered,
    /** What the detail view can be leafed through. */
    pool: isSearching || section !== 'discover' ? filtered : ECOSYSTEM_APPS,
    selected: ECOSYSTEM_APPS.find((app) => app.id === selectedId),
    select: (app: EcosystemAppRow | null) => setSelected(app?.id ?? null),
    openedDownload,
    /** Opens a download; the pressed button, named by its place and program, says so for a moment. */
    download(link: string, button: string) {
      if (openVerifiedStoreUrl(link)) showOpened(button)
    },
    subtitleOf,
    /** The list is older than a program that has updated itself. */
    versionOf: (app: EcosystemAppRow) => (app.isCurrentApp && running ? `v${running}` : app.version),
  }
}

export type Catalogue = ReturnType<typeof useCatalogue>

/** The size that is shown: the Windows one where there are two. */
export const firstSize = ({ fileSize }: EcosystemAppRow): string => fileSize.split('/')[0]!.trim()
