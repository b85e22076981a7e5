import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { DirectorResult } from '../../src/shared/index.ts'
import { type LockedKeyStore, startLockedKeyStore } from '../fakes/key-store.ts'
import { startStudio } from '../program.ts'

const home = mkdtempSync(join(tmpdir(), 'lumetra-khóa '))
const userData = join(home, 'lumetra')
let store: LockedKeyStore
beforeAll(async () => {
  store = await startLockedKeyStore()
  mkdirSync(userData)
  const session = {
    version: 1,
    scenes: [{ id: 's1', displayHeadline: 'Chợ phiên' }],
    isDemoProject: false,
  }
  writeFileSync(join(userData, 'workspace-session.json'), JSON.stringify(session))
  writeFileSync(join(userData, 'gemini-keys.json'), '{"encryptedKeys":["dpapi:AAAA"]}')
})
afterAll(() => {
  store?.stop()
  rmSync(home, { recursive: true, force: true })
})

test('the key store asks for its password, and neither work, script nor closing wait for that', async () => {
  // Only a folder of the user's own is under the care of the system's key store.
  const env = { ...store.env, LUMETRA_USER_DATA: '', XDG_CONFIG_HOME: home, HOME: home, GEMINI_API_KEY: '' }
  const studio = await startStudio(userData, env)
  await studio.page.locator('.scene', { hasText: 'Chợ phiên' }).waitFor()
  await expect.poll(store.questions).toBe(1)

  const request = {
    mode: 'news',
    inputSourceMode: 'article',
    articleTitle: 'Metro số 5',
    articleBodyText: 'Tuyến dài 38 km.',
  }
  const script = (await studio.page.evaluate(
    `lumetraApi.generateDirectorScript(${JSON.stringify(request)})`,
  )) as DirectorResult
  expect(script).toMatchObject({
    ok: true,
    warningMessage: expect.stringContaining(
      'Kho khóa của máy đang khóa nên kịch bản được viết không có AI. Hãy mở khóa rồi tạo lại',
    ),
  })

  await studio.page.evaluate('lumetraApi.closeWindow()').catch(() => {})
  expect(await studio.ended).toBe(0)
  const next = await startStudio(userData, env)
  expect(await next.quit()).toBe(0)
  expect(store.questions()).toBe(2)
})
