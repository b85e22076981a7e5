import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { stopClock } from './page-browser.ts'
import { openStudioForEachTest } from './studio-page.ts'

let page: Page
openStudioForEachTest({ width: 1480, height: 920 }, (opened) => {
  page = opened
})

/** Reads a field of the studio, or runs one of its actions. */
const studio = <Answer = unknown>(expression: string) =>
  page.evaluate<Answer>(`studio.getState().${expression}`)
const set = (fields: Record<string, unknown>) => page.evaluate(`studio.setState(${JSON.stringify(fields)})`)
const callsOf = (operation: string) =>
  page.evaluate<{ args: never[] }[]>(`fakeBridge.calls.filter((call) => call.operation === '${operation}')`)

test('what is picked on the stage can be changed at once, also in a folded panel or section', async () => {
  await studio('setActiveInspectorTab("graphics")')
  await page.getByRole('button', { name: 'Tiêu Đề Cảnh, Nhãn Góc & Chạy Chữ' }).click()
  await studio('toggleInspectorCollapsed()')
  await stopClock(page)
  await studio('selectStageTarget("scene_headline")')
  const headline = page.getByRole('textbox', { name: 'Tiêu đề hiển thị' })
  const focused = () => page.evaluate('document.activeElement?.dataset.stageField')
  await expect.poll(focused).toBe('scene_headline')
  const marked = page.locator('.is-target')
  await marked.waitFor()

  // The same pick again counts anew; 1.6 s after it the mark goes.
  await page.clock.runFor(1000)
  await page.getByRole('textbox', { name: 'Nhãn góc' }).focus()
  await studio('selectStageTarget("scene_headline")')
  await expect.poll(focused).toBe('scene_headline')
  await page.clock.runFor(1000)
  expect(await marked.count()).toBe(1)
  await page.clock.runFor(600)
  await marked.waitFor({ state: 'detached' })
  await headline.fill('MÙA BIỂN MÂY')
  expect(await studio('scenes[0].displayHeadline')).toBe('MÙA BIỂN MÂY')

  // What has no text field of its own leads to what decides its look or its words.
  for (const [target, section] of [
    ['background', 'Lớp Nền Studio'],
    ['subtitle', 'Mẫu phụ đề'],
  ]) {
    await studio(`selectStageTarget("${target}")`)
    await marked.filter({ hasText: section }).waitFor()
  }
  await page.clock.resume()
})

test('a double click ticks, unfolds and opens as a single one does; steps take both', async () => {
  await page.getByText('Tự tìm đủ ảnh khớp từng câu').dblclick()
  expect(await studio('enrichRelatedMedia')).toBe(false)
  for (const name of [/^Nhân Bản Giọng Nói Mới/, /^Ngôn ngữ thuyết minh/]) {
    const button = page.getByRole('button', { name })
    await button.dblclick()
    expect(await button.getAttribute('aria-expanded')).toBe('true')
  }
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: /^Phóng to khung hình/ }).dblclick()
  expect(await studio('stageZoomPercent')).toBe(130)
  // The stage lies under the card, which is gone by the second click.
  await set({ isGuideModalOpen: true })
  await page.getByRole('button', { name: /^Phụ Đề Karaoke/ }).dblclick()
  expect(await studio('selectedStageTarget')).toBe(null)
  expect(await studio('activeInspectorTab')).toBe('graphics')
})

test('she types on in the name of her channel when the first article arrives', async () => {
  await studio('setActiveInspectorTab("graphics")')
  const name = page.getByRole('textbox', { name: 'Tên kênh (Badge)' })
  await name.selectText()
  await page.keyboard.type('TIN ')
  await studio('addBatchUrlsFromMultiline("https://bao.example/1")')
  await expect.poll(() => studio('activeQueueJobId')).not.toBe(null)
  await page.keyboard.type('VÙNG CAO')
  expect(await name.inputValue()).toBe('TIN VÙNG CAO')
})

