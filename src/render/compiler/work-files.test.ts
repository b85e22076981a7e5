import fs, { existsSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test, vi } from 'vitest'
import { WorkFiles } from './work-files.ts'

vi.mock('node:fs', { spy: true })

test('a picture whose name ffmpeg would misread is copied where no link can be made; a clip never is', () => {
  const folder = mkdtempSync(join(tmpdir(), 'lumetra-links-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const refuse = () => {
    throw new Error('another drive')
  }
  vi.mocked(fs.symlinkSync).mockImplementation(refuse)
  vi.mocked(fs.linkSync).mockImplementation(refuse)
  const files = new WorkFiles('job', folder)
  const [photo, clip] = ['my%20dog.png', '50%.mp4'].map((name) => join(tmpdir(), `${process.pid}-${name}`))
  writeFileSync(photo!, 'x')
  onTestFinished(() => rmSync(photo!))
  expect(existsSync(join(folder, files.nameOf(photo!)))).toBe(true)
  expect(files.nameOf(clip!)).toBe(clip)
})
