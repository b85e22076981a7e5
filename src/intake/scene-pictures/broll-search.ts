import { existingMediaPath } from '../../host/index.ts'
import { clamp, hasMarkedLetter, type MediaAsset, PICTURES_UNREACHABLE } from '../../shared/index.ts'
import { leaveOut } from '../files/disk-error.ts'
import { computeImageFingerprint } from '../pictures/image-fingerprint.ts'
import { SearchServices } from '../search-services.ts'
import { hasProductModelMismatch } from '../words/model-match.ts'
import { extractSceneSpecificTarget, type SceneTarget } from '../words/scene-target.ts'
import { extractStoryEntityProfile, type StoryEntityProfile } from '../words/story-profile.ts'
import { anchoredQuery, namesWholePerson, queryContainsEntityToken } from './own-query.ts'
import { closeRunFolder, openRunFolder, PROGRAM_ENDS } from './run-folder.ts'
import {
  hasActiveVisionJudgeKey,
  selectBestSceneImageWithGeminiVision,
  VisionSession,
} from './vision-judge.ts'
import { searchWebImagesByQuery } from './web-image-search.ts'

export interface BrollSearchOptions {
  articleTitle?: string
  sourceUrl?: string
  /** Pictures that must not come again. */
  excludePaths?: readonly string[]
  sceneSpokenText?: string
  sceneHeadline?: string
  referenceImagePaths?: readonly string[]
  /** Wants only the picture that fits the scene best. */
  selectBestOne?: boolean
  forceEnableInTest?: boolean
}

const MOST_EXCLUDED = 24
const PICTURES_TO_JUDGE = 5

/** The query as it is searched: with the exact model, person or subject that it leaves out. */
function sharpen(query: string, target: SceneTarget, profile: StoryEntityProfile | undefined): string {
  const { kind, exactSubject: subject, familyToken, exactModelCode } = target
  if (kind === 'product_model')
    return hasProductModelMismatch(query, familyToken, exactModelCode)
      ? `${subject} official press photo`
      : query
  if (kind === 'person' && !target.isPrivateCitizen) {
    if (namesWholePerson(query, target)) return query
    return `${subject} ${hasMarkedLetter(subject) ? 'chân dung ảnh báo chí' : 'portrait press photo'}`
  }
  const isOffStory =
    profile?.hasSpecificProductOrFranchise &&
    profile.primaryAnchor !== '' &&
    !queryContainsEntityToken(query, profile)
  return isOffStory ? anchoredQuery(profile.primaryAnchor, query) : query
}

async function fingerprintsOf(paths: readonly string[]) {
  const distinct = new Set(paths.map((path) => path.trim()).filter(Boolean))
  const known = [...distinct].slice(0, MOST_EXCLUDED).map(existingMediaPath)
  const found = await Promise.all(known.map((path) => (path ? computeImageFingerprint(path) : null)))
  return found.filter((fingerprint) => fingerprint !== null)
}

/**
 * Finds pictures for one scene or for the project; with a Gemini key, the one that fits a scene best. Rejects when nobody
 * answered: other words would find no more.
 */
export async function searchEditorialBrollAssets(
  typed: string,
  maxImages: number | undefined,
  options: BrollSearchOptions,
  signal: AbortSignal,
): Promise<MediaAsset[]> {
  const query = typed.trim()
  if (query.length < 2) return []
  const count = clamp(Math.round(maxImages || 4), 1, 8)
  const { articleTitle, sourceUrl, sceneSpokenText = '', sceneHeadline = '' } = options
  const { referenceImagePaths = [], forceEnableInTest } = options
  const profile = articleTitle
    ? extractStoryEntityProfile(articleTitle, `${query} ${sceneSpokenText}`)
    : undefined
  const scene = { ttsSpokenText: sceneSpokenText, displayHeadline: sceneHeadline, imageSearchQuery: query }
  const target = extractSceneSpecificTarget(scene, profile)
  const { kind, exactSubject } = target
  const isEnforced =
    kind === 'product_model' ||
    (kind === 'person' && (!target.isPrivateCitizen || namesWholePerson(query, target)))
  const sharpQuery = sharpen(query, target, profile)

  const services = new SearchServices(signal)
  const folder = await openRunFolder(`b-roll ${sharpQuery}`)
  let kept: MediaAsset[] = []
  try {
    const held = await fingerprintsOf(options.excludePaths ?? [])
    const judges = options.selectBestOne === true && hasActiveVisionJudgeKey(forceEnableInTest)
    // What she looks through herself need not show whom or what the headline names.
    const isOfStory = options.selectBestOne === true || profile?.hasSpecificProductOrFranchise === true
    const found = await searchWebImagesByQuery({
      query: sharpQuery,
      outDir: folder,
      pageOffset: held.length === 0 ? 1 : 1 + ((7 * held.length) % 28),
      existingFingerprints: held,
      maxImages: judges ? PICTURES_TO_JUDGE : count,
      filePrefix: `broll_${String(Date.now()).slice(-4)}`,
      articleTitle,
      sourceUrl,
      entityProfile: isOfStory ? profile : extractStoryEntityProfile(query),
      strictEntityOnly: profile?.hasSpecificProductOrFranchise === true,
      sceneTarget: isEnforced ? target : undefined,
      enforceSceneTarget: isEnforced,
      services,
    }).catch((error) => leaveOut(`pictures of "${sharpQuery}"`, error) ?? [])
    if (found.length === 0 && services.isNetworkLost) throw new Error(PICTURES_UNREACHABLE.vi)
    if (!judges || found.length === 0) {
      kept = found.slice(0, count)
      return kept
    }
    const { judged, rankedValidIndices } = await selectBestSceneImageWithGeminiVision({
      articleTitle: articleTitle || query,
      entityAnchor: profile?.primaryAnchor || query,
      sceneIndex: 0,
      sceneHeadline: sceneHeadline || query,
      sceneSpokenText: sceneSpokenText || query,
      referenceImagePaths,
      candidates: found.map(({ path }, candidateIndex) => ({ candidateIndex, filePath: path })),
      exactTarget: isEnforced ? { kind, exactSubject } : undefined,
      forceEnableInTest,
      session: new VisionSession(signal),
    })
    const best = found[judged ? (rankedValidIndices[0] ?? -1) : 0]
    kept = best ? [best] : []
    return kept
  } finally {
    await closeRunFolder(folder, signal.reason === PROGRAM_ENDS ? [] : kept.map(({ path }) => path))
  }
}