test('a number that she empties, looks up elsewhere and types anew replaces the former one', async () => {
  await studio('setActiveInspectorTab("graphics")')
  await studio('updateNewsVisualConfig({ bottomTickerText: "GỌI 0902 222 222" })')
  const number = page.getByRole('textbox', { name: 'Nguồn / Dòng góc' })
  for (const text of ['0902 222 222', '', '0933', '0933 333 333']) {
    await number.fill(text)
    await number.blur()
  }
  expect(await studio('newsVisualConfig.bottomTickerText')).toBe('GỌI 0933 333 333')
})

test('a field of the selected scene stops the video, and no undo in it brings what another scene had', async () => {
  const [demo] = await studio<Record<string, unknown>[]>('scenes')
  const scenes = [0, 1].map((index) => ({ ...demo, id: `s${index}`, index, displayHeadline: `Tựa ${index}` }))
  await set({ scenes, isDemoProject: false })
  const cards = page.locator('.scene-pick')
  for (const [tab, name] of [
    ['graphics', 'Tiêu đề hiển thị'],
    ['template', 'Thời lượng hiển thị cảnh'],
  ]) {
    await studio(`setActiveInspectorTab("${tab}")`)
    const field = page.getByRole('textbox', { name })
    for (const place of [0, 1]) {
      await cards.nth(place).click()
      await field.fill('8')
    }
    await cards.first().click()
    await studio('setIsPlaying(true)')
    await field.press('Control+z')
    expect([await studio('isPlaying'), await field.inputValue()], name).toEqual([false, '8'])
  }
})

test('the length of a commentary: looking changes nothing, everything typed means a length', async () => {
  await page.getByRole('tab', { name: 'Video' }).click()
  await page.getByRole('radio', { name: 'Full' }).click()
  const seconds = page.getByRole('textbox', { name: 'Số giây' })
  await seconds.click()
  await page.keyboard.press('Tab')
  expect(await studio('targetDurationPreset')).toBe('full_video')
  for (const [typed, length] of [
    ['abc', 45],
    ['37.4', 37],
    ['300', 240],
    ['7', 15],
    ['60', 60],
    ['', 15],
  ] as const) {
    await seconds.fill(typed)
    await page.keyboard.press('Enter')
    await page.keyboard.press('Tab')
    expect([await studio('targetDurationPreset'), await studio('customDurationSec')], typed).toEqual([
      'custom',
      length,
    ])
  }
})

test('a refused output folder says why, and the old one is back', async () => {
  await page.evaluate(
    `fakeBridge.answer('saveOutputDirPreference', () => { throw new Error('Không ghi được vào ổ Z. Hãy chọn thư mục khác.') })`,
  )
  const folder = page.getByRole('textbox', { name: 'Lưu:' })
  await folder.fill('"Z:\\Video."')
  await page.keyboard.press('Enter')
  await page.getByRole('alert').filter({ hasText: 'Không ghi được vào ổ Z.' }).waitFor()
  expect(await folder.inputValue()).toBe('/home/lumetra/Videos/Lumetra')
  expect(await callsOf('saveOutputDirPreference')).toMatchObject([{ args: ['Z:\\Video'] }])
})

test('a project whose engine cannot speak here gets the CPU voice by one click', async () => {
  await set({ ttsEngine: 'edge', voiceId: 'vi-VN-HoaiMyNeural' })
  await page.getByRole('button', { name: 'Dùng giọng CPU' }).click()
  expect([await studio('ttsEngine'), await studio('voiceId')]).toEqual(['vieneu', 'Nhật Minh'])
  await page.getByText('Giọng Edge: Cần chạy npm run voices').waitFor({ state: 'detached' })

  const catalogue = await studio<{ status: object }>('voiceCatalogBundle')
  await set({ voiceCatalogBundle: { ...catalogue, status: { ...catalogue.status, vieneuReady: false } } })
  await page.getByText('Giọng CPU: Cần cài Python 3 và espeak-ng').waitFor()
  expect(await page.getByRole('button', { name: 'Dùng giọng CPU' }).count()).toBe(0)
})

