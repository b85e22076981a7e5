import {
  type MediaAsset,
  type QueueJob,
  type Scene,
  type SourceBundle,
  takeHarvest,
} from '../../../shared/index.ts'
import type { Change, Moment } from '../action-row.ts'
import { changeById, patched } from '../records.ts'
import { buildPreviewScenesFromArticleAssets } from '../scenes/article-preview.ts'
import { mergeAssets, pathKey, pictures } from '../scenes/assets.ts'
import { numberScenes } from '../scenes/scene-list.ts'
import type { StudioState } from '../state.ts'
import { composeLetters, summarizeBundle } from './harvested-article.ts'
import { studioHoldsScript } from './job-snapshot.ts'
import { syncActiveStudioToQueueJob } from './open-job.ts'

/** A job with the harvest that came for it. */
export const withBundle = (job: QueueJob, bundle: SourceBundle): QueueJob =>
  patched(job, {
    title: bundle.title || job.title,
    topicOrOffer: bundle.cleanBodyText || job.topicOrOffer,
    harvestedBundle: bundle,
    errorMessage: undefined,
  })

/** A harvest that comes for the project on screen; a written script stays. */
export function showHarvest(state: StudioState, now: number, bundle: SourceBundle): Partial<StudioState> {
  const title = bundle.title || state.projectTitle
  const scenes = studioHoldsScript(state)
    ? state.scenes
    : buildPreviewScenesFromArticleAssets(title, pictures(bundle.assets), now)
  return {
    harvestedPreview: {
      ...summarizeBundle(bundle, { title: state.projectTitle, siteName: 'BÁO ĐIỆN TỬ' }),
      videoCount: bundle.assets.filter((asset) => asset.kind === 'video').length,
    },
    scenes,
    selectedSceneId: scenes[0]?.id ?? '',
    demoVideoOpen: false,
    ...takeHarvest(state, bundle),
  }
}

/** Keeps a harvest in its job, and shows it when that job is open. */
export function updateQueueJobHarvestedBundle(
  state: StudioState,
  { now }: Moment,
  jobId: string,
  harvest: SourceBundle,
): Change {
  const bundle = composeLetters(harvest)
  return {
    queue: changeById(state.queue, jobId, (job) => withBundle(job, bundle)),
    ...(jobId === state.activeQueueJobId && showHarvest(state, now, bundle)),
  }
}

/** The article text as the user corrected it, from which the script will be written. */
export function setActiveJobArticleText(state: StudioState, text: string): Change {
  return {
    topicPrompt: text,
    queue: changeById(state.queue, state.activeQueueJobId, (job) =>
      patched(job, {
        topicOrOffer: text,
        ...(job.harvestedBundle && {
          harvestedBundle: patched(job.harvestedBundle, { cleanBodyText: text }),
        }),
      }),
    ),
  }
}

/** Scenes that a web search found pictures for, with those pictures; the open job takes them over. */
export function applyEnrichedSceneImages(
  state: StudioState,
  updatedScenes: Scene[],
  newAssets: MediaAsset[],
): Change {
  const known = new Set(state.assets.map((asset) => pathKey(asset.path)))
  const enriched = {
    scenes: numberScenes(updatedScenes),
    assets: mergeAssets(
      state.assets,
      newAssets.filter((asset) => !known.has(pathKey(asset.path))),
    ),
  }
  return { ...enriched, ...syncActiveStudioToQueueJob({ ...state, ...enriched }) }
}
