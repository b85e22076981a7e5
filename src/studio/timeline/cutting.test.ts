/*
 * Checks how scenes are trimmed, split and deleted, against the real studio store. A test fills
 * the store through open(), places the playhead or drags an edge, and then compares the stored
 * windows, the lengths from buildSceneMetrics and the beginnings from listClipPoints. The tests
 * share that one store, so what one leaves behind must be overwritten before the next can rely on
 * it. Refusals are checked twice: by the toast and by lengths that stay the same.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { listClipPoints, type Scene } from '../../shared/index.ts'
import { buildSceneMetrics } from '../stage/scene-times.ts'
import { useLumetraStore } from '../store/index.ts'
import { testAsset, testScene } from '../store/test-studio.ts'
import {
  deleteActiveScene,
  moveClipEdge,
  resolveLatestOut,
  resolveLostVoiceSec,
  splitAtPlayhead,
  trimEdgeToPlayhead,
} from './cutting.ts'
import { pickScene, seekTimelineToSec } from './seek.ts'

vi.stubGlobal('window', new EventTarget())
/**
 * Taken before a test has run, and spread back in by open(), so that toasts, selection and play
 * time from an earlier test don't leak into the next.
 */
const opened = useLumetraStore.getState()
const studio = useLumetraStore.getState

/**
 * The first scene is the selected one, and the playhead helpers act on it; at least one scene must
 * be given.
 */
function open(...scenes: Scene[]): void {
  const assets = [testAsset('/clip.mp4', { duration: 12 }), testAsset('/nine.mp4', { duration: 9 })]
  useLumetraStore.setState({ ...opened, assets, selectedSceneId: scenes[0]!.id })
  studio().setScenes(scenes)
}
const windows = () => studio().scenes.map(({ inSec, outSec }) => [inSec, outSec])
const lengths = () => buildSceneMetrics(studio().scenes).map(({ durationSec }) => durationSec)
/**
 * Where each scene begins within its own clip, not on the timeline.
 */
const begins = () => listClipPoints(studio().scenes, studio().assets).map(({ inSec }) => inSec)
beforeEach(() => studio().clearHistory())

/**
 * The measured voice sets the length here: voiced('a', 6) lasts 6 s unless it is trimmed.
 */
const voiced = (id: string, seconds: number, fields: Partial<Scene> = {}) =>
  testScene(id, 'Một hai ba bốn năm sáu.', { audioWavPath: '/v.wav', measuredAudioSec: seconds, ...fields })

