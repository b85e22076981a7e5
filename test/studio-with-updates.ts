/** The whole program with a maker's site on this machine, and with updates as they come where it may install them. */
import { startStudio } from '../src/shell/start.ts'
import { networkTo } from './fakes/news-site.ts'

await startStudio({ network: networkTo(Number(process.env.TEST_UPDATE_PORT)), updatesAs: 'darwin' })
