import { type Scene, stripTags } from '../../../shared/index.ts'

const LONGEST_QUERY = 76

/** What to search the web for, for one line: its keywords, else what is said, shown or told as a whole. */
export function buildSingleSceneSearchQuery(
  scene: Pick<Scene, 'imageSearchQuery' | 'ttsSpokenText' | 'displayHeadline'>,
  projectTitle: string,
): string {
  const keywords = (scene.imageSearchQuery ?? '').trim()
  if (keywords.length >= 3) return keywords
  const narration = stripTags(scene.ttsSpokenText)
  if (narration.length >= 8) return narration.slice(0, LONGEST_QUERY)
  const headline = stripTags(scene.displayHeadline)
  return (headline.length >= 5 ? headline : projectTitle).slice(0, LONGEST_QUERY)
}
