import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { setInstallation } from '../../host/index.ts'
import { formatTodayVietnameseBadge } from '../../shared/index.ts'
import { formatVietnameseDateBadge } from '../article/date-badge.ts'
import { getHarvestDirForJob } from '../files/harvest-folders.ts'
import { cutEndlessPage } from './html-tags.ts'
import { decodePage } from './page-request.ts'
import { decodeHtmlEntities, extractMetaTag, polishText, stripTags } from './page-text.ts'

test('decodes the usual entities, and addresses get no more than that', () => {
  const cases = {
    'A &amp; B &#8211; &#x1EA1;': 'A & B – ạ',
    '&QUOT;Hai&quot;&nbsp;&#39;ba&apos; &LT;b&gt;': '"Hai" \'ba\' <b>',
    '&amp;lt; &amp;#39; &amp;nbsp;': "< ' &nbsp;",
    'H&agrave; N&ocirc;i&hellip;': 'H&agrave; N&ocirc;i&hellip;',
    'a&#0;b&#xD800;c&#99999999999;d': 'abcd',
  }
  for (const [text, decoded] of Object.entries(cases)) expect(decodeHtmlEntities(text)).toBe(decoded)
})

test('polished text can be shown and spoken', () => {
  const cases = {
    'H&agrave; N&ocirc;i&hellip;': 'Hà Nôi…',
    'R&D; &khong;': 'R&D; &khong;',
    ['Đường'.normalize('NFD')]: 'Đường',
    'xe\u00ad máy\u200b\u0007 \ufeffđiện\u00a0mới': 'xe máy điện mới',
    '2010\u00962015 \u0093hay\u0094': '2010–2015 “hay”',
    'một \t hai\nba': 'một hai\nba',
  }
  for (const [text, polished] of Object.entries(cases)) expect(polishText(text)).toBe(polished)
})

test('plain text has no trace of scripts, comments and tags', () => {
  const cases = {
    'a<script>"</div>"; if (a<b) {}</script>b<!-- <p>c</p> -->d': 'a b d',
    'một<br>hai': 'một hai',
    '<a title="5 > 3">nối</a> 5 < 6': 'nối 5 < 6',
    '&lt;b&gt; -->': '<b>',
    'a<!-- bỏ ngỏ': 'a bỏ ngỏ',
  }
  for (const [html, text] of Object.entries(cases)) expect(stripTags(html), html).toBe(text)
})

test('a page is read up to where it has more than any honest one', () => {
  const script = `<script>${'a<b;'.repeat(500_000)}</script>`
  const data = script.replace('<script', '<script type="application/ld+json"')
  const story = '<p>Giá vàng tăng.</p>'
  const cases: [html: string, longest: number][] = [
    ['<div>'.repeat(200_000), 100_000],
    ['Ô tô. '.repeat(1_000_000), 500_000],
    [`${story}${'Ô tô. '.repeat(1_000_000)}`, 500_000],
    [`${story}${data}${story}`, 500_000],
  ]
  for (const [html, longest] of cases) {
    const cut = cutEndlessPage(html)
    expect(html.startsWith(cut)).toBe(true)
    expect(cut.length).toBeLessThan(longest)
  }
  const honest = story.repeat(5000) + script + story
  expect(cutEndlessPage(honest)).toBe(honest)
})

test('finds meta values in any order, quotes and case', () => {
  const cases: [html: string, value: string][] = [
    [`<meta property="og:title" content="Bão 'số 3' vào bờ">`, "Bão 'số 3' vào bờ"],
    [`<META content='Giá > 5 tỷ &amp; tăng' data-x property='og:title' />`, 'Giá > 5 tỷ & tăng'],
    [`<meta property=og:title content=Mưa>`, 'Mưa'],
    [`<meta content="sau" property="og:title"><meta property="og:title" content=" trước ">`, 'trước'],
    [`<meta property="og:title:x" content="khác"><meta property="og:title">`, ''],
  ]
  for (const [html, value] of cases) expect(extractMetaTag(html, 'property', 'og:title'), html).toBe(value)
})

test('writes the date badge from any date of a page', () => {
  const today = formatTodayVietnameseBadge()
  const cases = {
    '2026-03-05T07:30:00+07:00': 'NGÀY 05/03/2026',
    'Thứ Năm, 5/3/2026, 07:30': 'NGÀY 05/03/2026',
    '12/25/2026': 'NGÀY 12/25/2026',
    '5-3-2026': 'NGÀY 05/03/2026',
    '5/3/1999': today,
    '': today,
  }
  for (const [text, badge] of Object.entries(cases)) expect(formatVietnameseDateBadge(text)).toBe(badge)
})

test('reads a page in the encoding of its server, else in its own', () => {
  const latin = Buffer.from('<meta charset="windows-1252">\xe0', 'latin1')
  expect(decodePage(latin, 'text/html')).toMatch(/à$/)
  expect(decodePage(Buffer.from('<meta charset="windows-1252">à'), 'text/html; charset=UTF-8')).toMatch(/>à$/)
  const feed = Buffer.from('<?xml version="1.0" encoding="ISO-8859-1"?><title>\xe0', 'latin1')
  expect(decodePage(feed, 'application/rss+xml')).toMatch(/>à$/)
  expect(decodePage(Buffer.from('<meta charset="utf-16">à'), 'text/html; charset=la-gi')).toMatch(/>à$/)
})

test('a job has one folder, inside the program data once that is known', async () => {
  const appDataDir = mkdtempSync(join(tmpdir(), 'lumetra-folders-'))
  vi.stubEnv('TMPDIR', appDataDir)
  try {
    const early = await getHarvestDirForJob('https://a.example/')
    expect(early).toMatch(new RegExp(`^${join(tmpdir(), 'lumetra-harvest')}/[0-9a-f]{12}$`))
    setInstallation({
      packaged: false,
      appPath: '',
      resourcesPath: '',
      appDataDir,
      userDataDir: appDataDir,
    })
    const folder = await getHarvestDirForJob('https://a.example/')
    expect(folder.startsWith(join(appDataDir, 'harvested'))).toBe(true)
    expect(await getHarvestDirForJob('https://a.example/')).toBe(folder)
    expect(await getHarvestDirForJob('https://a.example/2')).not.toBe(folder)
  } finally {
    setInstallation(undefined)
    vi.unstubAllEnvs()
    rmSync(appDataDir, { recursive: true })
  }
})
