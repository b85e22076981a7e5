import type { BrandKit, Project } from '../records/index.ts'
import { patched } from '../values.ts'
import { letStudioChoose, type StudioChoiceName } from './studio-choices.ts'

interface CreditedSource {
  siteName?: string
  publishedDateText?: string
}

/** The brand kit with the source and the date of an article, as far as they are known. */
export function creditSource(kit: BrandKit, source: CreditedSource): BrandKit {
  return patched(kit, {
    sourceLabel: source.siteName || kit.sourceLabel,
    dateBadgeText: source.publishedDateText || kit.dateBadgeText,
  })
}

/** What changes in a project that shows another source and date; her next project has her own texts again. */
export function creditProject<P extends Pick<Project, 'brandKit' | 'studioChoices'>>(
  project: P,
  source: CreditedSource,
): Partial<Pick<Project, 'brandKit' | 'studioChoices'>> {
  const names: StudioChoiceName[] = [
    ...(source.siteName ? ['brandKit.sourceLabel' as const] : []),
    ...(source.publishedDateText ? ['brandKit.dateBadgeText' as const] : []),
  ]
  if (names.length === 0) return {}
  return letStudioChoose(project, names, (hers) => ({ brandKit: creditSource(hers.brandKit, source) }))
}
