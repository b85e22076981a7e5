import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setInstallation } from '../src/host/index.ts'
import { DEFAULT_PRONUNCIATION_CONFIG } from '../src/shared/index.ts'
import {
  applyPronunciationDictionaryForTts,
  loadPronunciationDictConfig,
  savePronunciationDictConfig,
} from '../src/speech/text/index.ts'

/*
 * How long narrations take on their way to the voice, with a full dictionary, and how long texts that are nothing
 * but digits, separators or blanks keep the program busy.
 */

const NEWS =
  'Sáng nay (5/6), giá vàng SJC lên 120 triệu đồng/lượng, tăng 6,5-7% so với quý II/2025; ' +
  'Việt Nam thắng 2-1 lúc 19:30, nhiệt độ 25-32°C. '
const SCENE_LENGTH = 500
const ENTRIES = 500
const LONG = 50_000

const repeated = (text: string, length: number) =>
  text.repeat(Math.ceil(length / text.length)).slice(0, length)
const scene = (index: number) => repeated(`Cảnh ${index}. ${NEWS}`, SCENE_LENGTH)

/** Processor time, so that other programs on the machine don't count. */
function milliseconds(run: () => unknown): number {
  const start = process.cpuUsage()
  run()
  const { user, system } = process.cpuUsage(start)
  return (user + system) / 1000
}
function report(what: string, took: number, limit: number): void {
  console.log(`${took < limit ? 'ok  ' : 'SLOW'} ${what}: ${took.toFixed(1)} ms (at most ${limit})`)
  if (took >= limit) process.exitCode = 1
}

const folder = mkdtempSync(join(tmpdir(), 'bench-narration-'))
setInstallation({
  packaged: false,
  appPath: folder,
  resourcesPath: folder,
  appDataDir: folder,
  userDataDir: folder,
})
try {
  const entries = Array.from({ length: ENTRIES }, (_, index) => ({
    from: `${index % 2 ? 'Thương hiệu' : 'Hãng'} ${index}`,
    to: `tên ${index}`,
  }))
  await savePronunciationDictConfig({ ...DEFAULT_PRONUNCIATION_CONFIG, entries })
  console.log(`${loadPronunciationDictConfig().entries.length} entries in the dictionary`)

  const first = milliseconds(() => applyPronunciationDictionaryForTts(scene(0)))
  console.log(`     first scene after the start, which builds the patterns: ${first.toFixed(1)} ms`)
  const hundred = milliseconds(() => {
    for (let index = 1; index <= 100; index++) applyPronunciationDictionaryForTts(scene(index))
  })
  report('100 scenes', hundred, 500)
  report('one scene', hundred / 100, 5)

  const hard = {
    digits: '9876543210',
    groups: '111,',
    'a digit and blanks': `1${' '.repeat(LONG)}`,
    news: NEWS,
  }
  for (const [what, text] of Object.entries(hard))
    report(
      `${LONG} characters of ${what}`,
      milliseconds(() => applyPronunciationDictionaryForTts(repeated(text, LONG))),
      1000,
    )
} finally {
  rmSync(folder, { recursive: true })
}
