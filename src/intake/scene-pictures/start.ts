import type { MediaAsset } from '../../shared/index.ts'
import {
  harvestRelatedNewsAndImages,
  type RelatedNewsHarvest,
  type RelatedNewsHarvestOptions,
} from '../related-news/related-news.ts'
import { SearchServices } from '../search-services.ts'
import { type BrollSearchOptions, searchEditorialBrollAssets } from './broll-search.ts'
import { enrichScenesWithDistinctWebImages, type SceneImageEnrichment } from './distinct-pictures.ts'
import type { SceneImageEnrichmentRequest } from './picture-run.ts'
import { PROGRAM_ENDS } from './run-folder.ts'

/** What finds pictures on the web for the scenes of a project. */
export interface ScenePictures {
  /** Gives every scene a picture of its own. When the time is over, it shares out what it has by then. */
  enrichScenesWithDistinctWebImages(
    request: SceneImageEnrichmentRequest,
    timeLimitMs?: number,
  ): Promise<SceneImageEnrichment>
  /** Finds other articles on a story, and their pictures. */
  harvestRelatedNewsAndImages(options: RelatedNewsHarvestOptions): Promise<RelatedNewsHarvest>
  /** Finds pictures for one scene, or for the project. */
  searchEditorialBrollAssets(
    query: string,
    maxImages?: number,
    options?: BrollSearchOptions,
  ): Promise<MediaAsset[]>
  /** Ends all searches; resolves when their files are gone. */
  stop(): Promise<void>
}

/** How long a script waits for its pictures, and an article for others on its story. */
const TIME_LIMIT_MS = 90_000
const RELATED_NEWS_LIMIT_MS = 30_000

/** Makes the program's one finder of pictures. */
export function createScenePictures(): ScenePictures {
  const running = new Map<Promise<unknown>, AbortController>()
  const start = <T>(timeLimitMs: number, work: (signal: AbortSignal) => Promise<T>): Promise<T> => {
    const ending = new AbortController()
    const timer = setTimeout(() => ending.abort(), timeLimitMs)
    const run = work(ending.signal).finally(() => {
      clearTimeout(timer)
      running.delete(run)
    })
    running.set(run, ending)
    return run
  }
  return {
    enrichScenesWithDistinctWebImages: (request, timeLimitMs = TIME_LIMIT_MS) =>
      start(timeLimitMs, (signal) => enrichScenesWithDistinctWebImages(request, signal)),
    harvestRelatedNewsAndImages: (options) =>
      start(RELATED_NEWS_LIMIT_MS, (signal) =>
        harvestRelatedNewsAndImages({ ...options, services: new SearchServices(signal) }),
      ),
    searchEditorialBrollAssets: (query, maxImages, options = {}) =>
      start(TIME_LIMIT_MS, (signal) => searchEditorialBrollAssets(query, maxImages, options, signal)),
    async stop() {
      for (const ending of running.values()) ending.abort(PROGRAM_ENDS)
      await Promise.allSettled(running.keys())
    },
  }
}
