import { expect, test } from 'vitest'
import type { SourceBundle, WorkspaceSession } from '../../../shared/index.ts'
import { openTestStudio, type TestStudio, testAsset, testJob, testScene } from '../test-studio.ts'

/** A session with something in nearly every field. */
function fullSession(): WorkspaceSession {
  const studio = openTestStudio()
  const region = { id: 'r', x: 0, y: 0.8, w: 1, h: 0.1 }
  const harvestedBundle: SourceBundle = {
    ...{ ok: true, sourceUrl: 'https://bao.example/1', sourceKind: 'article', title: 'Bão', siteName: 'BÁO' },
    ...{ publishedDateText: 'HÔM NAY', cleanBodyText: 'Bão vào.', assets: [testAsset('/2.jpg')] },
  }
  const credit = { sourceLabel: { text: 'BÁO MỚI', corrects: 'BÁO' } }
  studio.now.enqueueJob(testJob('a', { harvestedBundle, credit, addedAssets: [testAsset('/3.jpg')] }))
  studio.now.selectQueueJobForEditing('a')
  const media = { mediaPath: '/1.jpg', mediaAssetId: 'm', audioWavPath: '/a.wav', measuredAudioSec: 2 }
  const drawn = { ...region, onMedium: { x: 0, y: 0.8, w: 1, h: 0.1, path: '/1.jpg' } }
  const left = { mediaPath: '/a.mp4', inSec: 0, outSec: 4, isSoundbite: true, bgVideoVolumePercent: 100 }
  const typedOver = [{ ...left, stageDelogoRegions: [drawn] }]
  studio.now.setScenes([
    testScene('s', 'Một.', {
      ...media,
      typedOver,
      stageDelogoRegions: [drawn],
      delogoRegions: [region],
      redXRect: { x: 0, y: 0, w: 1, h: 1 },
    }),
  ])
  studio.now.updateStaticText({ enabled: true, content: 'Kênh tôi' })
  studio.now.setInputSourceMode('video')
  studio.now.appendMediaAssetsToTimeline([testAsset('/a.mp4')])
  studio.now.setMode('sales')
  studio.now.addCustomBackgroundItem({ path: '/nen.jpg', kind: 'image' })
  return JSON.parse(JSON.stringify(studio.now.buildWorkspaceSessionSnapshot()))
}

const kindOf = (value: unknown) => (value === null ? 'null' : Array.isArray(value) ? 'list' : typeof value)

/** Every value inside a record, by its names; the places in a list have none. */
function* valuesIn(value: unknown, name = ''): Generator<[name: string, value: unknown]> {
  yield [name, value]
  if (typeof value !== 'object' || value === null) return
  for (const [key, inner] of Object.entries(value))
    yield* valuesIn(inner, Array.isArray(value) ? `${name}[]` : `${name}.${key}`)
}

/** What each field of a studio holds, in every project that it can show. */
function* fieldsOf({ now, store }: TestStudio): Generator<[name: string, kind: string]> {
  for (const id of [null, ...now.queue.map((job) => job.id)]) {
    if (id) store.getState().selectQueueJobForEditing(id)
    const state = JSON.parse(JSON.stringify(store.getState()))
    for (const [name, value] of valuesIn(state)) yield [name, kindOf(value)]
  }
}

function restart(session: WorkspaceSession): TestStudio {
  const studio = openTestStudio()
  studio.now.hydrateWorkspaceSession(session)
  return studio
}

/** The session with values of another kind in some fields. */
function damage(session: WorkspaceSession, targets: readonly string[]): WorkspaceSession {
  const visit = (value: unknown, name: string): unknown => {
    // Such a record can't even be turned into a text.
    if (targets.includes(name)) return kindOf(value) === 'string' ? { toString: 5 } : 'x'
    if (Array.isArray(value)) return value.map((item) => visit(item, `${name}[]`))
    if (typeof value !== 'object' || value === null) return value
    return Object.fromEntries(
      Object.entries(value).map(([key, inner]) => [key, visit(inner, `${name}.${key}`)]),
    )
  }
  return visit(session, '') as WorkspaceSession
}

/** How many fields are damaged together. */
const TOGETHER = 20

test('a field of another kind gives way, wherever in the session it stands', { timeout: 60_000 }, () => {
  const session = fullSession()
  const sound = new Map<string, Set<string>>()
  for (const studio of [restart(session), openTestStudio()])
    for (const [name, kind] of fieldsOf(studio)) sound.set(name, (sound.get(name) ?? new Set()).add(kind))

  const values = new Map(valuesIn(session))
  const isOuter = (name: string) => typeof values.get(name) === 'object'
  const [outer, inner] = [true, false].map((which) =>
    [...values.keys()].filter((name) => isOuter(name) === which),
  )
  expect(inner!.length).toBeGreaterThan(300)
  const rounds = Math.ceil(inner!.length / TOGETHER)
  const groups = Array.from({ length: rounds }, (_, round) =>
    inner!.filter((_, place) => place % rounds === round),
  )
  const wrong = new Set<string>()
  for (const group of [...groups, ...outer!.map((name) => [name])])
    for (const [field, kind] of fieldsOf(restart(damage(session, group))))
      if (sound.get(field)?.has(kind) === false) wrong.add(`${field} is a ${kind}`)
  expect([...wrong]).toEqual([])
})
