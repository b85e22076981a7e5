import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { DEFAULT_PRONUNCIATION_CONFIG } from '../src/shared/index.ts'
import { stopClock } from './page-browser.ts'
import { openStudioForEachTest } from './studio-page.ts'

/** The dialogs of the whole studio on a prepared back end. */

let page: Page
const open = openStudioForEachTest({ width: 1280, height: 800 }, (opened) => {
  page = opened
})

/** Reads a field of the studio, or runs one of its actions. */
const studio = <Answer = unknown>(expression: string) =>
  page.evaluate<Answer>(`studio.getState().${expression}`)
const button = (name: string | RegExp) => page.getByRole('button', { name })
const dialog = () => page.getByRole('dialog')
const sent = (operation: string) => page.evaluate(`fakeBridge.argumentsOf('${operation}')`)

test('the first start asks once for the terms; nothing but accepting leads on', async () => {
  await page.evaluate('localStorage.clear()')
  await open('?new')
  await dialog().getByRole('tab', { name: 'EN' }).click()
  const accept = button('Accept & Continue')
  expect(await accept.isDisabled()).toBe(true)
  await page.keyboard.press('Escape')
  await page.mouse.click(5, 400)
  expect(
    await dialog()
      .getByRole('button', { name: /^Close/ })
      .count(),
  ).toBe(0)
  await dialog().getByRole('checkbox').check()
  await accept.click()
  expect(await dialog().count()).toBe(0)
  const key = 'lumetra.legal.accepted.v1'
  expect(JSON.parse((await page.evaluate<string>(`localStorage.getItem('${key}')`)) ?? '')).toEqual({
    accepted: true,
    version: '2026-11-26-v1',
    acceptedAt: expect.stringMatching(/^\d{4}-.*\.\d{3}Z$/),
  })

  await open('?new&language=en')
  expect(await dialog().count()).toBe(0)
  await studio('setLegalModalOpen(true)')
  await dialog().getByText('Terms version: 2026-11-26-v1 · Accepted').waitFor()
  await page.keyboard.press('Escape')
  expect(await dialog().count()).toBe(0)
})

test('keys are added, tested and removed, and a failure keeps what was typed', async () => {
  await open()
  await page.evaluate(`(() => {
    let keys = ['AIza-a••••••0001', 'AIza-b••••••0002', 'AIza-c••••••0003']
    const status = () => ({ totalKeys: keys.length, hasActiveKey: keys.length > 0, maskedKeys: keys })
    const result = (index, status) =>
      ({ index, masked: keys[index], ok: status === 'valid', status, message: 'Vì sao', latencyMs: 212 })
    studio.getState().setCredentialStatus(status())
    fakeBridge.answer('addGeminiApiKeys', () => { throw new Error('Không tìm thấy Key nào') })
    fakeBridge.answer('testAllGeminiApiKeys', () => [result(0, 'valid'), result(1, 'quota')])
    fakeBridge.answer('removeGeminiApiKeyAt', (at) => { keys = keys.filter((_, i) => i !== at); return status() })
    fakeBridge.answer('clearGeminiApiKeys', () => { keys = []; return status() })
  })()`)
  await button(/^API Key/).click()
  await dialog().getByRole('textbox').fill('xin chào')
  await button('Thêm vào Pool').click()
  await page.getByRole('alert').getByText('Không tìm thấy Key nào').waitFor()
  expect(await dialog().getByRole('textbox').inputValue()).toBe('xin chào')

  await button('Kiểm tra tất cả').click()
  await dialog().getByText('OK · 212ms').waitFor()
  expect(await dialog().getByTitle('Vì sao').allTextContents()).toEqual([' OK · 212ms', ' Hết lượt (429)'])
  // A test that is answered after its key is gone must not mark the key that stands there now.
  await page.evaluate(`fakeBridge.late = fakeBridge.hold('testGeminiApiKey')`)
  await dialog().getByTitle('Kiểm tra Key #1').click()
  await button('Xóa Key #1').dblclick()
  await dialog().getByText('2 Key', { exact: true }).waitFor()
  await page.evaluate(`fakeBridge.late().then((request) => request.answer(
    { index: 0, masked: 'AIza-a••••••0001', ok: true, status: 'valid', message: 'Vì sao', latencyMs: 1 }))`)
  await dialog().getByText('Đang test...').waitFor({ state: 'detached' })
  expect(await dialog().getByTitle('Vì sao').count()).toBe(0)

  await page.keyboard.press('Escape')
  await button('Xóa hết').dblclick()
  await button(/^Bấm lần nữa/).click()
  await dialog().getByText('0 Key (Offline)').waitFor()
  expect(await button('Lưu & Bật AI Online').isEnabled()).toBe(true)
})