test('a new online voice stays chosen while its list is missing, and every narration stays', async () => {
  const catalogue = await studio<{ status: object }>('voiceCatalogBundle')
  const demo = await studio<Record<string, unknown>[]>('scenes')
  const scenes = demo.map((scene) => ({ ...scene, audioWavPath: '/a.wav' }))
  const voiceCatalogBundle = { ...catalogue, status: { ...catalogue.status, edgeReady: true } }
  await set({ scenes, ttsEngine: 'edge', voiceId: 'vi-VN-MoiNeural', voiceCatalogBundle, liveEdgeVoices: [] })
  await page.getByRole('button', { name: /^Giọng đọc: Moi · VN$/ }).waitFor()
  const voice = {
    id: 'vi-VN-MoiNeural',
    name: 'Moi (Nam)',
    gender: 'male',
    languageCode: 'vi-VN',
    locale: 'vi-VN',
  }
  await set({ liveEdgeVoices: [voice] })
  await page.getByRole('button', { name: 'Giọng đọc: ♂ Moi · VN' }).waitFor()
  expect(await studio('voiceId')).toBe('vi-VN-MoiNeural')
  expect(await studio('scenes')).toEqual(scenes)
})

test('only the corrected line is voiced again, and Escape keeps what was typed', async () => {
  const demo = await studio<Record<string, unknown>[]>('scenes')
  const scenes = ['a', 'b'].map((id, index) => ({ ...demo[0], id, index, audioWavPath: `/${id}.wav` }))
  await set({ scenes, isDemoProject: false, isScriptModalOpen: true })
  await page.getByRole('textbox', { name: 'Lời đọc' }).nth(1).fill('Câu đã sửa.')
  await page.evaluate(`fakeBridge.answer('synthesizeScenesBatchTts', ({ scenes }) => ({
    ok: true,
    results: scenes.map(({ id }) => ({ ok: true, sceneId: id, wavPath: '/new.wav' })),
    updatedScenes: scenes.map((scene) => ({ ...scene, audioWavPath: '/new.wav', measuredAudioSec: 2 })),
  }))`)
  await page.getByRole('button', { name: 'Tạo giọng câu sửa (1)' }).click()
  await expect.poll(() => studio('scenes.map((scene) => scene.audioWavPath)')).toEqual(['/a.wav', '/new.wav'])
  await page.keyboard.press('Escape')
  expect(await page.getByRole('dialog').count()).toBe(0)
  expect(await studio('scenes[1].ttsSpokenText')).toBe('Câu đã sửa.')
})

test('a typed script becomes lines over the clips; its draft outlives the window', async () => {
  await studio('setInputSourceMode("video")')
  await set({
    assets: [{ id: 'clip', kind: 'video', path: '/clip.mp4', name: 'clip', duration: 12 }],
    isScriptModalOpen: true,
  })
  const draft = page.getByRole('textbox', { name: /Tự nhập kịch bản/ })
  await draft.fill('Câu một.\nCâu hai.')
  await page.keyboard.press('Escape')
  await studio('setScriptModalOpen(true)')
  expect(await draft.inputValue()).toBe('Câu một.\nCâu hai.')
  await page.getByRole('button', { name: 'Dùng kịch bản tự nhập' }).click()
  await page.getByRole('textbox', { name: 'Lời đọc' }).nth(1).waitFor()
  expect(await studio('scenes.map((scene) => [scene.ttsSpokenText, scene.inSec, scene.outSec])')).toEqual([
    ['Câu một.', 0, 6],
    ['Câu hai.', 6, 12],
  ])
})

test('an article that waits as a link is read once when its script is opened', async () => {
  await page.evaluate(`fakeBridge.answer('harvestSourceFromUrl', ({ url }) => ({
    ok: true, sourceUrl: url, sourceKind: 'article', title: 'Chợ phiên', siteName: '', publishedDateText: '',
    cleanBodyText: 'Chợ họp từ sáng sớm.', assets: [],
  }))`)
  await studio('addBatchUrlsFromMultiline("https://bao.example/cho")')
  for (const _time of [1, 2]) {
    await page.getByRole('button', { name: 'Kịch bản', exact: true }).click()
    await expect
      .poll(() => page.getByRole('textbox', { name: 'Kịch Bản Gốc' }).inputValue())
      .toBe('Chợ họp từ sáng sớm.')
    await page.keyboard.press('Escape')
  }
  expect(await callsOf('harvestSourceFromUrl')).toHaveLength(1)
})
