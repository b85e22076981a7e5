/*
 * Fills studios with jobs and scenes, repeats one user action many times in each and prints the
 * median next to its limit. The limits are only printed, not enforced. Separate studios serve the
 * keystroke, the saving and the tab changes, so the size of one does not weigh on another. The
 * last part measures memory instead of time, and runs only if Node exposes its garbage collector.
 */
import { performance } from 'node:perf_hooks'
import type { Scene } from '../src/shared/index.ts'
import { SessionText, withArgument } from '../src/studio/platform/session-text.ts'
import {
  openTestStudio,
  type TestStudio,
  testAsset,
  testJob,
  testScene,
} from '../src/studio/store/test-studio.ts'

/** Prints how long typing and saving take in a full studio, and what the undo steps weigh. */

const JOBS = 50
/** Of a month of daily work. */
const MANY_JOBS = 300
const FEW_JOBS = 5
const SCENES_A_JOB = 10
const OPEN_SCENES = 100
const SENTENCE = 'Lực lượng chức năng đã có mặt tại hiện trường và đang làm rõ nguyên nhân của vụ việc.'

/**
 * Ids and paths follow from job and place alone, so two calls with the same arguments describe the
 * same scenes. openFullStudio relies on this: its assets and its snapshots come from separate
 * calls, yet both hold harvest-job-0-3.
 */
const scenes = (job: string, count: number): Scene[] =>
  Array.from({ length: count }, (_, place) =>
    testScene(`${job}-${place}`, `${SENTENCE} ${place}.`, {
      mediaPath: `/media/${job}/${place}.jpg`,
      mediaAssetId: `harvest-${job}-${place}`,
      audioWavPath: `/cache/${job}-${place}.wav`,
      measuredAudioSec: 5.2,
    }),
  )

function openFullStudio(jobs = JOBS): TestStudio {
  const studio = openTestStudio()
  for (let place = 0; place < jobs; place++) {
    const id = `job-${place}`
    const assets = scenes(id, SCENES_A_JOB).map((scene) =>
      testAsset(scene.mediaPath!, { id: scene.mediaAssetId }),
    )
    studio.now.enqueueJob(
      testJob(id, {
        snapshot: { scenes: scenes(id, SCENES_A_JOB) },
        harvestedBundle: {
          ok: true,
          sourceUrl: `https://bao.example/${id}`,
          sourceKind: 'article',
          title: `Bài ${id}`,
          siteName: 'Báo',
          publishedDateText: '05/03/2026',
          cleanBodyText: `${SENTENCE} `.repeat(80),
          assets,
        },
      }),
    )
  }
  // The job is selected first, and the 100 scenes are then set while it is open, so edits to them
  // have a job to reach.
  studio.now.selectQueueJobForEditing('job-0')
  studio.now.setScenes(scenes('open', OPEN_SCENES))
  return studio
}

/**
 * Takes the upper middle of the sorted times: for 500 runs that is index 250. The work must be
 * synchronous, since a promise would not be awaited. At least one run is needed.
 */
function median(runs: number, measured: (run: number) => void): number {
  const times = Array.from({ length: runs }, (_, run) => {
    const start = performance.now()
    measured(run)
    return performance.now() - start
  })
  return times.sort((a, b) => a - b)[runs >> 1]!
}

const print = (what: string, value: string, limit: string): void =>
  console.log(`${what.padEnd(52)} ${value.padStart(12)}   ${limit}`)

const studio = openFullStudio()
studio.environment.freezeRecords = false

/**
 * Goes round the 100 open scenes, five times each. The run number in the text makes each edit a
 * real change.
 */
const keystroke = median(500, (run) => {
  studio.now.updateScene(`open-${run % OPEN_SCENES}`, { ttsSpokenText: `${SENTENCE} ${run}` })
})
print('One keystroke, which reaches the open job, too', `${keystroke.toFixed(3)} ms`, 'under 0.5 ms')

const month = openFullStudio(MANY_JOBS)
month.environment.freezeRecords = false
const text = new SessionText()
const writeSession = (): number =>
  (withArgument('[]', text.write(month.now.buildWorkspaceSessionSnapshot())) as Blob).size
/**
 * This first write gives the size for the label and also gets the one-off cost out of the way
 * before the saves are timed.
 */
const megabytes = writeSession() / 1e6
const saved = median(50, (run) => {
  month.now.updateScene(`open-${run}`, { ttsSpokenText: `${SENTENCE} ${run}` })
  writeSession()
})
print(
  `A typed line, saved with ${MANY_JOBS} items of ${megabytes.toFixed(1)} MB`,
  `${saved.toFixed(1)} ms`,
  'under 20 ms',
)
/**
 * The progress differs from one run to the next, so no update repeats the value before it.
 */
const update = median(500, (run) =>
  month.now.updateQueueJobProgress({ jobId: 'job-7', status: 'rendering', progress: run % 100 }),
)
print(`One batch update among ${MANY_JOBS} items`, `${update.toFixed(3)} ms`, '')

/**
 * One sample covers both changes of tab, there and back, so each run begins in the same mode.
 */
const comingBack = (jobs: number): number => {
  const tabs = openFullStudio(jobs)
  tabs.environment.freezeRecords = false
  return median(300, () => {
    tabs.now.setInputSourceMode('video')
    tabs.now.setInputSourceMode('article')
  })
}
// The result is thrown away. This round only warms up the code; without it the small studio would
// be measured cold, and the limit derived from it would be too generous.
comingBack(FEW_JOBS)
const [few, many] = [comingBack(FEW_JOBS), comingBack(JOBS)]
print(
  `To the other tab and back with ${JOBS} items`,
  `${many.toFixed(3)} ms`,
  `under ${(1.5 * few).toFixed(3)} ms, 1.5 times that with ${FEW_JOBS}`,
)

// The collector is reachable only when Node runs with --expose-gc. Without it this part is skipped
// silently.
if (globalThis.gc) {
  const heap = (): number => {
    globalThis.gc!()
    return process.memoryUsage().heapUsed / 1e6
  }
  const full = openFullStudio()
  // Filling the studio may leave undo steps of its own, so they are dropped before the first
  // reading. The 160 steps are 80 edits in each of the two modes.
  full.now.clearHistory()
  const before = heap()
  for (const mode of ['article', 'video'] as const) {
    full.now.setInputSourceMode(mode)
    const ids = full.now.scenes.map((scene) => scene.id)
    for (let step = 0; step < 80; step++) {
      full.now.updateScene(ids[step % ids.length]!, { ttsSpokenText: `${SENTENCE} ${step}` })
      full.wait(1000)
    }
  }
  print('160 undo steps', `${(heap() - before).toFixed(2)} MB`, 'under 5 MB')
}
