import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { mergeCustomOverlayWithDefaults, type Scene } from '../../shared/index.ts'
import { translateForOldFilter } from '../drawn-colors.ts'
import type { SceneRenderInput, TimelineRenderJob } from '../job.ts'
import { compileLumetraTimelineJob } from './compile.ts'

let work: string
const file = (name: string) => join(work, name)

beforeAll(() => {
  work = mkdtempSync(join(tmpdir(), 'lumetra-compile-'))
  // The compiler only asks whether files exist.
  for (const name of ['photo.png', 'clip.mp4', 'overlay.png', 'own.mp3']) writeFileSync(file(name), '')
})
afterAll(() => rmSync(work, { recursive: true, force: true }))

function sceneInput(fields: Partial<Scene> = {}, facts: Partial<SceneRenderInput> = {}): SceneRenderInput {
  const scene = { phase: 'body', mediaPath: file('photo.png'), estimatedDurationSec: 4, ...fields } as Scene
  return { scene, overlayPngPath: file('overlay.png'), ...facts }
}

function compile(fields: Partial<TimelineRenderJob> = {}) {
  const job = compileLumetraTimelineJob({
    jobId: 'job 1/2',
    templateId: 'news_60giay',
    aspectRatio: '9:16',
    scenes: [sceneInput(), sceneInput(), sceneInput()],
    outputPath: file('out.mp4'),
    encoder: 'libx264',
    bgmId: 'none',
    ...fields,
  })
  const script = readFileSync(job.filterScriptPath, 'utf8')
  return { ...job, script, command: job.args.join(' ') }
}

const forget = (files: string[]) => {
  for (const path of files) rmSync(path, { force: true })
}

test('scenes melt into each other at their exact starts, without a conversion between two joins', () => {
  const scenes = [4, 5, 6].map((estimatedDurationSec) => sceneInput({ estimatedDurationSec }))
  const { script, expectedDurationSec, tempFilesToCleanup, filterScriptPath } = compile({ scenes })
  const joins = script.split(';\n').filter((line) => line.includes('xfade'))
  expect(joins[0]).toBe(
    '[vscene_0][vscene_1]xfade=transition=fade:duration=0.300:offset=4.000,settb=1/30,setsar=1[vxf_1]',
  )
  expect(joins[1]).toMatch(
    /^\[vxf_1\]\[vscene_2\]xfade=transition=zoomin:duration=0.300:offset=9.000,.*format=yuv420p.*\[vout\]$/,
  )
  expect(joins).toHaveLength(2)
  expect(expectedDurationSec).toBe(15)
  expect(tempFilesToCleanup).toEqual([filterScriptPath])
  expect(filterScriptPath).toMatch(/lumetra_fg_job_1_2_\d+_[0-9a-z]{5}\.txt$/)
  forget(tempFilesToCleanup)
})

test.each([
  [undefined, []],
  [0.5, []],
  [3.4, ['3']],
  [40, ['16']],
])('%s threads go to the encoder alone', (ffmpegThreads, expected) => {
  const { args, tempFilesToCleanup } = compile({ ffmpegThreads })
  const filters = args.indexOf('-filter_complex_script')
  const counts = (part: string[]) => part.filter((_, i) => part[i - 1] === '-threads')
  expect(counts(args.slice(filters))).toEqual(expected)
  expect(counts(args.slice(0, filters))).toEqual(Array(6).fill('1'))
  expect(args).toContain('-filter_complex_threads')
  forget(tempFilesToCleanup)
})

test.each([
  ['h264_nvenc', 'hevc', true],
  ['h264_nvenc', 'mpeg4', false],
  ['h264_qsv', 'hevc', false],
])('with %s a clip in %s is decoded on the card: %s', (encoder, primaryCodec, onCard) => {
  const clip = { primaryKind: 'video', primaryDuration: 20, primaryCodec } as const
  const scenes = [sceneInput({ mediaPath: file('clip.mp4') }, clip), sceneInput()]
  const { command, tempFilesToCleanup } = compile({ encoder, hwDecodeCuda: true, scenes })
  expect(command.split('-hwaccel cuda')).toHaveLength(onCard ? 2 : 1)
  forget(tempFilesToCleanup)
})

