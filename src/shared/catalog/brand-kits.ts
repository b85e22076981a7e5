import { formatTodayVietnameseBadge, isDayBadge } from '../look/date-badge.ts'
import { deepFreeze } from '../plain-data.ts'
import type { BrandKit } from '../records/index.ts'

export const DEFAULT_BRAND_KITS: readonly BrandKit[] = deepFreeze([
  {
    id: 'lumetra-breaking',
    name: 'Lumetra Thời Sự 24h',
    channelBadge: 'LUMETRA 24H',
    sourceLabel: 'NGUỒN: BÁO CHÍNH THỐNG',
    /** Worked out at every reading: a program may stay open for days. */
    get dateBadgeText() {
      return formatTodayVietnameseBadge()
    },
    primaryColorHex: '#700000',
    highlightColorHex: '#FFE135',
  },
  {
    id: 'lumetra-shop',
    name: 'Lumetra Săn Deal Viral',
    channelBadge: '@LUMETRADEAL',
    sourceLabel: 'LINK MUA Ở GIỎ HÀNG GÓC TRÁI',
    dateBadgeText: 'DEAL HÔM NAY',
    primaryColorHex: '#0B67D4',
    highlightColorHex: '#FFE135',
  },
])

/** What the shop's texts say in English; films in further languages go without. */
export const SHOP_TEXTS_IN_ENGLISH: ReadonlyMap<string, string> = new Map([
  ['LINK MUA Ở GIỎ HÀNG GÓC TRÁI', 'BUY FROM THE CART AT THE LEFT'],
  ['DEAL HÔM NAY', 'DEAL OF THE DAY'],
])

/**
 * The copy of a listed kit that a project takes. A day's badge is renewed, because the list may have
 * been saved long ago; a badge that a project already holds never passes here again.
 */
export function copyBrandKitForProject(kit: BrandKit, today = new Date()): BrandKit {
  return {
    ...kit,
    dateBadgeText: isDayBadge(kit.dateBadgeText) ? formatTodayVietnameseBadge(today) : kit.dateBadgeText,
  }
}
