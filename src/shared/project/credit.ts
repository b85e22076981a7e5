import type { BrandKit, Credit, Project, SourceBundle, StudioChoice, TemplateMode } from '../records/index.ts'
import { patched } from '../values.ts'
import { letStudioChoose, type StudioChoiceName } from './studio-choices.ts'

type Credited = Pick<Project, 'brandKit' | 'studioChoices'>

const CREDIT_FIELDS = ['sourceLabel', 'dateBadgeText'] as const

const noteOf = (field: keyof Credit): StudioChoiceName => `brandKit.${field}`

/** The note that keeps an article's credit while the shop's texts stand in its place. */
const WAITING_CREDIT = 'waitingCredit'

/** The texts by which a project credits its source, with the user's corrections. */
export function creditOf({ brandKit, studioChoices = {} }: Credited): Credit {
  const shown = CREDIT_FIELDS.flatMap((field) => {
    const note = studioChoices[noteOf(field)]
    return note ? [[field, { text: brandKit[field], corrects: note.corrects }]] : []
  })
  return { ...(studioChoices[WAITING_CREDIT]?.chosen as Credit | undefined), ...Object.fromEntries(shown) }
}

/** What changes in a project that shows these texts of its source; her next project has her own again. */
export function showCredit<P extends Credited>(project: P, credit: Credit): Partial<Credited> {
  const fields = CREDIT_FIELDS.filter((field) => credit[field])
  if (fields.length === 0) return {}
  const texts: Partial<BrandKit> = Object.fromEntries(fields.map((field) => [field, credit[field]!.text]))
  const shown = letStudioChoose(project, fields.map(noteOf), (hers) => ({
    brandKit: patched(hers.brandKit, texts),
  }))
  const corrected = fields.map((field): [string, StudioChoice] => {
    const note = shown.studioChoices![noteOf(field)]!
    return [noteOf(field), patched(note, { corrects: credit[field]!.corrects })]
  })
  return { ...shown, studioChoices: { ...shown.studioChoices, ...Object.fromEntries(corrected) } }
}

/** What changes in a project that shows another source and date, as far as they are known. What the user made of
 * the same text stays. */
export function creditProject<P extends Credited>(
  project: P,
  source: Pick<Partial<SourceBundle>, 'siteName' | 'publishedDateText'>,
): Partial<Credited> {
  const present = creditOf(project)
  const texts = { sourceLabel: source.siteName, dateBadgeText: source.publishedDateText }
  const news = CREDIT_FIELDS.filter((field) => texts[field] && texts[field] !== present[field]?.corrects)
  return showCredit(project, Object.fromEntries(news.map((field) => [field, { text: texts[field]! }])))
}

/** What changes with the kit of another template family: a shop shows its own texts, news those of their source. */
export function changeKitFamily(project: Credited, mode: TemplateMode, kit: BrandKit): Partial<Credited> {
  const credit = creditOf(project)
  const notes = [WAITING_CREDIT, ...CREDIT_FIELDS.map(noteOf)]
  const studioChoices = Object.fromEntries(
    Object.entries(project.studioChoices ?? {}).filter(([name]) => !notes.includes(name)),
  )
  const own = { brandKit: kit, studioChoices }
  if (mode === 'news') return { ...own, ...showCredit(own, credit) }
  if (Object.keys(credit).length === 0) return own
  return { ...own, studioChoices: { ...studioChoices, [WAITING_CREDIT]: { before: null, chosen: credit } } }
}
