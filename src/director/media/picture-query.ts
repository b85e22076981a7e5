import { MOST_QUERY_WORDS, shortenQuery, subjectOfTitle } from '../../intake/index.ts'
import { collapseBlanks, firstChars } from '../../shared/index.ts'

const LONGEST_QUERY = 84

/** Words that say nothing about a picture, and are no halves of others, as "không", "ra" and "qua" may be. */
const OFFLINE_QUERY_STOPWORDS: ReadonlySet<string> = new Set([
  ...['của', 'và', 'những', 'một', 'khi', 'đang', 'đã', 'sẽ', 'tại', 'về', 'để', 'từ', 'sau', 'trước'],
  ...['cũng', 'rằng', 'bị', 'bởi', 'nếu', 'còn', 'đó', 'việc', 'các', 'là', 'được', 'trong', 'với', 'cho'],
  ...['này', 'có', 'vẫn', 'như', 'nhưng', 'vì', 'do', 'thì', 'mà', 'nên', 'đến'],
  ...['vào', 'trên', 'dưới', 'theo', 'rất', 'hơn', 'cả', 'khiến', 'hoặc', 'nhằm', 'mỗi', 'hãy'],
])

/** What to search for a scene's picture: the title, or its first main words with those of the scene's text. */
export function buildPictureQuery(title: string, chunk?: string): string {
  const query = chunk === undefined ? title : aboutLine(title, chunk)
  return firstChars(collapseBlanks(query), LONGEST_QUERY) || title
}

function aboutLine(title: string, chunk: string): string {
  const subject = subjectOfTitle(keywordsOf(title))
  return `${subject} ${shortenQuery(keywordsOf(chunk), MOST_QUERY_WORDS - subject.split(' ').length)}`
}

function keywordsOf(text: string): string {
  return (
    text
      // "1,2" and "40.000" stay in one piece.
      .replace(/(?!(?<=\d)[.,](?=\d))[^\p{L}\p{N}\s]/gu, ' ')
      .split(/\s+/)
      .filter((word) => /\d|../u.test(word) && !OFFLINE_QUERY_STOPWORDS.has(word.toLocaleLowerCase('vi-VN')))
      .join(' ')
  )
}
