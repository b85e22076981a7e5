import { mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, relative } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { drawPhoto } from '../../../test/fakes/news-media.ts'
import { type NewsSite, startNewsSite } from '../../../test/fakes/news-site.ts'
import { setNetworkSteps } from '../../host/index.ts'
import { downloadRemoteImage } from './download-picture.ts'

const folder = mkdtempSync(join(tmpdir(), 'lumetra-pictures-'))
let site: NewsSite
beforeAll(async () => {
  site = await startNewsSite()
  setNetworkSteps(site.network)
})
afterAll(async () => {
  setNetworkSteps({})
  await site.stop()
  rmSync(folder, { recursive: true })
})

test('gives the path of a picture that is large enough, and nothing when the server has none', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const html = await drawPhoto('tải')
  site.serve({ address: 'https://tin-thu.example/tai.jpg', html, contentType: 'image/jpeg' })
  site.services = ({ pathname }) => (pathname === '/ban.jpg' ? { status: 503 } : undefined)
  const page = new URL('https://tin-thu.example/bai')
  const get = (name: string, minBytes?: number) => downloadRemoteImage(name, page, folder, 'anh', minBytes)
  expect(relative(folder, (await get('tai.jpg')) ?? '')).toMatch(/^anh_\w{6}\.jpg$/)
  expect(await get('tai.jpg', html.length + 1)).toBeUndefined()
  expect(await get('ban.jpg')).toBeUndefined()
  expect(readdirSync(folder)).toHaveLength(1)
})
