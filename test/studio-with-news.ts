/** The whole program with the fake news sites for an internet: those of a test, or its own when started by hand. */
import { startStudio } from '../src/shell/start.ts'
import { SITES_WITH_LISTS } from './fakes/news-lists.ts'
import { NEWS_PAGES } from './fakes/news-pages.ts'
import { networkTo, startNewsSite } from './fakes/news-site.ts'
import { answerSearches } from './fakes/picture-search.ts'

const port = Number(process.env.TEST_NEWS_PORT)
if (!port)
  for (const address of [...SITES_WITH_LISTS, ...Object.values(NEWS_PAGES).map((page) => page.address)])
    console.log(address)
await startStudio({ network: port ? networkTo(port) : (await startNewsSite(answerSearches)).network })
