import { cleanPastedArticle, splitRelatedText } from '../../intake/index.ts'
import {
  type DirectorRequest,
  detectSourceNeedsTranslation,
  saysNothingNew,
  shareOfWords,
  splitSentences,
} from '../../shared/index.ts'
import { cleanBodyLines } from '../texts/headline-text.ts'
import { type StoryPiece, storyPieces, typedPieces } from './story.ts'

/** No film gets as far. */
const MOST_CHARS = 12_000
/** Another paper that says this much in the same words says the same. */
const SAME_STORY = 0.6

/** What the user typed, where it is more than a title. */
function typedText({ inputSourceMode, topicOrOffer }: Partial<DirectorRequest>, title: string): string {
  const typed = topicOrOffer?.trim() ?? ''
  return inputSourceMode === 'video' || cleanBodyLines(typed).join(' ').length > title.length ? typed : ''
}

/** The story of a request behind its title: its own text, then what other papers add. Empty when there is none. */
export function sourceStory(request: Partial<DirectorRequest>, title: string): StoryPiece[] {
  // What she typed she wants to hear, whoever says it.
  if (!request.articleBodyText?.trim()) return typedPieces(cleanBodyLines(typedText(request, title)))
  const { own, leads } = splitRelatedText(request.articleBodyText)
  const pieces = storyPieces(cleanBodyLines(cleanPastedArticle(own.slice(0, MOST_CHARS))))
  // A platform's video without a description repeats its title there.
  if (request.articleTitle?.trim() && pieces[0] && saysNothingNew(pieces[0].join(' '), title)) pieces.shift()
  let told = [title, ...pieces.flat()].join(' ')
  for (const lead of leads) {
    const isForeign = detectSourceNeedsTranslation(lead, request.targetLanguage).needsTranslation
    if (isForeign || shareOfWords(lead, told) >= SAME_STORY) continue
    const piece = storyPieces([lead]).flat()
    if (piece.length === 0 || piece.length < splitSentences(lead).length) continue
    pieces.push(piece)
    told += ` ${lead}`
  }
  return pieces
}
