import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { delimiter, join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { getYtdlpPath, ytdlpVersion } from './ytdlp.ts'

test('the newest downloader counts, of equals the first; each is asked once', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'lumetra-ytdlp-'))
  const place = (name: string, answer: string) => {
    mkdirSync(join(folder, name))
    const file = join(folder, name, 'yt-dlp')
    writeFileSync(file, `#!/bin/sh\necho asked >> "${file}.log"\n${answer}\n`, { mode: 0o755 })
    return file
  }
  const [broken, , newest] = [
    place('broken', 'exit 1'),
    place('old', 'echo 2091.09.30'),
    place('new', 'echo 2091.10.02'),
    place('equal', 'echo 2091.10.02'),
  ]
  const names = ['broken', 'old', 'new', 'equal'].map((name) => join(folder, name))
  vi.stubEnv('PATH', [...names, process.env.PATH].join(delimiter))
  try {
    expect([await getYtdlpPath(), await getYtdlpPath()]).toEqual([newest, newest])
    expect([await ytdlpVersion(newest!), await ytdlpVersion(broken!)]).toEqual(['2091.10.02', ''])
    expect(readFileSync(`${newest}.log`, 'utf8')).toBe('asked\n')
  } finally {
    vi.unstubAllEnvs()
    rmSync(folder, { recursive: true })
  }
})
