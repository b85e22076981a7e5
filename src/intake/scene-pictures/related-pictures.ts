import type { MediaAsset } from '../../shared/index.ts'
import { clamp } from '../../shared/index.ts'
import { harvestRelatedNewsAndImages, NOTHING_RELATED } from '../related-news/related-news.ts'
import type { PictureRun } from './picture-run.ts'
import { hasActiveVisionJudgeKey, verifyCandidateImagesWithGeminiVision } from './vision-judge.ts'

const SHORTEST_TITLE = 4
const WORST_KEPT_SCORE = 6
const UNJUDGED_SCORE = 7
/** Only a picture this good may go to a scene about one exact subject. */
const STRICT_SCORE = 8

interface Candidate {
  asset: MediaAsset
  sceneIndex: number
  score: number
}

/** Fills scenes with pictures of other articles on the story; answers what those articles say. */
export async function fillFromRelatedNews(
  run: PictureRun,
): Promise<{ supplementaryText: string; relatedArticlesCount: number }> {
  const { request, scenes, targets } = run
  const missing = scenes.filter((scene) => !scene.mediaPath).length
  const title = request.articleTitle.trim()
  const isWanted = missing > 0 && !request.forceReplaceAll && scenes.length > 1
  if (!isWanted || title.length < SHORTEST_TITLE) return NOTHING_RELATED
  const related = await harvestRelatedNewsAndImages({
    query: title,
    excludeUrl: request.sourceUrl,
    outDir: run.folder,
    existingFingerprints: [...run.knownFingerprints],
    maxArticles: 8,
    maxNewImages: clamp(missing, 3, 10),
    maxPerArticle: 3,
    entityProfile: run.profile,
    services: run.services,
  }).catch((error) => {
    run.noteFailure('related news', error)
    return NOTHING_RELATED
  })

  for (const { asset, sceneIndex, score } of await judge(run, related.newAssets)) {
    if (await run.isAssetUsedOrDuplicate(asset)) {
      await run.discard([asset])
      continue
    }
    run.add(asset)
    const isFree = (index: number) => scenes[index] !== undefined && !scenes[index].mediaPath
    const isStrict = (index: number) => targets[index]!.overrideGenericRelated
    const wished = isFree(sceneIndex) && (!isStrict(sceneIndex) || score >= STRICT_SCORE)
    const chosen = wished ? sceneIndex : scenes.findIndex((_, index) => isFree(index) && !isStrict(index))
    if (chosen >= 0) await run.show(scenes[chosen]!, asset)
  }
  return related
}

/** The pictures that may be shown, best first. */
async function judge(run: PictureRun, pictures: readonly MediaAsset[]): Promise<Candidate[]> {
  const { request, scenes, profile } = run
  const unjudged = pictures.map((asset) => ({ asset, sceneIndex: -1, score: UNJUDGED_SCORE }))
  if (pictures.length === 0 || !hasActiveVisionJudgeKey(request.forceVisionJudging)) return unjudged
  const { judged, decisions } = await verifyCandidateImagesWithGeminiVision({
    articleTitle: request.articleTitle,
    entityAnchor: profile.primaryAnchor,
    referenceImagePaths: run.referencePaths,
    candidates: pictures.map(({ path }, candidateIndex) => ({
      candidateIndex,
      filePath: path,
      initialSceneIndex: -1,
    })),
    scenes: scenes.map(({ displayHeadline, ttsSpokenText }, index) => ({
      index,
      headline: displayHeadline ?? '',
      spoken: ttsSpokenText ?? '',
    })),
    forceEnableInTest: request.forceVisionJudging,
    session: run.vision,
  })
  if (!judged) return unjudged
  const refused: MediaAsset[] = []
  const kept = pictures.flatMap((asset, place): Candidate[] => {
    const decision = decisions.find(({ candidateIndex }) => candidateIndex === place)
    if (!decision?.keep || decision.relevanceScore < WORST_KEPT_SCORE) {
      refused.push(asset)
      return []
    }
    return [{ asset, sceneIndex: decision.bestSceneIndex, score: decision.relevanceScore }]
  })
  await run.discard(refused)
  return kept.sort((one, other) => other.score - one.score)
}
