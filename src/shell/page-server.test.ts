import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { get } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { LocalMedia } from './addresses/media-local.ts'
import { PageAccess } from './page-access.ts'
import { startPageServer } from './page-server.ts'

test('requests that the page drops leave no file open, whenever they are dropped', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'lumetra-server-'))
  const film = join(folder, 'phim.mp4')
  writeFileSync(film, Buffer.alloc(4_000_000))
  const media = new LocalMedia()
  const access = new PageAccess()
  const cookie = `${access.cookie.name}=${access.cookie.value}`
  const server = await startPageServer({
    access,
    routes: { '/media-local/': (request) => media.handleMediaLocalRequest(request) },
    page: async () => (_request, response) => response.end(),
    onSocket: () => {},
    onShow: () => true,
  })
  const scrub = (dropAfterMs: number) =>
    new Promise<void>((resolve) => {
      const headers = { host: 'studio.localhost', cookie }
      const path = `/media-local/file?path=${encodeURIComponent(film)}`
      const request = get({ port: server.port, host: '127.0.0.1', path, headers }, (response) =>
        response.pause(),
      )
      request.on('error', () => resolve())
      request.on('close', () => resolve())
      setTimeout(() => request.destroy(), dropAfterMs)
    })
  for (let round = 0; round < 20; round += 1) await Promise.all([0, 1, 2, 3, 5, 8].map(scrub))
  await expect.poll(() => media.openFiles).toBe(0)
  server.stop()
  rmSync(folder, { recursive: true })
})
