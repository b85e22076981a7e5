import type { BrandKit } from '../records/index.ts'
import { patched } from '../values.ts'

/** The brand kit with the source and the date of an article, as far as they are known. */
export function creditSource(
  kit: BrandKit,
  source: { siteName?: string; publishedDateText?: string },
): BrandKit {
  return patched(kit, {
    sourceLabel: source.siteName || kit.sourceLabel,
    dateBadgeText: source.publishedDateText || kit.dateBadgeText,
  })
}
