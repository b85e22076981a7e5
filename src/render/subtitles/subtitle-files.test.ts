import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, utimesSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { basename, dirname, join } from 'node:path'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { getFfmpegPath, runChild } from '../../host/index.ts'
import { DEFAULT_NEWS_VISUAL_CONFIG, type Scene } from '../../shared/index.ts'
import { prepareSubtitleAssetsForRender, type SubtitleHost } from './subtitle-files.ts'

const THAI_FONT = join(import.meta.dirname, '../../../resources/fonts/scripts/NotoSansThai-Bold.ttf')

const SCENE: Scene = {
  id: 'one',
  index: 0,
  phase: 'hook',
  displayHeadline: '',
  ttsSpokenText: 'Xin chào các bạn.',
  imageSearchQuery: '',
  motionStyle: 'blur_3zone',
  inSec: 0,
  outSec: 0,
  estimatedDurationSec: 4,
  isSoundbite: false,
  bgVideoVolumePercent: 0,
  safetyRedX: false,
}

let root: string
let host: SubtitleHost

beforeEach(() => {
  root = mkdtempSync(join(tmpdir(), 'subtitle-files-'))
  host = {
    fontForText: (text) => ({
      fontPath: THAI_FONT,
      familyName: 'Noto Sans Thai',
      isNonLatin: /[\u0E00-\u0E7F]/.test(text),
    }),
    plainFolder: (name) => {
      mkdirSync(join(root, 'plain', name), { recursive: true })
      return join(root, 'plain', name)
    },
  }
})

afterEach(() => rmSync(root, { recursive: true, force: true }))

function prepare(workName: string, ttsSpokenText = SCENE.ttsSpokenText, enabled = true) {
  const tempWorkDir = join(root, workName)
  mkdirSync(tempWorkDir, { recursive: true })
  return prepareSubtitleAssetsForRender(
    {
      scenes: [{ ...SCENE, ttsSpokenText }],
      subtitleConfig: { enabled },
      newsVisualConfig: DEFAULT_NEWS_VISUAL_CONFIG,
      templateId: 'news_60giay',
      aspectRatio: '9:16',
      tempWorkDir,
    },
    host,
  )
}

/** The picture at 1.0 s of the subtitles over plain blue, and the font that the renderer took. */
async function drawFrame(assPath: string, fontsDir: string) {
  const fontLines: string[] = []
  const filter = `ass=${basename(assPath)}:fontsdir=${basename(fontsDir)},select=eq(n\\,1),format=rgb24`
  const source = ['-f', 'lavfi', '-i', 'color=0x0000FF:s=1080x1920:r=1:d=2']
  const { stdout } = await runChild(
    getFfmpegPath(),
    ['-v', 'verbose', ...source, '-vf', filter, '-f', 'rawvideo', 'pipe:1'],
    { cwd: dirname(assPath), onStderr: (text) => fontLines.push(text) },
  )
  const font = /fontselect: .*-> (.*?)[,\n]/.exec(fontLines.join(''))?.[1]
  const columnsOf = (y: number, isColor: (r: number, g: number, b: number) => boolean) =>
    Array.from({ length: 1080 }, (_, x) => x).filter((x) => {
      const at = (y * 1080 + x) * 3
      return isColor(stdout[at]!, stdout[at + 1]!, stdout[at + 2]!)
    })
  return { font, columnsOf, size: stdout.length }
}

const isYellow = (r: number, g: number, b: number) => r > 220 && g > 170 && g < 225 && b < 80
const isWhite = (r: number, g: number, b: number) => r > 230 && g > 230 && b > 230
const isDrawn = (r: number, g: number, b: number) => r > 12 || g > 12 || b < 243

it.each(['work', "Nguyễn's máy"])(
  'burns in the spoken words, yellow one by one, from the folder "%s"',
  async (name) => {
    // A temporary folder with a difficult name leaves no plain place at all.
    if (name !== 'work') host.plainFolder = () => join(root, name, 'shared')
    const { assSubtitlePath, assFontsDir } = await prepare(name)
    expect(assSubtitlePath).toBe(join(root, name, 'subs.ass'))

    const frame = await drawFrame(assSubtitlePath!, assFontsDir!)
    expect(frame.size).toBe(1080 * 1920 * 3)
    expect(frame.font).toBe('Montserrat-Bold')
    const yellow = frame.columnsOf(1613, isYellow)
    const white = frame.columnsOf(1613, isWhite)
    expect(yellow.length).toBeGreaterThan(10)
    expect(white.length).toBeGreaterThan(10)
    expect(Math.max(...yellow)).toBeLessThan(Math.min(...white))
    for (const y of [0, 960, 1540, 1686, 1919]) expect(frame.columnsOf(y, isDrawn)).toEqual([])
  },
)

it('lets a foreign word change the font of its own line only', async () => {
  const { assSubtitlePath } = await prepare('work', 'Xin chào các bạn. สวัสดี bạn.')
  const lines = readFileSync(assSubtitlePath!, 'utf8').split('\r\n')
  expect(lines.find((line) => line.startsWith('Style: SubtitleText'))).toContain(',Montserrat,')
  const texts = lines.filter((line) => line.includes(',SubtitleText,'))
  expect(texts.map((line) => line.includes('\\fnNoto Sans Thai\\fs'))).toEqual([false, true])
})

it('brings a font for a script that the subtitle fonts lack', async () => {
  const { assSubtitlePath, assFontsDir } = await prepare('work', 'สวัสดีครับ')
  expect(readdirSync(assFontsDir!)).toEqual(['UnicodeSubNotoSansThai-Bold.ttf'])
  const frame = await drawFrame(assSubtitlePath!, assFontsDir!)
  expect(frame.font).toContain('NotoSansThai')
  expect(frame.columnsOf(1613, isYellow).length).toBeGreaterThan(10)
})

it('uses the shared plain folders for a difficult path and tidies them', async () => {
  const shared = host.plainFolder('subtitles')
  const age = (name: string, hours: number) => {
    writeFileSync(join(shared, name), '')
    const time = Date.now() / 1000 - hours * 3600
    utimesSync(join(shared, name), time, time)
  }
  age('old.ass', 3)
  age('young.ass', 1)
  age('old.txt', 3)

  const { assSubtitlePath } = await prepare('Máy tính')
  expect(dirname(assSubtitlePath!)).toBe(shared)
  expect(basename(assSubtitlePath!)).toMatch(/^lumetra_sub_\d+_[a-z0-9]{1,5}\.ass$/)
  expect(readdirSync(shared).sort()).toEqual([basename(assSubtitlePath!), 'old.txt', 'young.ass'])
  expect(readdirSync(join(root, 'Máy tính'))).toEqual([])
})

it('touches no folder when subtitles are off', async () => {
  expect(await prepare('work', undefined, false)).toEqual({ srtContent: '', cues: [] })
  expect(readdirSync(join(root, 'work'))).toEqual([])
})

it('says what to do when the folder cannot be written', async () => {
  writeFileSync(join(root, 'work'), 'a file where the folder should be')
  await expect(
    prepareSubtitleAssetsForRender(
      {
        scenes: [SCENE],
        newsVisualConfig: DEFAULT_NEWS_VISUAL_CONFIG,
        templateId: 'news_60giay',
        aspectRatio: '9:16',
        tempWorkDir: join(root, 'work'),
      },
      host,
    ),
  ).rejects.toThrow('Không ghi được phụ đề. Hãy kiểm tra quyền ghi')
})