describe('the edges of a scene', () => {
  it('stand where it begins and ends, whatever was stored', () => {
    // The stored 4.5 loses to the 6 s of narration. Trimming at 3 then keeps 3 to 6, which leaves
    // 3 of the 6 voiced seconds unheard.
    open(voiced('a', 6, { mediaPath: '/photo.jpg', outSec: 4.5 }))
    expect(listClipPoints(studio().scenes, studio().assets)).toEqual([{ inSec: 0, outSec: 6 }])
    studio().setPlayTimeSec(3)
    trimEdgeToPlayhead('in')
    expect(windows()).toEqual([[3, 6]])
    expect(resolveLostVoiceSec(studio().scenes[0]!, 3)).toBe(3)
  })

  it('are drawn as far as the clip goes', () => {
    open(testScene('a', '', { mediaPath: '/nine.mp4', outSec: 9, userTrimmed: true }))
    const latest = resolveLatestOut(studio().scenes[0]!, studio().assets)
    const points = { inSec: 0, outSec: 9 }
    // 56 px at 28 px per second are 2 s. The out edge is drawn by 10 s to 19 and held at the
    // clip's end, 9; the in edge drawn by 20 s stops 0.6 s before the out point, at 8.4.
    expect(moveClipEdge('in', points, latest, 56 / 28)).toEqual({ inSec: 2, outSec: 9 })
    expect(moveClipEdge('out', points, latest, 280 / 28)).toEqual({ inSec: 0, outSec: 9 })
    expect(moveClipEdge('in', points, latest, 20)).toEqual({ inSec: 8.4, outSec: 9 })
  })

  it('leave the other scenes of a shared clip alone', () => {
    open(...['a', 'b', 'c', 'd', 'e', 'f'].map((id) => voiced(id, 5, { mediaPath: '/clip.mp4' })))
    // Six scenes of 5 s share a clip of 12 s. The beginnings equal 0, 5, 10, 15, 20 and 25 with
    // 11.5 taken off as often as it fits: 15 gives 3.5, 20 gives 8.5, 25 gives 2.
    const before = [0, 5, 10, 3.5, 8.5, 2]
    expect(begins()).toEqual(before)
    studio().trimSceneClip('b', 5, 8)
    expect(begins()).toEqual(before)
    expect(lengths()).toEqual([5, 3, 5, 5, 5, 5])
    // Its second half goes on from the moment on the stage.
    studio().splitScene('d', 2)
    // Scene d begins at 3.5 and is split after 2 s, so its second half begins at 5.5; the two
    // scenes behind it keep 8.5 and 2.
    expect(begins()).toEqual([0, 5, 10, 3.5, 5.5, 8.5, 2])
  })

  it.each([
    ['drawn out, it stays as it is', 8, 7.4],
    ['shortened, it lasts as long as its clip at most', 6.9, 5],
    ['and less where she wants less', 3, 3],
  ])('a scene that outlasts its clip: %s', (_what, outSec, lasts) => {
    open(voiced('a', 7.4, { mediaPath: '/clip.mp4' }))
    // The clip shrinks to 5 s only after opening, so the 7.4 s of narration outlast it.
    useLumetraStore.setState({ assets: [testAsset('/clip.mp4', { duration: 5 })] })
    studio().trimSceneClip('a', 0, outSec)
    expect(lengths()).toEqual([lasts])
    // Still the same drag, or the same number that is being typed: it has its whole voice again.
    studio().trimSceneClip('a', 0, 7.4)
    expect(lengths()).toEqual([7.4])
  })

  it('begins where it did when it follows its narration again, after a split too', () => {
    open(voiced('a', 8, { mediaPath: '/clip.mp4' }))
    studio().splitScene('a', 3)
    for (const { id } of studio().scenes) studio().resetSceneTrim(id)
    expect(studio().scenes.some(({ userTrimmed }) => userTrimmed)).toBe(false)
    expect(begins()).toEqual([0, 3])
  })

  it.each([
    ['outside of the scene', 7, 'Hãy kéo thanh Playhead đỏ'],
    ['too close to its start', 0.5, 'Độ dài tối thiểu của clip sau gọt là 0.6s.'],
  ])('stay when the playhead stands %s', (_where, playTimeSec, message) => {
    // Second 7 lies in scene b, but a is selected, so it counts as outside. Half a second clears
    // the 0.05 s margin and then fails the 0.6 s minimum.
    open(voiced('a', 6), voiced('b', 6))
    studio().setPlayTimeSec(playTimeSec)
    trimEdgeToPlayhead('out')
    expect(studio().statusToast?.message).toContain(message)
    expect(lengths()).toEqual([6, 6])
  })
})

it.each([
  ['at the playhead', 10, 3, [3, 7]],
  ['in the middle when the playhead stands at an end', 10, 0.3, [5, 5]],
  ['never into less than 0.8 s', 10, 0.5, [0.8, 9.2]],
  ['not below 1.6 s', 1.5, 0.7, [1.5]],
])('a scene is split %s', (_where, seconds, playTimeSec, expected) => {
  // At 0.3 the playhead is within the 0.35 s margin, so 10 s are halved. At 0.5 it is inside, and
  // the first piece still comes out as 0.8.
  open(voiced('a', seconds))
  studio().setPlayTimeSec(playTimeSec)
  splitAtPlayhead()
  expect(lengths()).toEqual(expected)
  expect(studio().statusToast?.message.includes('1.6s') ?? false).toBe(expected.length === 1)
})

it('a deleted scene gives its place and the playhead to the next one', () => {
  open(voiced('a', 2), voiced('b', 2), voiced('c', 2), voiced('d', 2))
  pickScene('c')
  // Scene d moves up to index 2 and begins at 4 s. Once it is deleted too, index 2 is empty and
  // the last scene left, b at 2 s, is picked.
  deleteActiveScene()
  expect(studio()).toMatchObject({ selectedSceneId: 'd', playTimeSec: 4 })
  deleteActiveScene()
  expect(studio()).toMatchObject({ selectedSceneId: 'b', playTimeSec: 2 })
})

it('pointing at a moment closes the demo and ends what was selected on the stage', () => {
  open(voiced('a', 2))
  studio().setDemoVideoOpen(true)
  studio().selectStageTarget('scene_media')
  seekTimelineToSec(1)
  expect(studio()).toMatchObject({ demoVideoOpen: false, selectedStageTarget: null })
})

it('all steps of one drag are taken back at once', () => {
  open(...['a', 'b'].map((id) => voiced(id, 5, { mediaPath: '/clip.mp4' })))
  // Counted after open(), so that steps made by filling the store don't matter. The two joined
  // trims add one step and the trim after end() adds another.
  const steps = studio().undoCount
  const end = useLumetraStore.joinEdits()
  studio().trimSceneClip('a', 0, 4)
  studio().trimSceneClip('a', 0, 3)
  end()
  studio().trimSceneClip('a', 0, 2)
  expect(studio().undoCount).toBe(steps + 2)
  studio().undo()
  studio().undo()
  expect(lengths()).toEqual([5, 5])
})
