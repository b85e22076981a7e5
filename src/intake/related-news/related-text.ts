/* What other papers say of a story, as text: labelled for a model that knows what to make of it. */

const HEADING = 'TIN LIÊN QUAN:'
const LEAD_OF_ANOTHER = 'Báo khác viết: '
const LONGEST_TEXT = 1800

/** A line with the first paragraph of another paper's article. */
export const leadLine = (paragraph: string): string => LEAD_OF_ANOTHER + paragraph

/** The lines under their heading, as many as there is room for; none is cut. */
export function relatedText(lines: readonly string[]): string {
  const text = [HEADING]
  let length = HEADING.length
  for (const line of lines) {
    length += line.length + 1
    if (length <= LONGEST_TEXT) text.push(line)
  }
  return text.length > 1 ? text.join('\n') : ''
}

/** A text in what is its own and the leads of other papers that were put behind it. */
export function splitRelatedText(text: string): { own: string; leads: string[] } {
  const [own = '', related = ''] = text.split(HEADING, 2)
  const leads = related.split('\n').filter((line) => line.startsWith(LEAD_OF_ANOTHER))
  return { own, leads: leads.map((line) => line.slice(LEAD_OF_ANOTHER.length)) }
}
