import {
  type MediaAsset,
  type QueueJob,
  type Scene,
  type SourceBundle,
  takeHarvest,
} from '../../../shared/index.ts'
import type { Change, Moment } from '../action-row.ts'
import { markAdded } from '../project-media.ts'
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

/** How an article is called and what it says, as the user sees them. */
export interface ArticleTexts {
  title: string
  text: string
}

export function readArticleTexts(state: StudioState, jobId: string | null): ArticleTexts {
  const job = state.queue.find(({ id }) => id === jobId)
  return jobId === state.activeQueueJobId || !job
    ? { title: state.projectTitle, text: state.topicPrompt }
    : { title: job.title, text: job.topicOrOffer ?? '' }
}

/** A harvest with the title and text that were typed while it was fetched. */
function withTypedTexts(bundle: SourceBundle, before: ArticleTexts, now: ArticleTexts): SourceBundle {
  return patched(bundle, {
    ...(now.title !== before.title && now.title.trim() && { title: now.title }),
    ...(now.text !== before.text && now.text.trim() && { cleanBodyText: now.text }),
  })
}

/** Keeps a harvest in its job, and shows it when that job is open. What was typed since `before` stays. */
export function updateQueueJobHarvestedBundle(
  state: StudioState,
  { now }: Moment,
  jobId: string,
  harvest: SourceBundle,
  before = readArticleTexts(state, jobId),
): Change {
  const bundle = withTypedTexts(composeLetters(harvest), before, readArticleTexts(state, jobId))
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
      markAdded(
        state,
        newAssets.filter((asset) => !known.has(pathKey(asset.path))),
      ),
    ),
  }
  return { ...enriched, ...syncActiveStudioToQueueJob({ ...state, ...enriched }) }
}
