import {
  foldLower,
  inferVoiceCategory,
  VALID_CATEGORIES,
  VOICE_CATEGORY_BADGES_EN,
  type VoiceCategory,
} from '../../../../shared/index.ts'
import type { ListedVoice } from '../voice-lists.ts'

/** The kinds of voices in the order of their buttons. */
export const CATEGORY_META: readonly { id: VoiceCategory | 'all'; label: string }[] = [
  { id: 'all', label: 'Tất cả' },
  { id: 'hot', label: 'Hot nhất' },
  { id: 'review', label: 'Review' },
  { id: 'podcast', label: 'Podcast' },
  { id: 'news', label: 'Thời sự' },
  { id: 'science', label: 'Khoa học' },
  { id: 'story', label: 'Kể chuyện' },
]

/** The same on a voice's row. */
export const CATEGORY_LABELS: Readonly<Record<VoiceCategory, string>> = {
  hot: 'Hot',
  review: 'Review',
  podcast: 'Podcast',
  news: 'Thời sự',
  science: 'Khoa học',
  story: 'Kể chuyện',
}

/** One button above the list. */
export type VoiceFilter = VoiceCategory | 'all' | 'cloned' | 'favorites'

/** A voice with what the list asks about it again and again. */
export interface SortedVoice {
  voice: ListedVoice
  /** None for cloned voices, and where no kinds are shown. */
  category?: VoiceCategory
  /** What a search finds it by. */
  words: string
}

/** The kind that a voice states, else the one that its name and manner suggest. */
export function inferFallbackVoiceCategory(voice: ListedVoice): VoiceCategory {
  const { category = '' } = voice
  return VALID_CATEGORIES.has(category) ? (category as VoiceCategory) : inferVoiceCategory(voice)
}

/** A text as searches compare it: small letters without marks. */
export const stripDiacritics = (text: unknown): string => foldLower(String(text ?? ''))

/** Prepares voices for the list; kinds are guessed only where they are shown. */
export function sortVoices(voices: readonly ListedVoice[], showsCategories: boolean): SortedVoice[] {
  return voices.map((voice) => {
    const isSorted = showsCategories && voice.scope !== 'user'
    const category = isSorted ? inferFallbackVoiceCategory(voice) : undefined
    const searched = category ?? voice.category
    const badges = searched ? [CATEGORY_LABELS[searched], VOICE_CATEGORY_BADGES_EN.get(searched)] : []
    const texts = [voice.name, voice.id, voice.region, voice.style, ...badges]
    return { voice, category, words: stripDiacritics(texts.map((text) => text ?? '').join(' ')) }
  })
}

/** Whether a voice stands behind a button. */
export const passesFilter = (
  { voice, category }: SortedVoice,
  filter: VoiceFilter,
  starred: ReadonlySet<string>,
): boolean => {
  if (filter === 'all') return true
  if (filter === 'cloned') return voice.scope === 'user'
  return filter === 'favorites' ? starred.has(voice.id) : category === filter
}

/** The buttons that are there, each with its number of voices. */
export function filtersOf(
  voices: readonly SortedVoice[],
  starred: ReadonlySet<string>,
  showsCloned: boolean,
): { id: VoiceFilter; count: number }[] {
  const wanted: VoiceFilter[] = [
    ...CATEGORY_META.map(({ id }) => id),
    ...(showsCloned ? ['cloned' as const] : []),
    'favorites',
  ]
  return wanted
    .map((id) => ({ id, count: voices.filter((voice) => passesFilter(voice, id, starred)).length }))
    .filter(({ id, count }) => id === 'all' || count > 0)
}
