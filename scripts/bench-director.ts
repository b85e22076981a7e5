/** Measures what the user waits for besides the model. Guide values are for an ordinary laptop with 8 cores. */
import { spawnSync } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createDirector } from '../src/director/index.ts'
import { extractVideoMultimodalAnalysisBundle } from '../src/director/media/media-digest.ts'
import { buildOfflineDirectorScript } from '../src/director/offline/offline-director.ts'
import { mapDirectorScenes } from '../src/director/scene-mapping.ts'
import { getFfmpegPath, runChild } from '../src/host/index.ts'
import { createAssetThumbnailBase64 } from '../src/intake/index.ts'
import { type DirectorRequest, type MediaAsset, PRIMARY_MODEL } from '../src/shared/index.ts'
import { startFakeGemini } from '../test/fakes/gemini.ts'

/**
 * Each run is awaited, so plain functions and those that return a promise are timed alike. A time
 * equal to the guide value still counts as ok. A SLOW line is only printed: it neither throws nor
 * changes the exit code, so the measurements after it still run.
 */
async function measure(name: string, guideMs: number, runs: number, work: () => unknown): Promise<void> {
  // The fastest of several runs, so that other programs on the machine count little.
  let best = Number.POSITIVE_INFINITY
  for (let run = 0; run < runs; run++) {
    const start = performance.now()
    await work()
    best = Math.min(best, performance.now() - start)
  }
  const verdict = best > guideMs ? 'SLOW' : 'ok  '
  console.log(`${verdict} ${best.toFixed(1).padStart(7)} ms of ${guideMs.toFixed(0)} ms  ${name}`)
}

/** Each names another model, so that there are many words to compare headlines with. */
const sentence = (index: number) =>
  `Hãng SAMSUNG ra mắt mẫu GALAXY${index} tại TP. Hồ Chí Minh, giá 12.500.000 đồng trong tháng này.`

/**
 * The body names 1,112 models, GALAXY1000 to GALAXY2111, so no two sentences are the same. With no
 * assets and web pictures switched off, the request carries text only.
 */
const request: DirectorRequest = {
  mode: 'news',
  inputSourceMode: 'article',
  commentaryStyle: 'news',
  targetLanguage: 'vi-VN',
  viralFormula: 'breaking_urgent',
  videoNarrationMode: 'full_commentary',
  smartEditorialAuto: false,
  targetDurationPreset: 'full_video',
  customDurationSec: 45,
  autoCtaEnding: true,
  templateId: 'news_60giay',
  modelChoice: PRIMARY_MODEL,
  articleTitle: 'Hãng SAMSUNG ra mắt mẫu điện thoại mới',
  articleBodyText: Array.from({ length: 1112 }, (_, index) => sentence(1000 + index)).join(' '),
  assets: [],
  enrichWebImages: false,
}
/**
 * The headline holds two near misses: SAMSSUNG has one letter too many, and GALAXI2025 differs by
 * one letter from GALAXY2025, which the article does contain.
 */
const scene = {
  displayHeadline: 'SAMSSUNG ra mắt GALAXI2025',
  ttsSpokenText: sentence(1),
  imageSearchQuery: 'phone',
}
/**
 * All 36 entries are the same object, so work that changed one scene in place would change the
 * others too, and the next run's input with them.
 */
const answer = { projectTitle: 'Điện thoại mới', scenes: Array.from({ length: 36 }, () => scene) }

await measure('offline script of 36 scenes from 20,000 words', 50, 10, () =>
  buildOfflineDirectorScript(request),
)
await measure('mapping of 36 scenes against 20,000 words', 50, 10, () =>
  mapDirectorScenes(answer, { request, language: 'vi-VN' }),
)

const gemini = await startFakeGemini([{ text: answer }])
// Both settings are in place before the director is created, so it makes no difference whether it
// reads them then or at the request.
process.env.GOOGLE_GEMINI_BASE_URL = gemini.address
process.env.GEMINI_API_KEY = 'AIza-key-0001'
const director = createDirector()
await measure('request to a service that answers at once', 100, 5, () =>
  director.generateDirectorScript(request),
)
await gemini.stop()

const folder = mkdtempSync(join(tmpdir(), 'lm-bench-'))
/**
 * Both media functions below are handed this list. Whatever paths it holds at the end are removed
 * together with the folder.
 */
const tempPaths: string[] = []
/**
 * Later runs write to the same file names, so -y has to let ffmpeg overwrite them.
 */
const ffmpeg = (...args: string[]) => runChild(getFfmpegPath(), ['-y', ...args])
try {
  const clip = join(folder, 'clip.mp4')
  const sources = ['-f', 'lavfi', '-i', 'testsrc2=s=1920x1080:r=25:d=240', '-f', 'lavfi', '-i', 'sine=d=240']
  spawnSync(getFfmpegPath(), ['-y', ...sources, '-preset', 'ultrafast', clip])
  const asset = { path: clip, kind: 'video', duration: 240, hasAudio: true } as MediaAsset
  // The yardstick is taken on this machine with the same clip: nine ffmpeg processes at once, one
  // for 32 seconds of sound and eight for a frame each. The frames lie at (index + 0.5) × 22.5
  // seconds, from 11.25 to 168.75. Because -ss stands before -i, ffmpeg seeks in the file instead
  // of decoding everything up to that point.
  let bareMs = Number.POSITIVE_INFINITY
  for (let run = 0; run < 3; run++) {
    const start = performance.now()
    await Promise.all([
      ffmpeg('-i', clip, '-vn', '-t', '32', '-ac', '1', '-ar', '16000', '-b:a', '48k', join(folder, 'a.mp3')),
      ...Array.from({ length: 8 }, (_, index) =>
        ffmpeg(
          '-ss',
          `${(index + 0.5) * 22.5}`,
          '-i',
          clip,
          '-frames:v',
          '1',
          '-vf',
          'scale=640:-2',
          join(folder, `${index}.jpg`),
        ),
      ),
    ])
    bareMs = Math.min(bareMs, performance.now() - start)
  }
  // The guide value is the bare time plus a fifth: 1,000 ms would allow 1,200 ms. The loop above
  // must therefore have ended first.
  await measure(
    `frames and sound of a 4-minute clip; bare ffmpeg ${bareMs.toFixed(0)} ms`,
    bareMs * 1.2,
    3,
    () => extractVideoMultimodalAnalysisBundle(asset, tempPaths),
  )
  const photo = join(folder, 'photo.jpg')
  await ffmpeg('-f', 'lavfi', '-i', 'testsrc2=s=4000x3000', '-frames:v', '1', photo)
  // The 2,000 ms are for all eight pictures together, which are requested at once from the same
  // file.
  await measure('small pictures of eight 12-megapixel photos', 2000, 3, () =>
    Promise.all(
      Array.from({ length: 8 }, () => createAssetThumbnailBase64({ path: photo, kind: 'image' }, tempPaths)),
    ),
  )
} finally {
  // With force, a path that is already gone doesn't stop the removal of the others.
  for (const path of [folder, ...tempPaths]) rmSync(path, { recursive: true, force: true })
}
