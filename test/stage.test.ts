/*
 * Works the editor in a browser and checks it from both sides: mouse and keys go in through
 * Playwright, while the page's studio store is set up and read back by evaluated code. The
 * pictures and sounds are made once, and before each test the scenes are put into the store of the
 * page opened for it. Playback is judged by the media elements marked data-player. The test of the
 * dragged badge also exports a film and compares it with the stage.
 */
import { copyFileSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { detectHardwareEncoders } from '../src/host/index.ts'
import { startRender } from '../src/render/index.ts'
import type { Scene, StudioExportRequest } from '../src/shared/index.ts'
import { ffmpeg, makeClip, makePhoto, makeScene } from './render/material.ts'
import { openStudioForEachTest } from './studio-page.ts'

/** Stage and timeline on a prepared back end, with real pictures, clips and sounds. */

let page: Page
let folder: string
let scenes: Scene[]

beforeAll(async () => {
  folder = mkdtempSync(join(tmpdir(), 'lumetra-stage-'))
  const photo = await makePhoto(join(folder, 'photo.png'), 1080, 1920, ['0x1D4ED8', '0x1D4ED8'])
  const clip = await makeClip(join(folder, 'clip.mp4'), '640x360', 4)
  const voice = join(folder, 'voice.wav')
  await ffmpeg(['-f', 'lavfi', '-i', 'sine=f=300:r=24000:d=4', voice])
  // The scenes begin at 0, 4 and 10.5 s. The last has only 0.5 s of sound but takes 0.8 s, which
  // makes the 11.3 s that several tests count on. All share one voice file, and the last two share
  // the clip.
  scenes = [4, 6.5, 0.5].map((measuredAudioSec, index) =>
    makeScene({
      id: `s${index + 1}`,
      phase: index === 0 ? 'hook' : 'body',
      mediaPath: index === 0 ? photo : clip,
      audioWavPath: voice,
      measuredAudioSec,
      ttsSpokenText: 'Từ bốn giờ sáng',
    }),
  )
})
afterAll(() => rmSync(folder, { recursive: true }))
// At this height the 9:16 stage is 608 × 1080 pixels.
openStudioForEachTest({ width: 1480, height: 1378 }, (opened) => {
  page = opened
})
// Comes after the call that opens the studio, because it needs the page that is handed over there.
beforeEach(async () => {
  await page.evaluate(
    `studio.setState(${JSON.stringify({ scenes, selectedSceneId: 's1', isDemoProject: false })})`,
  )
})

/**
 * Whatever is passed gets appended to the state, so this reads a field and calls an action alike.
 */
const studio = <Answer = unknown>(expression: string) =>
  page.evaluate<Answer>(`studio.getState().${expression}`)
const region = (target: string) => page.locator(`.stage-hit[data-stage-target="${target}"]`)
/**
 * A player without a paused property counts as standing still; only an explicit false means that
 * it plays.
 */
const allPaused = `[...document.querySelectorAll('[data-player]')].every((player) => player.paused !== false)`

test('the video plays to its end and stands at its beginning again', async () => {
  expect(await page.locator('.timecode').textContent()).toBe('00:00.0 / 00:11.3')
  // Jumps to the last scene, so that the end is less than a second of playing away.
  await page.getByRole('button', { name: '#3 Tin thử' }).click()
  expect([await studio('playTimeSec'), await studio('selectedSceneId')]).toEqual([10.5, 's3'])
  await page.waitForFunction(`document.querySelector('[data-player=primary]')?.readyState >= 2`)
  // Not awaited here: the listener has to be in place before the play button is pressed, or the
  // event could be missed.
  const hasMusic = page.evaluate(
    `new Promise((tell) => document.querySelector('[data-player=music]').addEventListener('play', () => tell(true)))`,
  )
  await page.waitForFunction(`document.querySelector('[data-player=music]').readyState >= 1`)

  await page.locator('.stage-play').click()
  expect(await hasMusic).toBe(true)
  await page.waitForFunction('!studio.getState().isPlaying')
  expect([await studio('playTimeSec'), await studio('selectedSceneId')]).toEqual([0, 's1'])
  expect(await page.evaluate(allPaused)).toBe(true)
})

test('a photo that is gone leaves its place empty', async () => {
  await studio(`updateScene('s1', { mediaPath: '${folder}/gone.png' })`)
  const photo = page.locator('.stage img[src*="gone.png"]')
  // Waits for the element to be attached, not visible, since a picture that can't load is meant to
  // stay hidden.
  await photo.waitFor({ state: 'attached' })
  await expect.poll(() => photo.isVisible()).toBe(false)
})

test('the film waits for a voice that comes late, but not for one that is gone', async () => {
  const voice = scenes[0]!.audioWavPath!
  // A copy under its own name, so that the delay below hits this voice and no other.
  const late = `${voice}.late.wav`
  copyFileSync(voice, late)
  await page.route(
    (address) => address.href.includes('late.wav'),
    async (route) => {
      await new Promise((resolve) => setTimeout(resolve, 1500))
      await route.continue()
    },
  )
  // The first scene gets the late voice, the second a path where no file is, and the third is
  // dropped.
  const voiced = [late, `${voice}.gone.wav`].map((audioWavPath, index) => ({
    ...scenes[index],
    audioWavPath,
  }))
  await page.evaluate(`studio.setState(${JSON.stringify({ scenes: voiced })})`)
  await page.locator('.stage-play').click()
  await page.waitForFunction(`document.querySelector('[data-player=narration]').currentTime > 1`)
  // The first scene begins at 0, so the clock of the film and the position in the voice should
  // agree. A film that didn't wait would run ahead by about the 1.5 s of the delay.
  const apart = `studio.getState().playTimeSec - document.querySelector('[data-player=narration]').currentTime`
  expect(Math.abs(await page.evaluate<number>(apart))).toBeLessThan(0.15)
  // The second scene begins at 4 s, so getting past 4.5 s shows that its missing voice holds
  // nothing up.
  await page.waitForFunction('studio.getState().playTimeSec > 4.5')
})

test('the sound effects are heard where the film has them', async () => {
  await studio('setSelectedTemplateId("news_60giay")')
  // Gives for each effect its file name, whether any part of it has been played, and its volume.
  const effects = () =>
    page.evaluate(`[...document.querySelectorAll('[data-player=effect]')].map((player) =>
      [new URL(player.src).searchParams.get('path').split('/').at(-1), player.played.length > 0, player.volume])`)
  // Decibels become the linear gain that a media element takes: -8 dB is about 0.40 and -10 dB
  // about 0.32.
  const [intro, change] = [10 ** (-8 / 20), 10 ** (-10 / 20)].map((gain) => expect.closeTo(gain, 2))
  await studio('setPlayTimeSec(0.5)')
  await studio('setIsPlaying(true)')
  // The second effect is already loaded but not yet played, and its volume is still the browser's
  // default of 1.
  await expect.poll(effects).toEqual([
    ['intro-news.wav', true, intro],
    ['transition.wav', false, 1],
  ])
  // The body begins at 4 s.
  await expect.poll(effects).toEqual([
    ['intro-news.wav', true, intro],
    ['transition.wav', true, change],
  ])
})

test('while the video stands, its clip shows the frame of every seek', async () => {
  const shownAt = () => page.evaluate<number>(`document.querySelector('[data-player=primary]').currentTime`)
  const scrub = (await page.locator('.scrub').boundingBox())!
  // The scrub bar spans the 11.3 s of the film, so 6 s lies at about 53 % of its width.
  const seekTo = (sec: number) => page.mouse.move(scrub.x + (scrub.width * sec) / 11.3, scrub.y + 5)
  await seekTo(6)
  await page.mouse.down()
  await page.waitForFunction(`document.querySelector('[data-player=primary]')?.readyState >= 2`)
  // The clip's scene begins at 4 s, so second 6 of the film is second 2 of the clip.
  expect(await shownAt()).toBeCloseTo(2, 1)
  await seekTo(7)
  expect(await shownAt()).toBeCloseTo(3, 1)
  await page.mouse.up()
  // The button is up, so this move must not seek. If it did, the first scene would be selected.
  await seekTo(1)
  expect(await studio('selectedSceneId')).toBe('s2')
})

test('a line over a moment that she left of its clip is shown, slower than a browser can play', async () => {
  const [photo, line] = scenes as [Scene, Scene, Scene]
  // A moment of 0.3 s has to fill a scene of 6.5 s, which asks for a rate of about 0.046. The test
  // expects 0.0625, the slowest that Chromium accepts.
  const moment = { mediaPath: line.mediaPath, inSec: 1, outSec: 1.3 }
  const left = { ...moment, isSoundbite: false, bgVideoVolumePercent: 0, stageDelogoRegions: [] }
  const slow = { ...line, ...moment, typedOver: [left] }
  const assets = [{ id: 'clip', path: line.mediaPath, kind: 'video', name: 'clip.mp4', duration: 4 }]
  const film = { assets, scenes: [photo, slow], selectedSceneId: 's2', playTimeSec: 4 }
  await page.evaluate(`studio.setState(${JSON.stringify(film)})`)
  await page.waitForFunction(`document.querySelector('[data-player=primary]')?.readyState >= 2`)
  expect(await page.evaluate(`document.querySelector('[data-player=primary]').playbackRate`)).toBe(0.0625)
})

test('a badge that is dragged on the stage stands at the same place in the MP4', async () => {
  await studio('setSelectedTemplateId("sales_blue_map")')
  await page.evaluate(`studio.setState(${JSON.stringify({ scenes: scenes.slice(0, 1) })})`)
  const stage = (await page.locator('.stage').boundingBox())!
  // The percentages below are worked out from exactly this size, so another one has to fail here
  // first.
  expect([stage.width, stage.height]).toEqual([608, 1080])
  const before = await badgeInVideo()

  await region('brand_source').dblclick()
  await studio(`updateNewsVisualConfig({ elementOffsets: { brand_source: { dxPct: 1, dyPct: 1 } } })`)
  const badge = (await region('brand_channel').boundingBox())!
  await page.mouse.move(badge.x + 20, badge.y + 10)
  await page.mouse.down()
  await page.mouse.move(badge.x + 50, badge.y + 90)
  // The drag is measured from press to release: 81 - 20 = 61 and 64 - 10 = 54 pixels, whatever
  // detour lies between. 61 of 608 is 10 % of the width, 54 of 1080 is 5 % of the height.
  await page.mouse.move(badge.x + 81, badge.y + 64)
  await page.mouse.up()
  expect(await studio('newsVisualConfig.elementOffsets.brand_channel')).toEqual({ dxPct: 10, dyPct: 5 })
  const after = await badgeInVideo()
  // The same shares of a film of 1080 × 1920: 10 % of 1080 is 108 and 5 % of 1920 is 96.
  expect([after.x - before.x, after.y - before.y]).toEqual([108, 96])

  // A double click takes back the offset of this badge and leaves that of the other.
  await region('brand_channel').dblclick()
  expect(Object.keys(await studio('newsVisualConfig.elementOffsets'))).toEqual(['brand_source'])
})

/** Where the first thing begins that differs from the plain ground to the left of the photo in the exported video. */
async function badgeInVideo(): Promise<{ x: number; y: number }> {
  // Takes the look and the drawn overlays from the page, so the film is made from the same state
  // that the stage shows.
  const look = await page.evaluate<StudioExportRequest>(`(async () => {
    const { scenes, brandKit, newsVisualConfig, customOverlay } = studio.getState()
    const overlayPngs = await fakeBridge.requestOverlays({ requestId: 'drag', scenes })
    return { scenes, brandKit, newsVisualConfig, customOverlay, overlayPngs }
  })()`)
  // The scenes have their voices and skipTts is set, so a call for speech would be a mistake and
  // is rejected.
  const render = startRender({ synthesizeScenesBatch: () => Promise.reject(), detectHardwareEncoders })
  const request = { ...look, templateId: 'sales_blue_map', bgmId: 'none', outputDir: folder }
  const { outputPath, errorMessage } = await render.exportStudioProject(request, undefined, { skipTts: true })
  if (!outputPath) throw new Error(errorMessage)
  const width = 260
  // One frame of the upper left corner, as one grey byte per pixel, row after row.
  const crop = ['-frames:v', '1', '-vf', `crop=${width}:400:0:0,format=gray`, '-f', 'rawvideo', 'pipe:1']
  const pixels = await ffmpeg(['-ss', '1', '-i', outputPath, ...crop])
  // The first pixel stands for the ground. A difference of up to 24 is let pass as noise from the
  // compression.
  const marked = [...pixels.keys()].filter((at) => Math.abs(pixels[at]! - pixels[0]!) > 24)
  // With rows of 260 pixels, index 5230 means x 30 and y 20. The indices ascend, so the first one
  // lies in the top row; the leftmost column has to be searched for.
  return { x: Math.min(...marked.map((at) => at % width)), y: Math.floor(marked[0]! / width) }
}

test('a headline drawn before the video fonts came is drawn again in them', async () => {
  const driver = await page.context().newCDPSession(page)
  // Requests for fonts are now held back, and the reload makes the page ask for them again.
  await driver.send('Fetch.enable', { patterns: [{ urlPattern: '*.ttf' }] })
  await page.reload()
  await page.waitForFunction('studio.getState().workspaceHydrated')
  await region('scene_headline').waitFor()
  const drawn = () => page.evaluate<string>(`document.querySelector('.stage-canvas').toDataURL()`)
  const inSubstitute = await drawn()
  // Lets go of the held requests. The picture must then change by itself, without any input.
  await driver.send('Fetch.disable')
  await expect.poll(drawn).not.toBe(inSubstitute)
})

test('a click selects what lies under it, also when the inspector opens and the stage moves away', async () => {
  await studio('setInspectorCollapsed(true)')
  // The click opens the inspector, which moves the stage between press and result, and still the
  // headline must be selected.
  await region('scene_headline').click()
  expect([await studio('selectedStageTarget'), await studio('inspectorCollapsed')]).toEqual([
    'scene_headline',
    false,
  ])
  // Measured only now, after the stage has moved.
  const stage = (await page.locator('.stage').boundingBox())!
  await page.mouse.click(stage.x + stage.width / 2, stage.y + 300)
  expect(await studio('selectedStageTarget')).toBe('scene_media')
  // Beside the stage, where a click clears the selection.
  await page.mouse.click(stage.x - 30, stage.y + 300)
  expect(await studio('selectedStageTarget')).toBeNull()
})

test('in a narrow window a drag leaves the stage where it is, and a click leads to the settings', async () => {
  await page.setViewportSize({ width: 1100, height: 700 })
  await page.locator('.panel-right.rail').waitFor()
  const place = async () => (await page.locator('.stage').boundingBox())!.x
  const before = await place()
  const headline = (await region('scene_headline').boundingBox())!
  await region('scene_headline').hover()
  await page.mouse.down()
  // The hover put the pointer on the middle of the headline, so this goes straight down by half
  // its height.
  await page.mouse.move(headline.x + headline.width / 2, headline.y + headline.height, { steps: 4 })
  // Checked while the button is still down: a panel that opened now would pull the stage away from
  // under the pointer.
  expect(await place()).toBe(before)
  await page.mouse.up()
  expect(await studio('newsVisualConfig.elementOffsets')).toHaveProperty('scene_headline')
  await region('scene_headline').click()
  await page.locator('.panel-right [data-stage-field="scene_headline"]:focus').waitFor()
  // The click, unlike the drag, opens the panel on the right, and the stage makes room to the
  // left.
  expect(await place()).toBeLessThan(before)
})

test('Space plays, except on an element of the stage, in a field and behind a dialog', async () => {
  // Tells whether Space started the film and stops it again, so that each press begins from a
  // standing film.
  const press = async () => {
    await page.keyboard.press('Space')
    const plays = await studio('isPlaying')
    await studio('setIsPlaying(false)')
    return plays
  }
  // A tab reacts to Space by itself when it has the focus, yet here the film has to play.
  await page.getByRole('tab', { name: 'Bài Báo' }).focus()
  expect(await press()).toBe(true)
  await region('brand_source').focus()
  // On an element of the stage, Space selects that element instead.
  expect([await press(), await studio('selectedStageTarget')]).toEqual([false, 'brand_source'])
  const title = page.getByRole('textbox', { name: 'Tiêu đề bài báo' })
  await title.focus()
  expect([await press(), await title.inputValue()]).toEqual([false, expect.stringContaining(' ')])
  // Takes the focus out of the field, so that only the dialog can be what holds the key back.
  await page.evaluate(`document.activeElement.blur()`)
  await page.evaluate(`document.body.insertAdjacentHTML('beforeend', '<div role="dialog"></div>')`)
  expect(await press()).toBe(false)
})

test('scenes are copied and deleted, the last one stays', async () => {
  await page.getByRole('button', { name: 'Nhân bản cảnh đang chọn' }).click()
  // The copy stands directly behind its original: the first two scenes show the photo, the other
  // two the clip.
  expect(
    await studio('scenes.map((scene) => scene.mediaPath === studio.getState().scenes[0].mediaPath)'),
  ).toEqual([true, true, false, false])
  // Four scenes and five presses: three delete a scene, and the other two must do nothing.
  for (let press = 0; press < 5; press++) await page.keyboard.press('Delete')
  expect(await studio('scenes.length')).toBe(1)
  expect(await page.getByRole('button', { name: 'Xóa cảnh đang chọn (Phím Delete)' }).isDisabled()).toBe(true)
})
