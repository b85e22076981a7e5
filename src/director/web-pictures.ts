import { DiskError, type SceneImageEnrichment } from '../intake/index.ts'
import { type DirectorResult, type MediaAsset, PICTURES_UNREACHABLE } from '../shared/index.ts'
import { resolveSceneMotion } from './media/scene-motion.ts'
import type { PreparedRun } from './preparation.ts'
import type { DirectorServices } from './services.ts'
import { sanitizeHeadlineOrTitle } from './texts/headline-text.ts'

const keyOf = (path: string | undefined) => path?.toLowerCase() ?? ''

/** Gives the scenes pictures of their own from the web, where the request wants them and they are missing. */
export async function maybeEnrichDirectorResult(
  result: DirectorResult,
  run: PreparedRun,
  services: DirectorServices,
): Promise<DirectorResult> {
  const { request, seededRelatedAssets, seededRelatedCount } = run
  const plain: DirectorResult = {
    ...result,
    ...(seededRelatedAssets.length > 0 ? { enrichedAssets: seededRelatedAssets } : {}),
    ...(seededRelatedCount > 0 ? { relatedArticlesCount: seededRelatedCount } : {}),
  }
  if (!run.shouldEnrichWeb || !needsPictures(result, request.assets)) return plain
  const enrichment = await findPictures(result, run, services)
  if (!enrichment) return plain
  if (enrichment instanceof DiskError) return { ...plain, searchFailure: enrichment.message }

  const found = new Map(
    enrichment.allAssets.filter(({ path }) => path).map((asset) => [keyOf(asset.path), asset]),
  )
  const added = new Map(
    [...seededRelatedAssets, ...enrichment.enrichedAssets].map((asset) => [keyOf(asset.path), asset]),
  )
  return {
    ...result,
    scenes: enrichment.scenes.map((scene) => ({
      ...scene,
      motionStyle: resolveSceneMotion(
        found.get(keyOf(scene.mediaPath)),
        found.get(keyOf(scene.secondaryMediaPath)),
        request.templateId,
        scene.phase,
        scene.motionStyle,
      ),
    })),
    ...(added.size > 0 ? { enrichedAssets: [...added.values()] } : {}),
    relatedArticlesCount: seededRelatedCount + enrichment.relatedArticlesCount,
    ...(enrichment.isNetworkLost && { searchFailure: PICTURES_UNREACHABLE.vi }),
  }
}

function needsPictures({ ok, scenes }: DirectorResult, assets: readonly MediaAsset[]): boolean {
  if (!ok || scenes.length === 0) return false
  const shown = new Set(scenes.map((scene) => keyOf(scene.mediaPath)).filter(Boolean))
  return shown.size < scenes.length || assets.filter(({ kind }) => kind === 'image').length > 1
}

async function findPictures(
  { scenes, projectTitle }: DirectorResult,
  { request }: PreparedRun,
  { enrichScenesWithDistinctWebImages }: DirectorServices,
): Promise<SceneImageEnrichment | DiskError | undefined> {
  const articleTitle = sanitizeHeadlineOrTitle(
    request.articleTitle || projectTitle || request.topicOrOffer,
    projectTitle || 'Tin tức thời sự',
  )
  try {
    return await enrichScenesWithDistinctWebImages?.({
      scenes,
      assets: request.assets,
      articleTitle,
      sourceUrl: request.sourceUrl,
      templateId: request.templateId,
      seedKey: request.sourceUrl || articleTitle || 'tin-tuc',
    })
  } catch (error) {
    // The script stands without them; its scenes keep the pictures that they have.
    console.error('[director] pictures for scenes:', error)
    return error instanceof DiskError ? error : undefined
  }
}
