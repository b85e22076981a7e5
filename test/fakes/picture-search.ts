/** The services that search pictures and the news, in the forms of the real ones. They find something for every query. */
import type { Answer } from './news-site.ts'

/** Their names, beside those that lists of news need. */
export const PICTURE_SERVICES = ['api.openverse.org', 'commons.wikimedia.org'] as const

export interface FoundPicture {
  /** Its address. */
  murl: string
  /** The page that shows it. */
  purl?: string
  /** Title. */
  t?: string
  desc?: string
}

const quoted = (text: string) => text.replace(/&/g, '&amp;').replace(/"/g, '&quot;').replace(/</g, '&lt;')

/** A result page of the image search. */
export const imagePage = (pictures: readonly FoundPicture[]): Answer => ({
  body: `<!DOCTYPE html><html><body><div class="dgControl"><ul>${pictures
    .map(
      (picture) =>
        `<li><a class="iusc" href="/images/search?view=detailV2" m="${quoted(JSON.stringify(picture))}"><img class="mimg" src="https://th.bing.com/th?id=1"></a></li>`,
    )
    .join('\n')}</ul></div></body></html>`,
  headers: { 'content-type': 'text/html; charset=utf-8' },
})

export interface FoundNews {
  title: string
  description?: string
  link: string
  picture?: string
}

/** A feed of the news search, whose links lead through the service. */
export const newsFeed = (items: readonly FoundNews[]): Answer => ({
  body: `<?xml version="1.0" encoding="utf-8"?><rss version="2.0" xmlns:News="https://www.bing.com/news"><channel>${items
    .map(
      ({ title, description = '', link, picture }) =>
        `<item><title>${quoted(title)}</title><link>${quoted(link)}</link><description>${quoted(description)}</description>${picture ? `<News:Image>${quoted(picture)}</News:Image>` : ''}</item>`,
    )
    .join('')}</channel></rss>`,
  headers: { 'content-type': 'text/xml' },
})

const throughService = (address: string) =>
  `http://www.bing.com/news/apiclick.aspx?ref=FexRss&aid=&tid=1&url=${encodeURIComponent(address)}&c=2&mkt=vi-vn`

const slugOf = (text: string) =>
  text
    .normalize('NFD')
    .replace(/[^a-z\d]+/gi, '-')
    .toLowerCase()
    .slice(0, 60)

const OTHER_OUTLET = 'https://bao-khac.example'

/** Answers whatever is searched: a dozen photos, or three articles of another outlet with two photos each. */
export function answerSearches({ hostname, pathname, searchParams }: URL): Answer | undefined {
  const query = (searchParams.get('q') ?? '').replace(/ -\w+/g, '')
  if (hostname === 'www.bing.com' && pathname === '/images/search') {
    const first = Number(searchParams.get('first'))
    return imagePage(
      Array.from({ length: 12 }, (_, place) => ({
        murl: `https://anh-bao.example/photos/${slugOf(query)}-${first + place}.jpg?size=1280x720`,
        purl: `https://anh-bao.example/bai-${first + place}`,
        t: `${query} - ảnh ${first + place}`,
      })),
    )
  }
  if (hostname === 'www.bing.com' && pathname === '/news/search' && !query.includes('site:'))
    return newsFeed(
      [1, 2, 3].map((place) => ({
        title: `${query}: diễn biến ${place}`,
        description: `Bài thứ ${place} của báo khác về cùng sự việc.`,
        link: throughService(`${OTHER_OUTLET}/tin/${slugOf(query)}-${place}`),
      })),
    )
  const article = hostname === 'bao-khac.example' ? /^\/tin\/(.+)$/.exec(pathname)?.[1] : undefined
  if (article)
    return {
      body: `<html><head><title>Tin</title></head><body><article><p>Phóng viên có mặt tại nơi xảy ra sự việc từ sáng sớm và ghi lại những gì nhìn thấy.</p>
<img src="/photos/${article}-a.jpg?size=1024x640"><img src="/photos/${article}-b.jpg?size=1024x640"></article></body></html>`,
      headers: { 'content-type': 'text/html; charset=utf-8' },
    }
  if (hostname === 'api.openverse.org') return { body: '{"results":[]}' }
  if (hostname === 'commons.wikimedia.org') return { body: '{"batchcomplete":""}' }
  return undefined
}
