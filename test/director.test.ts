import { mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { type DirectorResult, PRIMARY_MODEL, STABLE_MODEL } from '../src/shared/index.ts'
import { type FakeGemini, startFakeGemini } from './fakes/gemini.ts'
import { type Studio, startStudio } from './program.ts'

const SCENE = {
  phase: 'hook',
  displayHeadline: 'Metro <hl>dài 38 km</hl>',
  ttsSpokenText: 'Hà Nội khởi công tuyến metro số 5 vào sáng nay.',
  imageSearchQuery: 'Hanoi metro construction',
  motionStyle: 'blur_3zone',
  isSoundbite: false,
  safetyRedX: false,
}
const ANSWER = {
  projectTitle: 'Hà Nội có thêm metro',
  suggestedSourceLabel: 'NGUỒN: Báo Thủ Đô',
  suggestedDateBadge: '19/12/2025',
  scenes: [SCENE, SCENE],
}

let userData: string
let temp: string
let gemini: FakeGemini
let studio: Studio
/** While it is set, answers take this long. */
let delayMs = 0

beforeAll(async () => {
  userData = mkdtempSync(join(tmpdir(), 'lumetra-đạo diễn '))
  temp = mkdtempSync(join(tmpdir(), 'lumetra-temp-'))
  gemini = await startFakeGemini(() => ({ text: ANSWER, delayMs }))
  studio = await startStudio(userData, {
    TMPDIR: temp,
    GOOGLE_GEMINI_BASE_URL: gemini.address,
    GEMINI_API_KEY: 'AIza-fake-key-0001',
  })
})
afterAll(async () => {
  await studio?.quit()
  await gemini?.stop()
  for (const folder of [userData, temp]) rmSync(folder, { recursive: true, force: true })
})

const write = (modelChoice: string) =>
  studio.page.evaluate(
    `lumetraApi.generateDirectorScript(${JSON.stringify({
      mode: 'news',
      inputSourceMode: 'article',
      modelChoice,
      articleTitle: 'Hà Nội khởi công metro số 5',
      articleBodyText: 'Hà Nội khởi công tuyến metro số 5. Tuyến dài 38 km và có 21 ga.',
    })})`,
  ) as Promise<DirectorResult>

test('the window gets a script offline, by the model, and when the model goes away while it writes', async () => {
  expect(await write('offline_local')).toMatchObject({ ok: true, usedModel: 'Offline Director' })
  expect(gemini.requests).toHaveLength(0)

  const written = await write(STABLE_MODEL)
  expect(written).toMatchObject({ usedModel: STABLE_MODEL, projectTitle: ANSWER.projectTitle })
  expect(written.scenes.map(({ ttsSpokenText }) => ttsSpokenText)).toEqual([
    SCENE.ttsSpokenText,
    SCENE.ttsSpokenText,
  ])

  delayMs = 60_000
  const waiting = write(PRIMARY_MODEL)
  while (gemini.requests.length < 2) await new Promise((resolve) => setTimeout(resolve, 20))
  await gemini.stop()
  const saved = await waiting
  expect(saved.scenes.at(-1)?.ttsSpokenText).toMatch(/Tuyến dài 38 km và có 21 ga\.$/)
  expect(saved.warningMessage).toMatch(/không kết nối được tới Gemini, hãy kiểm tra mạng/)
  expect(readdirSync(temp).filter((name) => name.startsWith('lm_'))).toEqual([])

  const nonsense = (await studio.page.evaluate('lumetraApi.generateDirectorScript(null)')) as DirectorResult
  expect(nonsense).toMatchObject({ ok: false, errorMessage: expect.stringMatching(/^Chưa có nội dung/) })
})
