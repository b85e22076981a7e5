import { collapseBlanks, firstChars } from '../../shared/index.ts'

const LONGEST_QUERY = 84

/** Words that say nothing about a picture. */
const OFFLINE_QUERY_STOPWORDS: ReadonlySet<string> = new Set([
  ...['của', 'và', 'những', 'một', 'khi', 'đang', 'đã', 'sẽ', 'tại', 'về', 'để', 'từ', 'sau', 'trước'],
  ...['cũng', 'rằng', 'bị', 'bởi', 'nếu', 'còn', 'đó', 'việc', 'các', 'là', 'được', 'trong', 'với', 'cho'],
  ...['này', 'có', 'không', 'vẫn', 'như', 'nhưng', 'vì', 'do', 'thì', 'mà', 'nên', 'lại', 'đến', 'ra'],
  ...['vào', 'trên', 'dưới', 'theo', 'rất', 'hơn', 'cả', 'khiến', 'qua'],
])

/** What to search for a scene's picture: the title, or its main words with those of the scene's text. */
export function buildPictureQuery(title: string, chunk?: string): string {
  const words =
    chunk === undefined ? [title] : [...keywordsOf(title).slice(0, 3), ...keywordsOf(chunk).slice(0, 6)]
  return firstChars(collapseBlanks(words.join(' ')), LONGEST_QUERY) || title
}

function keywordsOf(text: string): string[] {
  return text
    .replace(/[^\p{L}\p{N}\s]+/gu, ' ')
    .split(/\s+/)
    .filter((word) => word.length >= 2 && !OFFLINE_QUERY_STOPWORDS.has(word.toLocaleLowerCase('vi-VN')))
}