test('a wrong key is told although the window has closed by then, and stays', async () => {
  await open()
  await page.evaluate(`(() => {
    const masked = 'AIza-x••••••0009'
    const message = 'Key sai hoặc đã bị vô hiệu hóa.'
    studio.getState().setCredentialStatus({ totalKeys: 0, hasActiveKey: false, maskedKeys: [] })
    fakeBridge.answer('saveGeminiApiKeys', () => ({ totalKeys: 1, hasActiveKey: true, maskedKeys: [masked] }))
    fakeBridge.answer('testAllGeminiApiKeys', () =>
      [{ index: 0, masked, ok: false, status: 'invalid', message, latencyMs: 9 }])
  })()`)
  await button(/^API Key/).click()
  await dialog().getByRole('textbox').fill('AIza-x-sai-0009')
  await button('Lưu & Bật AI Online').click()
  await page.getByRole('alert').getByText('chưa dùng được Key #1. Key sai').waitFor()
  expect(await dialog().count()).toBe(0)
  await button(/^API Key/).click()
  await dialog().getByText('Key lỗi').waitFor()
})

const useDictionary = (config: unknown = DEFAULT_PRONUNCIATION_CONFIG) =>
  page.evaluate(`(() => {
    fakeBridge.answer('getPronunciationDict', () => ({ ok: true, config: ${JSON.stringify(config)} }))
    fakeBridge.answer('previewPronunciationDict', ({ text, config }) =>
      ({ ok: true, input: text, output: config.entries.map((entry) => entry.to).join() }))
    fakeBridge.answer('savePronunciationDict', (config) => ({ ok: true, config }))
  })()`)

test('a word that is still being typed is heard in the test and saved; what it touches is voiced again', async () => {
  await open()
  await useDictionary()
  await page.evaluate(`studio.setState({ scenes: studio.getState().scenes.map((scene, index) => ({ ...scene,
    isSoundbite: false, audioWavPath: '/voice.wav', ttsSpokenText: ['Mua trên SHOPEE.', 'Không mua.'][index] ?? '' })) })`)
  await button('Từ điển phát âm').click()
  await dialog().getByPlaceholder('Từ gốc').fill('shopee')
  await dialog().getByPlaceholder('Cách đọc').fill('Sốp   pi')
  await dialog().getByText('ây ai,Sốp pi,Tích tóc').waitFor()
  // With twenty words typed, a slip beside the dialog must not close it.
  await page.mouse.click(5, 400)
  await button('Lưu từ điển phát âm').click()
  await page.getByText('Đã đánh dấu 1 câu cần tạo lại giọng.').waitFor()
  expect(await dialog().count()).toBe(0)
  const [[saved]] = (await sent('savePronunciationDict')) as [[typeof DEFAULT_PRONUNCIATION_CONFIG]]
  expect(saved.entries).toHaveLength(6)
  expect(saved.entries[1]).toMatchObject({ id: 'preset_shopee', from: 'shopee', to: 'Sốp pi' })
  expect(await studio('scenes.map((scene) => Boolean(scene.audioWavPath))')).toEqual([false, true])
})

test('a double click opens the dictionary and removes one word; the search field stays', async () => {
  await open()
  await useDictionary()
  await button('Từ điển phát âm').dblclick()
  const words = dialog().getByRole('button', { name: 'Xóa từ này' })
  await words.first().dblclick()
  expect(await words.count()).toBe(5)
  expect(await dialog().getByPlaceholder('Tìm nhanh từ').count()).toBe(1)
})

