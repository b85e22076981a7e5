/*
 * How foreign outlets are read. Each needs a row here and one in `src/shared/catalog/news-sources.ts`, which puts it
 * into the scanner's window.
 */
import type { SiteAdapter } from './site-adapters.ts'
import { addresses } from './topic-addresses.ts'

const HOME_PAGE = { all: ['/'] }

/** The foreign outlets that the scanner offers. Sections without a feed are found on their home pages. */
export const INTERNATIONAL_SITES: readonly SiteAdapter[] = [
  {
    domains: ['cnbc.com'],
    siteName: 'CNBC',
    lang: 'en',
    rssByTopic: addresses(
      'https://www.cnbc.com/id/*/device/rss/rss.html',
      'all thoi-su the-gioi kinh-doanh cong-nghe suc-khoe xe',
      {
        all: '100003114',
        'thoi-su': '100003114',
        'the-gioi': '100727362',
        'kinh-doanh': '10001147',
        'cong-nghe': '19854910',
        'suc-khoe': '10000108',
        xe: '10000101',
      },
    ),
    htmlByTopic: HOME_PAGE,
  },
  {
    domains: ['nbcnews.com'],
    siteName: 'NBC News',
    lang: 'en',
    rssByTopic: addresses(
      'https://feeds.nbcnews.com/nbcnews/public/*',
      'all thoi-su the-gioi kinh-doanh cong-nghe suc-khoe khoa-hoc',
      {
        all: 'news',
        'thoi-su': 'news',
        'the-gioi': 'world',
        'kinh-doanh': 'business',
        'cong-nghe': 'tech',
        'suc-khoe': 'health',
        'khoa-hoc': 'science',
      },
    ),
    htmlByTopic: HOME_PAGE,
  },
  {
    domains: ['abcnews.go.com', 'abcnews.com'],
    siteName: 'ABC News',
    lang: 'en',
    rssByTopic: addresses(
      'https://abcnews.go.com/abcnews/*',
      'all thoi-su the-gioi kinh-doanh cong-nghe suc-khoe giai-tri the-thao',
      {
        all: 'topstories',
        'thoi-su': 'topstories',
        'the-gioi': 'internationalheadlines',
        'kinh-doanh': 'moneyheadlines',
        'cong-nghe': 'technologyheadlines',
        'suc-khoe': 'healthheadlines',
        'giai-tri': 'entertainmentheadlines',
        'the-thao': 'sportsheadlines',
      },
    ),
    htmlByTopic: HOME_PAGE,
    articleUrlRegex: /\/(?:story|wirestory)(?:\/|$)/i,
  },
  {
    domains: ['npr.org'],
    siteName: 'NPR',
    lang: 'en',
    rssByTopic: addresses(
      'https://feeds.npr.org/*/rss.xml',
      'all thoi-su the-gioi kinh-doanh khoa-hoc giai-tri cong-nghe suc-khoe',
      {
        all: '1001',
        'thoi-su': '1001',
        'the-gioi': '1004',
        'kinh-doanh': '1006',
        'khoa-hoc': '1007',
        'giai-tri': '1008',
        'cong-nghe': '1019',
        'suc-khoe': '1128',
      },
    ),
    htmlByTopic: HOME_PAGE,
  },
  {
    domains: ['france24.com'],
    siteName: 'France 24',
    lang: 'en',
    rssByTopic: addresses('https://www.france24.com/*', 'all thoi-su the-gioi', {
      all: 'en/rss',
      'thoi-su': 'en/rss',
      'the-gioi': 'en/rss',
    }),
    htmlByTopic: HOME_PAGE,
  },
  {
    domains: ['dw.com'],
    siteName: 'DW',
    lang: 'en',
    rssByTopic: addresses('https://rss.dw.com/rdf/rss-en-*', 'all thoi-su the-gioi kinh-doanh the-thao', {
      'thoi-su': 'all',
      'the-gioi': 'world',
      'kinh-doanh': 'bus',
      'the-thao': 'sports',
    }),
    htmlByTopic: HOME_PAGE,
    articleUrlRegex: /\/a-\d+$/i,
  },
  {
    domains: ['euronews.com'],
    siteName: 'Euronews',
    lang: 'en',
    rssByTopic: addresses('https://www.euronews.com/rss?level=theme&name=*', 'all thoi-su the-gioi', {
      all: 'news',
      'thoi-su': 'news',
      'the-gioi': 'news',
    }),
    htmlByTopic: HOME_PAGE,
  },
  {
    domains: ['aljazeera.com'],
    siteName: 'Al Jazeera',
    lang: 'en',
    rssByTopic: addresses('https://www.aljazeera.com/xml/rss/*.xml', 'all thoi-su the-gioi', {
      'thoi-su': 'all',
      'the-gioi': 'all',
    }),
    htmlByTopic: HOME_PAGE,
  },
  {
    domains: ['techcrunch.com'],
    siteName: 'TechCrunch',
    lang: 'en',
    rssByTopic: addresses('https://techcrunch.com/*/', 'all cong-nghe', { all: 'feed', 'cong-nghe': 'feed' }),
    htmlByTopic: HOME_PAGE,
  },
  {
    domains: ['channelnewsasia.com'],
    siteName: 'CNA',
    lang: 'en',
    rssByTopic: addresses(
      'https://www.channelnewsasia.com/api/v1/rss-outbound-feed?_format=xml*',
      'all thoi-su the-gioi kinh-doanh the-thao',
      {
        all: '',
        'thoi-su': '',
        'the-gioi': '',
        'kinh-doanh': '&category=6936',
        'the-thao': '&category=10296',
      },
    ),
    htmlByTopic: HOME_PAGE,
  },
]
