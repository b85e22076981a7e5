import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { VoiceCatalogBundle } from '../src/shared/index.ts'
import { openStudioForEachTest } from './studio-page.ts'

/** The voice and music cards as the user works with them. */

let page: Page
openStudioForEachTest({ width: 1480, height: 920 }, (opened) => {
  page = opened
})

const studio = <Answer = unknown>(expression: string) =>
  page.evaluate<Answer>(`studio.getState().${expression}`)
const button = (name: string | RegExp) => page.getByRole('button', { name })
const voiceButton = () => button(/^Giọng đọc:/)
const chosenVoice = () => voiceButton().getAttribute('aria-label')
const listedNames = () => page.getByRole('option').locator('b').allInnerTexts()

/** Tells the page which engines speak here, and which voices were cloned. */
async function equip(clones: { id: string; name: string }[] = []) {
  const catalogue = await studio<VoiceCatalogBundle>('voiceCatalogBundle')
  const status = { ...catalogue.status, edgeReady: true, vieneuNatural: true }
  const omniVoices = clones.map((clone) => ({ ...clone, language: 'vi', gender: 'female', scope: 'user' }))
  const voiceCatalogBundle = JSON.stringify({ ...catalogue, status, omniVoices })
  await page.evaluate(`{
    const voiceCatalogBundle = ${voiceCatalogBundle}
    fakeBridge.answer('getVoiceCatalogBundle', () => voiceCatalogBundle)
    studio.setState({ voiceCatalogBundle })
  }`)
}

test('a voice is found by typing, by kind, by sex and by its star', async () => {
  await voiceButton().click()
  const search = page.getByPlaceholder(/^Tìm nhanh/)
  const news = ['Thảo Nguyên', 'Minh Châu', 'Gia Huy', 'Nhật Minh']
  for (const [typed, names] of [
    ['thoi su', news],
    ['NEWS', news],
    ['nu nam', ['Yến Nhi', 'Trúc Mai', 'Mỹ Hạnh', 'Bảo Ngân']],
  ] as const) {
    await search.fill(typed)
    expect(await listedNames()).toEqual(names)
  }
  await button('Thêm vào Yêu thích').first().click()
  await search.fill('')
  await button('Yêu thích 1').click()
  expect(await listedNames()).toEqual(['Yến Nhi'])
  await button('Bỏ khỏi Yêu thích').click()
  expect(await listedNames()).toHaveLength(25)

  await page.keyboard.press('Escape')
  await page.getByRole('radio', { name: '♀ Nữ (11)' }).click()
  expect(await chosenVoice()).toContain('Nhật Minh')
  await voiceButton().click()
  expect(await listedNames()).toHaveLength(11)
  expect(await page.locator('.picker-row [aria-selected="true"]').count()).toBe(0)
})

test('a clone is made from a recording, chosen like any voice, and its project says when it is gone', async () => {
  await equip()
  await page.evaluate(`studio.getState().setTtsEngine('edge'); studio.getState().setTargetLanguage('en-US')`)
  await button(/^Giọng CPU/).click()
  expect([await studio('ttsEngine'), await studio('targetLanguage')]).toEqual(['vieneu', 'vi-VN'])
  await page.evaluate(`
    fakeBridge.answer('selectCloneAudioFile', () => '/rec/my_voice--take-2.final.wav')
    fakeBridge.answer('processCloneAudio', () => ({ ok: true, tempAudioPath: '/tmp/clean.wav', text: '', duration: 7.5 }))
    fakeBridge.answer('saveCloneVoice', (draft) => ({ ok: true, voice: { ...draft, id: 'clone_9', scope: 'user' } }))
    fakeBridge.answer('deleteCloneVoice', () => ({ ok: true }))
  `)
  await button(/^Nhân Bản Giọng/).click()
  await button(/^Chọn file mẫu/).click()
  await page.getByText('✓ Đã chuẩn hóa mẫu giọng sạch (7.5s · 24kHz mono WAV)').waitFor()
  expect(await page.getByPlaceholder(/^Tên giọng/).inputValue()).toBe('my voice take 2.final')
  // The form waits while she looks at another tab.
  await page.getByRole('tab', { name: /^2\./ }).click()
  await page.getByRole('tab', { name: /^1\./ }).click()
  await button(/^Lưu Giọng Clone/).click()
  await button(/^Giọng đọc: ♀ my voice take 2\.final$/).waitFor()
  expect([await studio('voiceId'), await studio('ttsEngine')]).toEqual(['clone_9', 'vieneu'])

  await button(/^Xóa giọng nhân bản/).click()
  expect(await studio('voiceId')).toBe('clone_9')
  await button(/^Xóa giọng nhân bản/).click()
  await page.getByText('Giọng cũ không còn nên dự án chuyển sang Ngân Hà. Hãy lồng tiếng lại.').waitFor()
  expect(await studio('voiceId')).toBe('Ngân Hà')
})

test('a voice that is gone never gives way to a clone', async () => {
  await equip([{ id: 'clone_1', name: 'Minh Châu' }])
  await page.evaluate(`studio.getState().setVoiceId('Người Cũ', 'vieneu')`)
  await expect.poll(() => studio('voiceId')).toBe('Ngân Hà')
  await page.evaluate(`studio.getState().setVoiceId('Minh Châu', 'vieneu')`)
  await expect.poll(chosenVoice).toContain('Minh Châu · Bắc')
})

test('music: several tracks, an own file, off and on, back to the library, and one undo for each click', async () => {
  const music = () => studio(`customBgmPath + '|' + studio.getState().bgmId + '|' + studio.getState().bgmIds`)
  await button(/^Nhịp Truy Đuổi/).click()
  const search = page.getByPlaceholder(/^Tìm trong/)
  await search.fill('bien dong')
  await page.locator('.tracks').getByText('Biến Động').waitFor()
  expect(await page.locator('.tracks .row').count()).toBe(1)
  await search.fill('voxel')
  await page.locator('.tracks .track-name').click()
  await search.fill('epic-summit')
  await page.locator('.tracks').getByRole('checkbox').check()
  const both = '|tech-voxel|tech-voxel,epic-summit'
  expect(await music()).toBe(both)

  const file = (name: string, hasAudio: boolean) =>
    page.evaluate(`
      fakeBridge.answer('selectAudioFile', () => '/nhac/${name}')
      fakeBridge.answer('probeMediaFiles', ([path]) => [{ path, hasAudio: ${hasAudio} }])
    `)
  await file('im lặng.mp4', false)
  await button('Từ máy').click()
  await page.getByText('File này không có âm thanh dùng được. Hãy chọn file khác.').waitFor()
  expect(await music()).toBe(both)
  await file('của tôi.mp3', true)
  await button('Từ máy').click()
  await button(/của tôi\.mp3/).waitFor()
  await page.getByText('Không tìm thấy file này. Video sẽ không có nhạc nền.').waitFor()
  const musicSwitch = page.getByRole('checkbox', { name: 'Bật hoặc tắt nhạc nền' })
  await musicSwitch.uncheck()
  await musicSwitch.check()
  await button('Quay về kho nhạc có sẵn').click()
  expect(await music()).toBe(both)

  await button(/^Chọn ngẫu nhiên 1 bài/).click()
  expect(await music()).not.toBe(both)
  await page.keyboard.press('Control+z')
  expect(await music()).toBe(both)
})
