import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { drawPhoto } from '../../../test/fakes/news-media.ts'
import { type NewsSite, startNewsSite } from '../../../test/fakes/news-site.ts'
import { setInstallation, setNetworkSteps } from '../../host/index.ts'
import { createIntake } from '../index.ts'

/** What the disk answers to the next writes. */
const disk = vi.hoisted(() => ({ code: '' }))
vi.mock('node:fs/promises', async (load) => {
  const real = await load<typeof import('node:fs/promises')>()
  const refusing =
    <A extends unknown[], R>(work: (...args: A) => Promise<R>) =>
    (...args: A) =>
      disk.code && JSON.stringify(args).includes('wx')
        ? Promise.reject(
            Object.assign(new Error(`${disk.code}: write`), { code: disk.code, syscall: 'write' }),
          )
        : work(...args)
  return { ...real, open: refusing(real.open), writeFile: refusing(real.writeFile) }
})

const folder = mkdtempSync(join(tmpdir(), 'lumetra-full-disk-'))
let site: NewsSite
beforeAll(async () => {
  site = await startNewsSite()
  setNetworkSteps(site.network)
  setInstallation({
    packaged: false,
    appPath: '',
    resourcesPath: '',
    appDataDir: folder,
    userDataDir: folder,
  })
})
afterAll(async () => {
  setNetworkSteps({})
  setInstallation(undefined)
  await site.stop()
  rmSync(folder, { recursive: true, force: true })
})

test('a disk that takes nothing ends the harvest, for photos and for clips', async () => {
  const address = 'https://tin-thu.example/day'
  const html = await drawPhoto('đầy')
  site.serve({ address: 'https://tin-thu.example/day.jpg', html, contentType: 'image/jpeg' })
  site.serve({ address, html: '<article><h1>Tin</h1><img src="/day.jpg"></article>' })
  const full = 'Ổ đĩa đã đầy nên chưa lưu được ảnh và video của bài. Hãy giải phóng dung lượng rồi thử lại.'
  const locked = 'Không ghi được vào thư mục dữ liệu của chương trình. Hãy kiểm tra quyền ghi rồi thử lại.'
  const cases = [
    ['ENOSPC', address, full],
    ['EROFS', address, locked],
    ['EACCES', 'https://tin-thu.example/video/clip.mp4', locked],
  ] as const
  for (const [code, from, errorMessage] of cases) {
    disk.code = code
    const found = await createIntake().harvestSourceFromUrl(from)
    disk.code = ''
    expect(found, code).toMatchObject({ ok: false, errorMessage })
  }
})
