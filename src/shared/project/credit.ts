import { DEFAULT_BRAND_KITS, SHOP_TEXTS_IN_ENGLISH } from '../catalog/brand-kits.ts'
import { isDayBadge } from '../look/date-badge.ts'
import { labelInLanguage } from '../look/film-labels.ts'
import type {
  BrandKit,
  Credit,
  DirectorResult,
  Project,
  SourceBundle,
  StudioChoice,
  TemplateMode,
} from '../records/index.ts'
import { patched } from '../values.ts'
import { letStudioChoose, type StudioChoiceName, withoutStudioChoices } from './studio-choices.ts'

/*
 * The two texts of a brand kit that may speak of a source. They are the user's own, until a source of the project
 * stands there, which she may correct for this project alone, or a suggestion of whoever wrote the script. A shop always
 * shows its own.
 */

type Credited = Pick<Project, 'mode' | 'brandKit' | 'studioChoices'>
type Speaking = Credited & Pick<Project, 'targetLanguage'>

const CREDIT_FIELDS = ['sourceLabel', 'dateBadgeText'] as const

/** The note of a source's text, and that of a suggestion. */
const noteOf = (field: keyof Credit): StudioChoiceName => `brandKit.${field}`
const suggestionOf = (field: keyof Credit): StudioChoiceName => `brandKit.${field}.suggested`

/** The note that keeps an article's credit while the shop's texts stand in its place. */
export const WAITING_CREDIT = 'waitingCredit'
/** The note that keeps the kit of the template family that the project doesn't show. */
export const WAITING_KIT = 'waitingKit'

const keep = (chosen: unknown): StudioChoice => ({ before: null, chosen })

/** The texts by which a project credits its source, with the user's corrections. */
export function creditOf({ brandKit, studioChoices = {} }: Credited): Credit {
  const shown = CREDIT_FIELDS.flatMap((field) => {
    const note = studioChoices[noteOf(field)]
    return note ? [[field, { text: brandKit[field], corrects: note.corrects }]] : []
  })
  return { ...(studioChoices[WAITING_CREDIT]?.chosen as Credit | undefined), ...Object.fromEntries(shown) }
}

/** What changes where a project shows her own texts again in place of those of a source, or suggested ones. */
export const withoutCredit = (project: Credited): Partial<Credited> =>
  withoutStudioChoices(
    project,
    CREDIT_FIELDS.flatMap((field) => [noteOf(field), suggestionOf(field)]),
  )

/** What changes in a project that shows these texts of its source; her next project has her own again. */
export function showCredit<P extends Credited>(given: P, credit: Credit): Partial<Credited> {
  const fields = CREDIT_FIELDS.filter((field) => credit[field])
  if (fields.length === 0) return {}
  if (given.mode === 'sales')
    return {
      studioChoices: { ...given.studioChoices, [WAITING_CREDIT]: keep({ ...creditOf(given), ...credit }) },
    }
  const project = { ...given, ...withoutStudioChoices(given, fields.map(suggestionOf)) }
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
export function creditProject<P extends Speaking>(
  project: P,
  source: Pick<Partial<SourceBundle>, 'siteName' | 'publishedDateText'>,
): Partial<Credited> {
  const present = creditOf(project)
  const inFilm = (text = '') => labelInLanguage(text, project.targetLanguage)
  const texts = { sourceLabel: inFilm(source.siteName), dateBadgeText: inFilm(source.publishedDateText) }
  const news = CREDIT_FIELDS.filter(
    (field) => texts[field] && texts[field] !== inFilm(present[field]?.corrects),
  )
  return showCredit(project, Object.fromEntries(news.map((field) => [field, { text: texts[field] }])))
}

const PROGRAM_TEXTS = new Set(DEFAULT_BRAND_KITS.flatMap((kit) => [kit.sourceLabel, kit.dateBadgeText]))

/** Whether a text came with the program, so that a better one may take its place. */
const isOfProgram = (text: string): boolean => !text.trim() || PROGRAM_TEXTS.has(text) || isDayBadge(text)

/** What a text that came with the program says in a film. It names no source, since nobody gave one. */
function programText(text: string, language: string): string {
  if (isDayBadge(text)) return labelInLanguage(text, language)
  if (language === 'vi-VN') return SHOP_TEXTS_IN_ENGLISH.has(text) ? text : ''
  return (language === 'en-US' && SHOP_TEXTS_IN_ENGLISH.get(text)) || ''
}

/**
 * What changes where texts of the program stand in place of a source or a date: those that a script suggests replace
 * them, else they follow the film. A shop takes no suggestions, and her own texts stay.
 */
export function suggestCredit<P extends Speaking>(
  project: P,
  { suggestedSourceLabel, suggestedDateBadge }: Partial<DirectorResult> = {},
): Partial<Credited> {
  const { mode, targetLanguage } = project
  const isShop = mode === 'sales'
  const present = isShop ? {} : creditOf(project)
  const suggested = isShop ? {} : { sourceLabel: suggestedSourceLabel, dateBadgeText: suggestedDateBadge }
  const unknown = CREDIT_FIELDS.filter((field) => !present[field])
  return letStudioChoose(project, unknown.map(suggestionOf), ({ brandKit }) => {
    const texts = unknown
      .filter((field) => isOfProgram(brandKit[field]))
      .map((field) => [field, suggested[field] || programText(brandKit[field], targetLanguage)])
      .map(([field, text]) => [field, labelInLanguage(text!, targetLanguage)])
    return { brandKit: patched(brandKit, Object.fromEntries(texts)) }
  })
}

/** What changes in a project that speaks another language: what the studio wrote of its source follows. */
export function translateCredit<P extends Speaking>(project: P): Partial<Credited> {
  const present = creditOf(project)
  const ofStudio = (field: keyof Credit) => (present[field]?.corrects ? undefined : present[field]?.text)
  const credited = creditProject(project, {
    siteName: ofStudio('sourceLabel'),
    publishedDateText: ofStudio('dateBadgeText'),
  })
  return { ...credited, ...suggestCredit({ ...project, ...credited }) }
}

/**
 * What changes with another template family. Its kit is that which the project had in it before, else the given one; a
 * shop shows its own texts, news those of their source.
 */
export function changeKitFamily(project: Speaking, mode: TemplateMode, kit: BrandKit): Partial<Credited> {
  if (mode === project.mode) return {}
  const credit = creditOf(project)
  const { brandKit, studioChoices = {} } = { ...project, ...withoutCredit(project) }
  const { [WAITING_CREDIT]: _shown, [WAITING_KIT]: waiting, ...others } = studioChoices
  const own = {
    mode,
    brandKit: (waiting?.chosen as BrandKit | undefined) ?? kit,
    studioChoices: { ...others, [WAITING_KIT]: keep(brandKit) },
  }
  const credited = { ...own, ...showCredit(own, credit) }
  return { ...credited, ...suggestCredit({ ...project, ...credited }) }
}
