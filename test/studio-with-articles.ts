/** The whole program with ten articles of three newspapers for an internet; the fourth one has no photos. */
import { startStudio } from '../src/shell/start.ts'
import { startNewsSite } from './fakes/news-site.ts'
import { TEN_ARTICLES } from './fakes/ten-articles.ts'

const site = await startNewsSite()
for (const page of TEN_ARTICLES) site.serve(page)
await startStudio({ network: site.network })
