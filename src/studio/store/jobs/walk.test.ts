import { expect, it } from 'vitest'
import { type DirectorResult, gatherScriptMaterial, type SourceBundle } from '../../../shared/index.ts'
import { settingsOf } from '../settings-table.ts'
import { openTestStudio, type TestStudio, testAsset, testJob, testScene } from '../test-studio.ts'

/*
 * Two articles and two clips are worked on by turns, in any order: whatever is done to one of them, or arrives for it,
 * changes no other, and none ever shows a file of another.
 */

const page = (id: string, step: number): SourceBundle => ({
  ok: true,
  sourceUrl: `https://tin.example/${id}`,
  sourceKind: 'article',
  title: `Trang ${id} ${step}`,
  siteName: `NGUỒN: BÁO ${id}`,
  publishedDateText: '',
  cleanBodyText: `Mưa lớn suốt đêm qua, lần thứ ${step}. `.repeat(9),
  assets: [testAsset(`/${id}/page${step}.jpg`, { id: `harvest-${id}-${step}` })],
})

const script = (step: number): DirectorResult => ({
  ok: true,
  usedModel: 'gemini',
  projectTitle: `Máy viết ${step}`,
  suggestedSourceLabel: '',
  suggestedDateBadge: '',
  scenes: [testScene(`x${step}`, `Câu ${step}.`), testScene(`y${step}`, 'Câu hai.')],
})

/** A file that belongs to one item: to that which is open, unless another is named. */
const fileFor = ({ now }: TestStudio, name: string, id = now.activeQueueJobId) =>
  testAsset(`/${id}/${name}`, { id: `${id}-${name}` })

/** What she does to the item that is open. */
const EDITS: ((studio: TestStudio, step: number) => void)[] = [
  ({ now }, step) => now.setVoiceSpeed(1 + step / 100),
  ({ now }, step) => now.updateStaticText({ enabled: true, content: `Chữ ${step}` }),
  ({ now }, step) => now.updateCustomBackground({ mode: 'preset_deck', presetId: `bg_${step}` }),
  ({ now }, step) => now.setProjectTitle(`Tít ${step}`),
  ({ now }, step) => now.setScriptDraft(`Nháp ${step}`),
  ({ now }, step) => now.updateScene(now.scenes[0]!.id, { ttsSpokenText: `Lời ${step}.` }),
  ({ now }) => now.addScene(),
  ({ now }) => now.removeScene(now.scenes.at(-1)!.id),
  (studio, step) =>
    studio.now.addAssets([fileFor(studio, `bin${step}.jpg`)], { autoAttachEmptyScenes: false }),
  (studio, step) => studio.now.addAssets([fileFor(studio, `own${step}.jpg`)]),
  (studio, step) => studio.now.appendMediaAssetsToTimeline([fileFor(studio, `clip${step}.mp4`)]),
  ({ now }) => now.removeAsset(now.assets.at(-1)?.id ?? ''),
  ({ now }, step) =>
    now.inputSourceMode === 'video' &&
    now.applyManualVideoScript({ scriptText: `Câu một ${step}.\nCâu hai.` }),
]

/** What arrives for any item, open or not. */
const ARRIVALS: ((studio: TestStudio, id: string, step: number) => void)[] = [
  ({ store }, id, step) => store.runOnProject(id, 'updateQueueJobHarvestedBundle', id, page(id, step)),
  ({ store, now }, id, step) => {
    const { id: sceneId } = now.getProject(id)!.scenes[0]!
    store.runOnProject(id, 'updateScene', sceneId, { audioWavPath: `/${step}.wav`, measuredAudioSec: 2 })
  },
  ({ now }, jobId, step) => {
    const photo = fileFor({ now } as TestStudio, `web${step}.jpg`, jobId)
    const preparation = { script: { result: { ...script(step), enrichedAssets: [photo] } } }
    now.updateQueueJobProgress({ jobId, status: 'synthesizing', progress: 40, preparation })
    now.updateQueueJobProgress({ jobId, status: 'idle', progress: 0 })
  },
]

function restart(studio: TestStudio): TestStudio {
  const again = openTestStudio()
  again.now.hydrateWorkspaceSession(JSON.parse(JSON.stringify(studio.now.buildWorkspaceSessionSnapshot())))
  return again
}

it.each(Array.from({ length: 24 }, (_, index) => index + 1))('walk %i', (seed) => {
  let last = seed * 7919
  const choose = <T>(list: readonly T[]): T => {
    last = (last * 48271) % 2147483647
    return list[last % list.length]!
  }
  let studio = openTestStudio()
  for (const id of ['a', 'b']) studio.now.enqueueJob(testJob(id))
  studio.now.addBatchVideoFiles([testAsset('/c.mp4'), testAsset('/d.mp4')])
  const ids = studio.now.queue.map(({ id }) => id)
  /** The files of others that an item shows, holds or would be written from. */
  const strangeFiles = (id: string): string[] => {
    const project = studio.now.getProject(id)!
    const job = studio.now.queue.find((one) => one.id === id)!
    const written = gatherScriptMaterial(project, job).assets
    const shown = project.scenes.flatMap(({ mediaPath, secondaryMediaPath }) => [
      mediaPath,
      secondaryMediaPath,
    ])
    const paths = [...[...project.assets, ...written].map(({ path }) => path), ...shown]
    return paths.filter((path) => path && path !== job.sourceInput && !path.startsWith(`/${id}/`)) as string[]
  }
  const dressed = new Set<string>()
  const look = (id: string): object => {
    const project = studio.now.getProject(id)!
    // The line under a picture that nobody speaks over is the title, whatever that is by now.
    const scenes = project.scenes.map(({ id: _, displayHeadline, ...scene }) =>
      scene.ttsSpokenText ? { displayHeadline, ...scene } : scene,
    )
    const { projectTitle, scriptDraft, projectDelogoRegions } = project
    const { brandKit, ...settings } = settingsOf(project)
    // What nobody has dressed follows her last choices.
    return { projectTitle, scriptDraft, projectDelogoRegions, scenes, ...(dressed.has(id) && settings) }
  }

  const steps: string[] = []
  for (let step = 1; step <= 40; step++) {
    studio.wait(700)
    const before = new Map(ids.map((id) => [id, look(id)]))
    const open = studio.now.activeQueueJobId!
    const deed = choose(['open', 'edit', 'edit', 'edit', 'arrive', 'arrive', 'tab', 'undo', 'restart'])
    let changed = ''
    if (deed === 'open') studio.now.selectQueueJobForEditing(choose(ids))
    if (deed === 'tab') studio.now.setInputSourceMode(choose(['video', 'article']))
    if (deed === 'restart') studio = restart(studio)
    if (deed === 'edit') {
      const edit = choose(EDITS)
      edit(studio, step)
      if (EDITS.indexOf(edit) < 3) dressed.add(open)
      changed = open
    }
    if (deed === 'undo') {
      studio.now.updateScene(studio.now.scenes[0]!.id, { ttsSpokenText: 'Gõ nhầm.' })
      studio.wait(700)
      studio.now.undo()
    }
    if (deed === 'arrive') {
      changed = choose(ids)
      choose(ARRIVALS)(studio, changed, step)
    }
    steps.push(`${deed} ${changed}`)
    for (const id of ids) {
      if (id !== changed) expect({ steps, id, ...look(id) }).toEqual({ steps, id, ...before.get(id) })
      expect({ steps, id, strange: strangeFiles(id) }).toEqual({ steps, id, strange: [] })
    }
  }
})
