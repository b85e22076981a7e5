import { execFileSync } from 'node:child_process'
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openStudioForEachTest } from './studio-page.ts'

const folder = mkdtempSync(join(tmpdir(), 'lumetra-look-'))
const logo = join(folder, 'logo.png')

let page: Page

beforeAll(() => {
  execFileSync('ffmpeg', ['-v', 'error', '-f', 'lavfi', '-i', 'color=red:s=64x64', '-frames:v', '1', logo])
})
afterAll(() => rmSync(folder, { recursive: true, force: true }))
// The smallest window.
openStudioForEachTest({ width: 1200, height: 740 }, (opened) => {
  page = opened
})

const studio = <Answer = unknown>(expression: string) =>
  page.evaluate<Answer>(`studio.getState().${expression}`)
const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click()
const choose = (name: string) => page.getByRole('radio', { name, exact: true }).click()

test('a backdrop is found, chosen and faded; each kind comes back as it was left', async () => {
  await studio('setActiveInspectorTab("template")')
  const background = (field: string) => studio(`customOverlay.background.${field}`)
  await choose('100 Mẫu Nền')
  await page.getByRole('textbox', { name: /^Tìm mẫu nền/ }).fill('#11')
  await page.getByRole('heading', { name: 'Lớp Nền Studio' }).waitFor()
  await press(/^#11 /)
  await choose('Đậm rõ 62%')
  expect([await background('presetId'), await background('fadeReachPercent')]).toEqual([
    'bg_11_wallstreet_bull_emerald',
    62,
  ])
  // Without any file of hers nothing shows; a cancelled dialog and a damaged file change nothing.
  await choose('Tự Thêm')
  await page.evaluate(`fakeBridge.answer('selectCustomBackgroundFile', () => null)`)
  await press('Thêm Ảnh / Video')
  await page.evaluate(`fakeBridge.answer('selectCustomBackgroundFile', () => '/nen/BIỂN.MOV')
    fakeBridge.answer('probeMediaFiles', () => [])`)
  await press('Thêm Ảnh / Video')
  expect(await studio('customBackgroundLibrary')).toEqual([])
  await page.evaluate(`fakeBridge.answer('probeMediaFiles', () => [{ kind: 'video' }])`)
  await press('Thêm Ảnh / Video')
  await page.getByText('Đã thêm & bật nền video: BIỂN.MOV').waitFor()
  expect(await background('customMediaKind')).toBe('video')
  await choose('Tắt Nền')
  await choose('Tự Thêm')
  expect(await background('customMediaPath')).toBe('/nen/BIỂN.MOV')
  await choose('100 Mẫu Nền')
  expect(await background('presetId')).toBe('bg_11_wallstreet_bull_emerald')
})

test('the wheel passes the grid of backdrops unless the pointer went there', async () => {
  await studio('setActiveInspectorTab("template")')
  await choose('100 Mẫu Nền')
  const panel = page.locator('.panel-right .panel-body')
  const grid = page.locator('.backdrop-grid')
  const scrolled = (box: string) => page.evaluate<number>(`document.querySelector('${box}').scrollTop`)
  const { x, y } = (await panel.boundingBox())!
  await page.mouse.move(x + 150, y + 150)
  for (let turn = 0; turn < 40; turn++) await page.mouse.wheel(0, 100)
  const isAtEnd = () =>
    page.evaluate(`(({ scrollTop, clientHeight, scrollHeight }) => scrollTop + clientHeight >= scrollHeight - 1)(
      document.querySelector('.panel-right .panel-body'))`)
  await expect.poll(isAtEnd).toBe(true)
  expect(await scrolled('.backdrop-grid')).toBe(0)
  await grid.hover()
  await page.mouse.move(x + 160, y + 250, { steps: 3 })
  await page.mouse.wheel(0, 200)
  await expect.poll(() => scrolled('.backdrop-grid')).toBeGreaterThan(0)
})

const placeOf = async (target: string) =>
  (await page.locator(`.stage [data-stage-target="${target}"]`).boundingBox())!

async function chooseLogo(): Promise<void> {
  await studio('setActiveInspectorTab("graphics")')
  const dataUrl = `data:image/png;base64,${readFileSync(logo).toString('base64')}`
  await page.evaluate(`fakeBridge.answer('selectBrandImageFile', () => ${JSON.stringify(logo)})
    fakeBridge.answer('readImageDataUrl', () => ${JSON.stringify(dataUrl)})`)
  await press('Chọn Ảnh Logo (PNG)')
  await page.getByText('Đã gắn Logo kênh: logo.png').waitFor()
}

test('a new logo covers neither the headline nor the name of the channel, also in another shape', async () => {
  await studio('setSelectedTemplateId("news_headline_top")')
  await chooseLogo()
  const isBelowTexts = async () => {
    const { y } = await placeOf('static_logo')
    const above = await Promise.all(['scene_headline', 'brand_channel'].map(placeOf))
    return above.every((text) => y > text.y + text.height)
  }
  const height = () => studio<number>('customOverlay.staticLogo.posYPercent')
  expect(await isBelowTexts()).toBe(true)
  const first = await height()
  await choose('16:9')
  await expect.poll(isBelowTexts).toBe(true)
  await choose('9:16')
  await expect.poll(height).toBe(first)
  // The next film has longer headlines.
  await page.evaluate(`studio.setState(({ scenes }) => ({
    scenes: scenes.map((scene) => ({ ...scene, displayHeadline: 'CHỢ NỔI MỞ LẠI SAU HAI NĂM '.repeat(4) })),
  }))`)
  await expect.poll(isBelowTexts).toBe(true)
  await choose('16:9')
  await expect.poll(isBelowTexts).toBe(true)
  await choose('9:16')
  // What she moved stays.
  await studio('updateStaticLogo({ posYPercent: 60 })')
  await choose('16:9')
  await expect.poll(() => studio('aspectRatio')).toBe('16:9')
  expect(await height()).toBe(60)
})

test('what she puts on a clip before its script is clear of all texts that come later', async () => {
  const write = (scriptText: string, narrationMode: string) =>
    studio(`applyManualVideoScript(${JSON.stringify({ scriptText, narrationMode })})`)
  await studio('setInputSourceMode("video")')
  await studio(
    `addBatchVideoFiles([{ id: 'c', kind: 'video', path: '/c.mp4', name: 'c.mp4', duration: 20 }])`,
  )
  await studio('setVideoNarrationMode("hook_then_original")')
  await studio('setSelectedTemplateId("sales_blue_map")')
  await studio('setAspectRatio("1:1")')
  await chooseLogo()
  await studio('selectStageTarget("static_text")')
  await page.getByRole('checkbox', { name: 'Bật Chữ Dán Trên Video' }).click()

  await write('Son lì giá 179k.', 'hook_then_original')
  await page.evaluate('studio.getState().selectScene(studio.getState().scenes[1].id)')
  const channel = await placeOf('brand_channel')
  expect((await placeOf('static_logo')).y).toBeGreaterThan(channel.y + channel.height)

  await write('Son lì giá 179k, màu lên chuẩn ngay lần đầu.\nGọi ngay.', 'full_commentary')
  const isTextFree = async () => {
    const text = await placeOf('static_text')
    const others = [
      await placeOf('scene_headline'),
      (await page.locator('.stage-subtitle-line').boundingBox())!,
    ]
    return others.every(({ y, height }) => text.y >= y + height || text.y + text.height <= y)
  }
  await expect.poll(isTextFree).toBe(true)
  await studio('setActiveInspectorTab("template")')
  await page.getByRole('button', { name: /Review Chia Đôi/ }).click()
  await expect.poll(isTextFree).toBe(true)
})

test('a logo is attached only when it can be shown; one click on the stage leads to it', async () => {
  await studio('setActiveInspectorTab("graphics")')
  const pick = async (path: string, answer: string | null) => {
    await page.evaluate(`fakeBridge.answer('selectBrandImageFile', () => ${JSON.stringify(path)})
      fakeBridge.answer('readImageDataUrl', () => ${JSON.stringify(answer)})`)
    await press('Chọn Ảnh Logo (PNG)')
  }
  const dataUrl = (bytes: Buffer) => `data:image/png;base64,${bytes.toString('base64')}`
  await pick(logo, dataUrl(readFileSync(logo)))
  await page.getByText('Đã gắn Logo kênh: logo.png').waitFor()
  for (const answer of [null, dataUrl(Buffer.from('no picture'))]) {
    await pick('/anh/hỏng.png', answer)
    await page.getByText('Không đọc được ảnh “hỏng.png”.').waitFor()
    await studio('setStatusToast(null)')
  }
  expect(await studio('customOverlay.staticLogo')).toMatchObject({ enabled: true, logoPath: logo })

  await page.getByRole('tab', { name: 'Chạy Nảy' }).click()
  await press('Dùng Logo')
  expect(await studio('customOverlay.bouncingLogo')).toMatchObject({ enabled: true, logoPath: logo })
  await studio('selectStageTarget("static_text")')
  await expect.poll(() => page.evaluate('document.activeElement?.dataset.stageField')).toBe('static_text')
  await press('CTA Đáy')
  await press('Hộp Cam Nổi Bật')
  expect(await studio('customOverlay.staticText')).toMatchObject({
    enabled: true,
    content: 'NHẬP VĂN BẢN CỦA BẠN',
    fontSize: 46,
    boxWidthPercent: 86,
    bgColor: '#EA580C',
  })
})

test('a subtitle style is chosen, kept and put back; a refused storage is told', async () => {
  await studio('setActiveInspectorTab("graphics")')
  const stored = () =>
    page.evaluate(
      '[localStorage.lumetra_video_subtitle_preset_v1, localStorage.lumetra_video_subtitle_config_v1]',
    )
  const style = async (name: string | RegExp) => {
    await press(/^Mẫu phụ đề/)
    await page.getByRole('option', { name }).click()
  }
  await style(/^Tin mới Bold Punch Viral/)
  expect(await studio('subtitleConfig.uppercase')).toBe(true)
  await press('Mặc định')
  await style(/Cinema Yellow/)
  await press('Lưu mẫu')
  await page.getByRole('button', { name: 'Đã lưu' }).waitFor()
  expect(await stored()).toEqual([
    'cinema_sub',
    '{"enabled":true,"mode":"karaoke_word","fontFamily":"Inter","fontSize":44,"primaryColorHex":"#FFF9C4","highlightColorHex":"#FFEE58","outlineColorHex":"#000000","outlineWidth":2,"bgBoxOpacity":0,"posYPercent":72,"maxWordsPerLine":5,"uppercase":false,"exportSrtSidecar":true}',
  ])
  await press('Mặc định')
  await page.getByRole('button', { name: 'Mẫu phụ đề (16 mẫu): Không theo mẫu' }).waitFor()
  expect(await studio('subtitleConfig')).toMatchObject({
    fontFamily: 'Montserrat',
    outlineWidth: 4,
    bgBoxOpacity: 48,
  })
  expect(await page.evaluate('Object.keys(localStorage).filter((key) => key.includes("subtitle"))')).toEqual(
    [],
  )

  await page.getByRole('button', { name: 'Lưu mẫu' }).waitFor()
  await page.evaluate('Storage.prototype.setItem = () => { throw new Error("full") }')
  await press('Lưu mẫu')
  await page.getByText('Chưa lưu được mẫu phụ đề. Hãy thử lại.').waitFor()
  expect(await page.getByRole('button', { name: 'Đã lưu' }).count()).toBe(0)
})

test('under a headline of four lines the subtitle stands where its card says, clear of the text on the video', async () => {
  const headline =
    'CẦU MỚI QUA SÔNG THÔNG XE SAU BA NĂM THI CÔNG, HÀNG NGHÌN NGƯỜI DÂN HAI BỜ ĐỔ RA XEM TỪ SÁNG SỚM'
  const [scene] = await studio<Record<string, unknown>[]>('scenes')
  const scenes = [{ ...scene, phase: 'hook', displayHeadline: headline }]
  await page.evaluate(`studio.setState(${JSON.stringify({ scenes, selectedTemplateId: 'news_60giay' })})`)
  await studio('setActiveInspectorTab("graphics")')
  await studio('selectStageTarget("static_text")')
  await press('CTA Đáy')
  const top = async () =>
    Number.parseFloat((await page.locator('.stage-subtitle').getAttribute('style'))!.split('top: ')[1]!)
  await expect.poll(top).toBeGreaterThan(84.5)
  await page.getByText(`Mẫu này giữ phụ đề ở ${Math.round(await top())}%`).waitFor()
  const line = (await page.locator('.stage-subtitle-line').boundingBox())!
  const text = (await page.locator('.stage-free-box.is-static_text').boundingBox())!
  expect(text.y).toBeGreaterThanOrEqual(line.y + line.height)
})

test('photos from the web come to the scene that asked, or at least into the bin', async () => {
  await studio('setActiveInspectorTab("template")')
  const photo = {
    id: 'p',
    path: '/web/1.jpg',
    name: '1.jpg',
    kind: 'image',
    width: 800,
    height: 600,
    duration: 0,
  }
  const scenes = await studio<Record<string, unknown>[]>('scenes')
  const search = async () => {
    await page.evaluate(`window.nextSearch = fakeBridge.hold('searchWebBroll')`)
    await page.getByRole('button', { name: 'Tìm Ảnh Web Cho Cảnh Này' }).click()
    await page.evaluate('nextSearch().then((request) => { window.asked = request })')
    await page.waitForFunction('window.asked')
  }
  const answer = () => page.evaluate(`asked.answer([${JSON.stringify(photo)}]); window.asked = null`)
  await search()
  expect(await page.evaluate('asked.args[0]')).toMatchObject({
    query: 'NÓNG: TRIỆT PHÁ ĐƯỜNG DÂY XUYÊN BIÊN GIỚI THU GIỮ HÀNG LOẠT TANG',
    maxImages: 5,
    selectBestOne: true,
  })
  await studio(`selectScene("${scenes[1]!.id}")`)
  await answer()
  await page.getByText('Đã gán ảnh mới từ web cho Cảnh #1 (+1 vào kho).').waitFor()
  expect(await studio('scenes.map((scene) => scene.mediaPath)')).toEqual(['/web/1.jpg', undefined])

  await search()
  await studio(`removeScene("${scenes[1]!.id}")`)
  await answer()
  await page.getByText('Đã thêm 1 ảnh vào kho.').waitFor()
})
