import { execFileSync, spawn, spawnSync } from 'node:child_process'
import {
  cpSync,
  createReadStream,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs'
import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join, relative } from 'node:path'
import { chromium, type Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest'
import { driverAddress, OWN_PORT, type Studio, startStudio } from './program.ts'

/** An older copy of the program brings itself up to this version, from a maker's site on this machine. */

const ROOT = join(import.meta.dirname, '..')
const OLD_VERSION = '0.9.0'
const { version } = JSON.parse(readFileSync(join(ROOT, 'package.json'), 'utf8'))
const folder = mkdtempSync(join(tmpdir(), 'lumetra-cập nhật '))
const packed = join(folder, 'packed')
const PARTS = [
  'src',
  'workers',
  'scripts',
  'resources',
  'dist',
  'test',
  'vite.config.ts',
  'tsconfig.json',
  'package-lock.json',
]
/** Each test has a copy of the program and a user's folder of its own. */
let copy: string
let userData: string

let server: Server
/** Stands in for the archive, as a damaged download would. */
let damaged = false

beforeAll(async () => {
  execFileSync(process.execPath, [join(ROOT, 'scripts', 'pack-update.ts'), packed], { cwd: ROOT })
  server = createServer((request, response) => {
    const { pathname } = new URL(request.url ?? '/', 'http://x')
    if (pathname === '/downloads/lumetra/update.json')
      return response
        .writeHead(200, { 'content-type': 'application/json' })
        .end(readFileSync(join(packed, 'update.json')))
    if (pathname !== `/downloads/lumetra/patches/lumetra-${version}.zip`) return response.writeHead(404).end()
    if (damaged) return response.end('PK, but no archive')
    createReadStream(join(packed, `lumetra-${version}.zip`)).pipe(response)
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
})
beforeEach(() => {
  const own = mkdtempSync(join(folder, 'bản '))
  copy = join(own, 'Lumetra')
  userData = join(own, 'data')
  for (const part of PARTS) cpSync(join(ROOT, part), join(copy, part), { recursive: true })
  symlinkSync(join(ROOT, 'node_modules'), join(copy, 'node_modules'))
  const manifest = JSON.parse(readFileSync(join(ROOT, 'package.json'), 'utf8'))
  writeFileSync(join(copy, 'package.json'), JSON.stringify({ ...manifest, version: OLD_VERSION }))
  mkdirSync(userData)
})
afterEach(quit)
afterAll(() => {
  server?.close()
  rmSync(folder, { recursive: true, force: true, maxRetries: 10, retryDelay: 500 })
})

/** The back end that names itself in the user's folder; nothing once it has ended. */
function backEnd(): number | undefined {
  try {
    const { pid } = JSON.parse(readFileSync(join(userData, 'instance.json'), 'utf8'))
    process.kill(pid, 0)
    return pid
  } catch {
    return undefined
  }
}

/** Ends the studio of this test, whoever started it. */
async function quit(): Promise<void> {
  const pid = backEnd()
  if (pid) process.kill(pid, 'SIGTERM')
  while (backEnd()) await new Promise((resolve) => setTimeout(resolve, 100))
}

/** The page of the studio that an update opens; what went wrong before it came is no matter. */
async function openedByUpdate(): Promise<Page> {
  for (const end = Date.now() + 120_000; ; ) {
    try {
      const browser = await chromium.connectOverCDP(driverAddress(userData))
      const page = browser.contexts()[0]!.pages()[0]!
      await page.locator('.workspace').waitFor()
      await expect.poll(backEnd).toBeTruthy()
      return page
    } catch (error) {
      if (Date.now() > end) throw error
      await new Promise((resolve) => setTimeout(resolve, 500))
    }
  }
}

function startCopy(): Promise<Studio> {
  const { port } = server.address() as AddressInfo
  const entry = relative(ROOT, join(copy, 'test', 'studio-with-updates.ts'))
  return startStudio(userData, { TEST_UPDATE_PORT: String(port) }, entry)
}

test('a damaged download changes nothing; a whole one brings the new version with all work', {
  timeout: 300_000,
}, async () => {
  const studio = await startCopy()
  const { page } = studio
  await page.evaluate(`lumetraApi.addGeminiApiKeys('AIza-key-A-0001')`)
  await page.getByText('60s', { exact: true }).click()
  await page.getByTitle(/^Phiên bản & Cập nhật/).click()
  const install = page.getByRole('button', { name: `Cập Nhật Ngay v${version}` })

  damaged = true
  await install.click()
  await page.getByRole('alert').getByText('File tải về bị lỗi nên chưa cài gì').waitFor()
  expect(readdirSync(join(copy, '.setup')).filter((name) => name.startsWith('update'))).toEqual([])

  damaged = false
  await install.click()
  await studio.ended
  await studio.browser.close()
  const next = await openedByUpdate()
  const log = readFileSync(join(copy, '.setup', 'update.log'), 'utf8')
  expect(await next.evaluate('lumetraApi.getAppVersion()'), log).toBe(version)
  expect(await next.evaluate('lumetraApi.getCredentialStatus().then((keys) => keys.totalKeys)')).toBe(1)
  expect(await next.getByRole('radio', { name: '60s', checked: true }).count()).toBe(1)
  await expect.poll(() => existsSync(join(copy, '.setup', 'update'))).toBe(false)
})

test('when the new version does not start, the old one opens and says so', async () => {
  const newFiles = join(copy, '.setup', 'update', 'new')
  const workFolder = join(copy, '..', 'work')
  for (const path of [join(newFiles, 'src', 'shell'), workFolder]) mkdirSync(path, { recursive: true })
  writeFileSync(join(newFiles, 'src', 'shell', 'main.ts'), 'process.exit(1)')
  cpSync(join(copy, 'package-lock.json'), join(newFiles, 'package-lock.json'))
  const manifest = readFileSync(join(copy, 'package.json'), 'utf8')
  writeFileSync(join(newFiles, 'package.json'), manifest.replace(OLD_VERSION, '99.0.0'))
  cpSync(join(copy, 'scripts', 'apply-update.mjs'), join(workFolder, 'apply-update.mjs'))
  // It waits for the end of a program that is gone already.
  const { pid } = spawnSync(process.execPath, ['--version'])
  writeFileSync(join(workFolder, 'plan.json'), JSON.stringify({ appPath: copy, newFiles, pid }))

  spawn(process.env.npm_node_execpath!, [join(workFolder, 'apply-update.mjs')], {
    env: {
      ...process.env,
      LUMETRA_HEADLESS: '1',
      LUMETRA_USER_DATA: userData,
      ...OWN_PORT,
    },
    stdio: 'inherit',
  })
  const page = await openedByUpdate()
  await page.getByRole('alert').getByText('Lumetra đã mở lại bản cũ').waitFor()
  expect(await page.evaluate('lumetraApi.getAppVersion()')).toBe(OLD_VERSION)
})
