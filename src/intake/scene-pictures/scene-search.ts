import type { ImageFingerprint } from '../pictures/image-fingerprint.ts'
import { namesWholePerson } from './own-query.ts'
import { keyOf } from './picture-library.ts'
import type { PictureRun } from './picture-run.ts'
import { buildEntityAnchoredSceneQueries, buildStrictOnTopicRecoveryQueries } from './scene-queries.ts'
import { hasActiveVisionJudgeKey, selectBestSceneImageWithGeminiVision } from './vision-judge.ts'
import { announceSearch, searchWebImagesByQuery } from './web-image-search.ts'

const WORKERS = 3
const RECOVERY_WORKERS = 2
const PICTURES_TO_JUDGE = 5

/** Pictures that were looked at for a scene and not taken. */
interface Refusals {
  urls: Set<string>
  fingerprints: ImageFingerprint[]
}

interface SearchPass {
  queriesFor: (sceneIndex: number) => string[]
  filePrefix: string
  firstOffset: (sceneIndex: number) => number
  /** Called for the scene that is next in turn. */
  announce?: (sceneIndex: number) => void
}

const emptyScenes = ({ scenes }: PictureRun) =>
  [...scenes.keys()].filter((index) => !scenes[index]!.mediaPath)

function firstQueries({ request, scenes, profile }: PictureRun, index: number): string[] {
  const { articleTitle, sourceUrl } = request
  return buildEntityAnchoredSceneQueries(scenes[index]!, articleTitle, index, sourceUrl, profile)
}

/** Asks already for the first results of a scene, while others are still waited for. */
function announceScene(run: PictureRun, index: number): void {
  const [query] = firstQueries(run, index)
  const target = run.targets[index]!
  if (query)
    announceSearch(run.services, {
      query,
      articleTitle: run.request.articleTitle,
      entityProfile: run.profile,
      sceneTarget: target,
    })
}

/** Begins the searches for the first empty scenes, while other steps wait for their own answers. */
export function announceFirstSearches(run: PictureRun): void {
  for (const index of emptyScenes(run).slice(0, WORKERS)) announceScene(run, index)
}

/** Searches the web for every scene without a picture, and once more in another way for those that stay empty. */
export async function fillFromWeb(run: PictureRun): Promise<void> {
  const { request, scenes, profile } = run
  const refusals = scenes.map((): Refusals => ({ urls: new Set(), fingerprints: [] }))
  const stillEmpty = await searchFor(run, refusals, emptyScenes(run), WORKERS, {
    queriesFor: (index) => firstQueries(run, index),
    filePrefix: 'scene_web',
    firstOffset: () => 1,
    announce: (index) => announceScene(run, index),
  })
  await searchFor(run, refusals, stillEmpty, RECOVERY_WORKERS, {
    queriesFor: (index) =>
      buildStrictOnTopicRecoveryQueries(scenes[index]!, request.articleTitle, index, profile),
    filePrefix: 'scene_rec',
    firstOffset: (index) => 10 + ((index * 11) % 35),
  })
}

/** Searches for several scenes at once; answers those that found nothing. */
async function searchFor(
  run: PictureRun,
  refusals: readonly Refusals[],
  sceneIndices: readonly number[],
  workers: number,
  pass: SearchPass,
): Promise<number[]> {
  const without: number[] = []
  const waiting = sceneIndices.entries()
  const work = async () => {
    for (const [place, index] of waiting) {
      const next = sceneIndices[place + workers]
      if (next !== undefined) pass.announce?.(next)
      if (!(await findImageForScene(run, refusals[index]!, index, pass))) without.push(index)
    }
  }
  await Promise.all(Array.from({ length: Math.min(workers, sceneIndices.length) }, work))
  return without
}

/** Tries a scene's queries until a picture is found that no other scene shows; whether there was one. */
async function findImageForScene(
  run: PictureRun,
  refused: Refusals,
  sceneIndex: number,
  { queriesFor, filePrefix, firstOffset }: SearchPass,
): Promise<boolean> {
  const { request, profile, services, vision } = run
  const scene = run.scenes[sceneIndex]!
  const target = run.targets[sceneIndex]!
  // Only a search by the name brings the face of somebody whom hardly anybody knows.
  const queries = queriesFor(sceneIndex).filter(
    (query) => !target.isPrivateCitizen || namesWholePerson(query, target),
  )
  const mostJudgedQueries = target.isPrivateCitizen ? 3 : 2

  for (const [place, query] of queries.entries()) {
    const judges = !vision.isOver && hasActiveVisionJudgeKey(request.forceVisionJudging)
    if (services.isOver || (judges && place >= mostJudgedQueries)) return false
    const held = [...run.knownFingerprints, ...refused.fingerprints]
    const heldBefore = held.length
    const addresses = new Map<string, string>()
    const offset = firstOffset(sceneIndex)
    const found = await searchWebImagesByQuery({
      query,
      outDir: run.folder,
      existingFingerprints: held,
      maxImages: judges ? PICTURES_TO_JUDGE : 1,
      filePrefix: `${filePrefix}_${sceneIndex + 1}_q${place + 1}`,
      excludeUrls: new Set([...run.usedUrls, ...refused.urls]),
      articleTitle: request.articleTitle,
      sourceUrl: request.sourceUrl,
      pageOffset: place === 0 ? offset : offset + ((sceneIndex * 9 + place * 11) % 28),
      entityProfile: profile,
      strictEntityOnly: profile.hasSpecificProductOrFranchise,
      sceneTarget: target,
      downloadedUrlMap: addresses,
      services,
    }).catch((error) => {
      run.noteFailure('search', error)
      return []
    })
    if (found.length === 0) continue

    const verdict = judges
      ? await selectBestSceneImageWithGeminiVision({
          articleTitle: request.articleTitle,
          entityAnchor: profile.primaryAnchor,
          sceneIndex,
          sceneHeadline: scene.displayHeadline ?? '',
          sceneSpokenText: scene.ttsSpokenText || scene.displayHeadline || '',
          referenceImagePaths: run.referencePaths,
          candidates: found.map(({ path }, candidateIndex) => ({ candidateIndex, filePath: path })),
          exactTarget:
            target.kind === 'none' ? undefined : { kind: target.kind, exactSubject: target.exactSubject },
          forceEnableInTest: request.forceVisionJudging,
          session: vision,
        })
      : undefined
    const fitting = verdict?.judged ? verdict.rankedValidIndices.map((index) => found[index]!) : found
    const claimed = await run.claim(scene, fitting)
    await run.discard(found.filter((picture) => picture !== claimed))
    if (claimed) {
      run.usedUrls.add(addresses.get(keyOf(claimed.path)) ?? '')
      if (target.overrideGenericRelated) run.strictClaims.add(keyOf(claimed.path))
      return true
    }
    // The next query would only bring them back.
    for (const address of addresses.values()) refused.urls.add(address)
    refused.fingerprints.push(...held.slice(heldBefore))
  }
  return false
}