test('when the user’s own music is gone, no strange song plays', () => {
  const own = { bgmId: 'custom', customBgmPath: file('own.mp3') }
  const [there, gone] = [compile(own), compile({ ...own, customBgmPath: file('gone.mp3') })]
  expect(there.script).toContain('[bgm_bus]')
  expect(gone.script).not.toContain('[bgm_bus]')
  const ticked = compile({ ...own, bgmIds: ['tech-voxel', 'epic-summit'], bgmPlayMode: 'random' })
  expect(ticked.command.match(/\S+\.(mp3|m4a)/g)).toEqual(there.command.match(/\S+\.(mp3|m4a)/g))
  forget([...there.tempFilesToCleanup, ...gone.tempFilesToCleanup, ...ticked.tempFilesToCleanup])
})

test('backdrops are drawn once an export, and no other one’s clean-up takes them away', () => {
  const background = { mode: 'solid_color', solidColorHex: '#123456', fadeEnabled: true }
  const customOverlay = mergeCustomOverlayWithDefaults({ background })
  const clip = { primaryKind: 'video', primaryDuration: 9 } as const
  const soundbite = sceneInput({ mediaPath: file('clip.mp4'), isSoundbite: true, outSec: 3 }, clip)
  const fields = { customOverlay, scenes: [soundbite] }
  const [first, second] = [compile(fields), compile(fields)]
  expect(first.tempFilesToCleanup).toHaveLength(2)
  expect(second.tempFilesToCleanup.some((path) => first.tempFilesToCleanup.includes(path))).toBe(false)
  forget([...first.tempFilesToCleanup, ...second.tempFilesToCleanup])

  const workDir = file('export')
  mkdirSync(workDir)
  const attempt = compile({ ...fields, workDir })
  const raster = join(workDir, 'lumetra_deck.rgba')
  const drawnAt = statSync(raster).mtimeMs
  forget(attempt.tempFilesToCleanup)
  compile({ ...fields, workDir })
  expect(existsSync(raster)).toBe(true)
  expect(statSync(raster).mtimeMs).toBe(drawnAt)
})

test('a wandering text is painted in colours that arrive as they were chosen', () => {
  const bouncingText = { enabled: true, content: 'Tin 24H', color: '#EF4444', bgColor: '#2563EB' }
  const customOverlay = mergeCustomOverlayWithDefaults({ bouncingText })
  const [older, newer] = [true, false].map((drawsTextsByOldRule) =>
    compile({ customOverlay, drawsTextsByOldRule }),
  )
  expect(newer!.script).toContain('fontcolor=0xEF4444@')
  expect(older!.script).toContain(`fontcolor=0x${translateForOldFilter('#EF4444').slice(1)}@`)
  expect(older!.script).toContain(`boxcolor=0x${translateForOldFilter('#2563EB').slice(1)}@`)
  forget([...older!.tempFilesToCleanup, ...newer!.tempFilesToCleanup])
})

test('two renders of one project differ when the user wants it, and only then', () => {
  const lines = (recreateVideoParams: boolean) => {
    const [a, b] = [compile({ recreateVideoParams }), compile({ recreateVideoParams })]
    forget([...a.tempFilesToCleanup, ...b.tempFilesToCleanup])
    const other = b.script.split(';\n')
    return a.script.split(';\n').filter((line, index) => line !== other[index])
  }
  expect(lines(false)).toEqual([])
  const [picture, sound, ...rest] = lines(true)
  expect(picture).toMatch(/eq=contrast=1\.00\d\d.*\[vout\]$/)
  expect(sound).toMatch(/equalizer=f=\d{3,4}.*\[aout\]$/)
  expect(rest).toEqual([])
})

test('an export without scenes says so', () => {
  expect(() => compile({ scenes: [] })).toThrow('Chưa có cảnh nào để dựng thành video.')
})
