import { mkdirSync, mkdtempSync, readdirSync, rmSync, utimesSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { expect, test } from 'vitest'
import { removeLeftDrafts } from './left-overs.ts'

test('what a killed program left half-written goes, and nothing else', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'left-overs-'))
  const place = (name: string, isOld = true) => {
    const path = join(folder, name)
    mkdirSync(dirname(path), { recursive: true })
    writeFileSync(path, 'x')
    if (isOld) utimesSync(path, 1e9, 1e9)
  }
  const kept = ['speech-cache/natural-1/lm_tts_1.wav', 'tts-cache/lm_tts_2.wav']
  for (const name of ['tts-cache/draft-1_0.wav', 'speech-cache/shipped/a.wav.tmp', ...kept]) place(name)
  place('tts-cache/draft-2.wav', false)
  await removeLeftDrafts(folder)
  const left = readdirSync(folder, { recursive: true }).map(String)
  expect(left.filter((name) => /\.\w+$/.test(name)).sort()).toEqual([...kept, 'tts-cache/draft-2.wav'].sort())
  rmSync(folder, { recursive: true })
})