test('a dictionary that is full or was not loaded is not overwritten', async () => {
  await open()
  await button('Từ điển phát âm').click()
  await dialog().getByText('Chưa tải được từ điển').waitFor()
  expect(await button('Lưu từ điển phát âm').isDisabled()).toBe(true)
  await page.keyboard.press('Escape')

  const entries = Array.from({ length: 500 }, (_, index) => ({
    ...DEFAULT_PRONUNCIATION_CONFIG.entries[1],
    id: `u${index}`,
    from: `từ ${index}`,
  }))
  await useDictionary({ ...DEFAULT_PRONUNCIATION_CONFIG, entries })
  await button('Từ điển phát âm').click()
  await dialog().getByPlaceholder('Từ gốc').fill('mới')
  await dialog().getByPlaceholder('Cách đọc').fill('một từ nữa')
  await page.keyboard.press('Enter')
  await page.getByRole('alert').getByText('Từ điển đã đủ 500 từ').waitFor()
  expect(await dialog().getByPlaceholder('Từ gốc').inputValue()).toBe('mới')
})

test('the store page is shown once it says that it is ready; when it stays silent the built-in catalogue comes', async () => {
  const asked: string[] = []
  const ready = `<script>
    addEventListener('message', (event) => { document.body.textContent = event.data.type + ' ' + event.data.lang })
    parent.postMessage({ type: 'qerv-store-ready' }, '*')
  </script>`
  let body = ready
  await page.route('https://vantorelisk.example/**', (route) => {
    asked.push(route.request().url())
    return route.fulfill({ contentType: 'text/html', body: `<body>${body}</body>` })
  })
  await open()
  const shop = button('Cửa hàng hệ sinh thái Vantorelisk')
  await shop.click()
  await page.frameLocator('iframe').getByText('qerv-store-set-lang vi').waitFor()
  expect(asked[0]).toBe(
    'https://vantorelisk.example/app-store?app=lumetra&lang=vi&theme=dark&embed=1&bridge=1',
  )
  await page.keyboard.press('Escape')

  body = 'silent'
  await stopClock(page)
  await shop.click()
  await dialog().getByText('Đang tải VANTORELISK App Store').waitFor()
  await page.clock.runFor(7000)
  expect(await dialog().getByText('Khám phá hệ sinh thái').count()).toBe(0)
  await page.clock.runFor(1500)
  await dialog().getByText('Khám phá hệ sinh thái').waitFor()

  // A page that can't be reached is no reason to wait.
  await page.keyboard.press('Escape')
  await page.unrouteAll()
  await page.route('https://vantorelisk.example/**', (route) => route.abort())
  await shop.click()
  await dialog().getByText('Khám phá hệ sinh thái').waitFor()
})

test('in the catalogue a search leads to a program, and Escape back one step at a time', async () => {
  await open()
  await button('Cửa hàng hệ sinh thái Vantorelisk').click()
  const search = dialog().getByPlaceholder('Tìm ứng dụng...')
  await search.fill('KARAOKE')
  await dialog().getByText('Tìm thấy 1 phần mềm phù hợp').waitFor()
  await search.fill('Lumetra')
  await studio(`setAppVersion('1.4.0')`)
  await dialog().getByText('v1.4.0').first().waitFor()
  await button(/^Mạng xã hội/).click()
  expect(await search.inputValue()).toBe('')
  await dialog().getByRole('button', { name: 'Vantorelisk Planner', exact: true }).click()
  const details = page.getByRole('dialog', { name: 'Vantorelisk Planner' })
  await details.getByText('1 / 5').waitFor()
  await page.keyboard.press('ArrowLeft')
  await page.getByRole('dialog', { name: 'Vantorelisk Insights' }).getByText('5 / 5').waitFor()

  await page.evaluate(`window.open = (url) => { window.opened = url }`)
  await button('Bản macOS').click()
  await button('Đang tải Mac...').waitFor()
  expect(await page.evaluate('window.opened')).toBe(
    'https://vantorelisk.example/downloads/channel-insights/channel-insights_mac.zip',
  )
  await page.keyboard.press('Escape')
  expect(await dialog().count()).toBe(1)
  await page.keyboard.press('Escape')
  expect(await dialog().count()).toBe(0)
})

