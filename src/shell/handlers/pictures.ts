import { sanitizeLocalMediaPath } from '../../host/index.ts'
import type { ScenePictures } from '../../intake/index.ts'
import { type EnrichScenesResult, errorText, PICTURES_UNREACHABLE } from '../../shared/index.ts'
import type { BridgeHandlers } from './contract.ts'

const NO_SCENES = 'Chưa có câu nào để tìm ảnh. Hãy tạo kịch bản trước.'
/** Whoever presses the button waits for its pictures and nothing else. */
const BUTTON_TIME_LIMIT_MS = 180_000
const LONGEST_PATH = 512

const textOf = (value: unknown, longest: number) =>
  typeof value === 'string' ? value.slice(0, longest) : undefined

/** The paths of a list that may be opened. */
function cleanPaths(value: unknown, most: number): string[] | undefined {
  if (!Array.isArray(value)) return undefined
  return value
    .filter((path) => typeof path === 'string' && path.length <= LONGEST_PATH)
    .map((path) => sanitizeLocalMediaPath(path))
    .filter((path) => path !== undefined)
    .slice(0, most)
}

/** Answers the page's requests for pictures from the web. */
export function pictureHandlers(pictures: ScenePictures) {
  return {
    searchWebBroll: (_origin, request) =>
      pictures.searchEditorialBrollAssets(String(request?.query ?? ''), Number(request?.maxImages ?? 4), {
        articleTitle: request?.articleTitle,
        sourceUrl: request?.sourceUrl,
        excludePaths: cleanPaths(request?.excludePaths, 30),
        sceneSpokenText: textOf(request?.sceneSpokenText, 500),
        sceneHeadline: textOf(request?.sceneHeadline, 200),
        referenceImagePaths: cleanPaths(request?.referenceImagePaths, 2),
        selectBestOne: Boolean(request?.selectBestOne),
      }),
    async enrichScenesWebImages(_origin, request): Promise<EnrichScenesResult> {
      const scenes = Array.isArray(request?.scenes) ? request.scenes : []
      const assets = Array.isArray(request?.assets) ? request.assets : []
      const refuse = (errorMessage: string) => ({
        ok: false,
        scenes,
        allAssets: assets,
        enrichedAssets: [],
        filledCount: 0,
        errorMessage,
      })
      if (scenes.length === 0) return refuse(NO_SCENES)
      try {
        const found = await pictures.enrichScenesWithDistinctWebImages(
          {
            scenes,
            assets,
            articleTitle: String(request.articleTitle ?? ''),
            sourceUrl: request.sourceUrl,
            templateId: request.templateId,
            seedKey: 'pictures for a script',
            forceReplaceAll: Boolean(request.forceReplaceAll),
          },
          BUTTON_TIME_LIMIT_MS,
        )
        if (found.isNetworkLost && found.enrichedAssets.length === 0) return refuse(PICTURES_UNREACHABLE.vi)
        return {
          ok: true,
          scenes: found.scenes,
          allAssets: found.allAssets,
          enrichedAssets: found.enrichedAssets,
          filledCount: found.scenes.filter(({ mediaPath }) => mediaPath?.trim()).length,
        }
      } catch (error) {
        console.error('[pictures]', error)
        return refuse(errorText(error))
      }
    },
  } satisfies Partial<BridgeHandlers>
}
