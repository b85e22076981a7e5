import type { HarvestedPreview, SourceBundle } from '../../../shared/index.ts'
import { patched } from '../records.ts'
import { pictures } from '../scenes/assets.ts'

/** A harvest with its letters composed; some sites and systems send letters and their marks apart. */
export function composeLetters(bundle: SourceBundle): SourceBundle {
  return patched(bundle, {
    title: bundle.title?.normalize('NFC'),
    siteName: bundle.siteName?.normalize('NFC'),
    cleanBodyText: bundle.cleanBodyText?.normalize('NFC'),
  })
}

/** What the source panel shows of a harvest. */
export function summarizeBundle(
  bundle: SourceBundle,
  fallback: { title?: string; siteName?: string } = {},
): HarvestedPreview {
  return {
    url: bundle.sourceUrl,
    title: bundle.title || fallback.title || '',
    siteName: bundle.siteName || fallback.siteName || '',
    publishedDateText: bundle.publishedDateText || '',
    charCount: bundle.cleanBodyText?.length ?? 0,
    imageCount: pictures(bundle.assets).length,
    videoCount: 0,
    relatedCount: bundle.relatedArticlesCount || 0,
  }
}