test('the guide leads to the places that it speaks of, and always opens at its top with all answers folded', async () => {
  await open()
  const guide = button('Hướng dẫn sử dụng')
  await guide.click()
  await button(/^15 /).click()
  const help = page.getByRole('link', { name: 'https://vantorelisk.example/lien-he', exact: true })
  expect(await help.getAttribute('href')).toBe('https://vantorelisk.example/lien-he')
  await button('Mở tất cả').click()
  expect(await dialog().locator('.guide-questions [aria-expanded=true]').count()).toBe(15)
  await page.evaluate('studio.setState({ sourcePanelCollapsed: true, inspectorCollapsed: true })')
  await button(/1\. Tạo Video Từ Clip/).click()
  expect([
    await dialog().count(),
    await studio('inputSourceMode'),
    await studio('sourcePanelCollapsed'),
  ]).toEqual([0, 'video', false])

  await guide.click()
  expect(await dialog().locator('.guide-questions [aria-expanded=true]').count()).toBe(0)
  await button(/^Phụ Đề Karaoke/).click()
  expect([await studio('activeInspectorTab'), await studio('inspectorCollapsed')]).toEqual([
    'graphics',
    false,
  ])
  for (const [way, name] of [
    ['Mở cài đặt Key', /Gemini AI/],
    ['Mở Từ điển phát âm', /Từ điển phát âm/],
    ['Điều khoản & Bản quyền', /Điều khoản/],
  ] as const) {
    await guide.click()
    await button(way).click()
    await page.getByRole('dialog', { name }).getByRole('button', { name: /^Đóng/ }).first().click()
    expect(await dialog().count()).toBe(0)
  }
})

test('an update waits for a running export, and a refusal stands in place of its progress', async () => {
  await open()
  await page.evaluate(`(() => {
    const found = { success: true, hasUpdate: true, currentVersion: '1.0.2', latestVersion: '1.1.0', checkedAt: '' }
    fakeBridge.answer('updaterCheck', () => found)
    fakeBridge.answer('updaterInstall', () => ({ success: false, error: 'Máy này cần cài bản mới bằng tay.' }))
  })()`)
  await button(/^v1\.0\.2$/).click()
  const install = button('Cập Nhật Ngay v1.1.0')
  await install.waitFor()
  await page.evaluate('studio.setState({ isRendering: true })')
  await dialog().getByText('Đang xuất video. Hãy cập nhật sau khi xuất xong.').waitFor()
  expect(await install.isDisabled()).toBe(true)
  await page.evaluate('studio.setState({ isRendering: false })')
  await install.click()
  await dialog().getByText('0%', { exact: true }).waitFor()
  expect(await dialog().getByText('Máy này cần cài bản mới bằng tay.').count()).toBe(2)

  // The bar stays in reach, and a failed check forgets nothing.
  await page.getByRole('tab', { name: 'Video' }).click()
  expect(await studio('inputSourceMode')).toBe('video')
  expect(await dialog().getByText('Bạn đang sử dụng phiên bản').count()).toBe(0)
})

test('no button of the top bar lies under another, at any width', async () => {
  for (const language of ['vi', 'en']) {
    await open(`?language=${language}`)
    await page.evaluate(`studio.setState({ canUndo: true, canRedo: true, undoCount: 80, redoCount: 80,
      updateInfo: { hasUpdate: true }, appVersion: '10.10.10' })`)
    for (let width = 1090; width <= 1680; width += 20) {
      await page.setViewportSize({ width, height: 800 })
      const overlaps = await page.evaluate(`(() => {
        const boxes = [...document.querySelectorAll('.topbar button')].map((one) => one.getBoundingClientRect())
        const isOver = (a, b) => a.right > b.left + 0.5 && b.right > a.left + 0.5 && a.bottom > b.top && b.bottom > a.top
        return boxes.filter((a, at) => a.right > innerWidth || boxes.some((b, other) => other > at && isOver(a, b))).length
      })()`)
      expect([language, width, overlaps]).toEqual([language, width, 0])
    }
  }
})
