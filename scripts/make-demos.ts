import { mkdir, mkdtemp, rm, stat, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Browser, Page } from 'playwright-core'
import { detectHardwareEncoders, probeMediaFile, setInstallation } from '../src/host/index.ts'
import { startRender } from '../src/render/index.ts'
import {
  buildTimelineSubtitleCues,
  DEFAULT_SUBTITLE_CONFIG,
  type DemoVideoFacts,
  type Scene,
  type SceneOverlayPng,
} from '../src/shared/index.ts'
import { startSpeech } from '../src/speech/index.ts'
import { launchPageBrowser } from '../test/page-browser.ts'
import { startPageServer } from '../test/page-server.ts'
import { ffmpeg, makeScene } from '../test/render/material.ts'
import { drawPictures } from './demos/draw-pictures.ts'
import { ARTICLE_PICTURES, CITY_LAYERS, CLOUD_WIDTH } from './demos/pictures.ts'

/*
 * Makes the two films that greet a new user, through the program's own voices and export: five pictures with an
 * article, and narration over a clip. The pictures are drawn here; names and places are invented. The voices are those
 * that are installed, so run it again after `npm run voices`.
 *
 *   node scripts/make-demos.ts
 */

const PROJECT = join(import.meta.dirname, '..')
const DEMOS = join(PROJECT, 'resources', 'demos')
/** Of each film, in bytes: both ship with the program. */
const LARGEST = 2_400_000
const CLIP_SEC = 22
/** A busy computer makes them too. */
const PATIENCE_MS = 300_000

interface DemoFilm {
  templateId: string
  voice: string
  bgmId: string
  title: string
  source: string
  motionStyle: Scene['motionStyle']
  lines: readonly (readonly [headline: string, narration: string])[]
}

const FILMS: Record<'article' | 'video', DemoFilm> = {
  article: {
    templateId: 'news_60giay',
    voice: 'Minh Châu',
    bgmId: 'epic-dawn-broadcast',
    title: 'Nậm Sương đón mùa biển mây đẹp nhất mười năm',
    source: 'BÁO MÂY SỚM',
    motionStyle: 'full_bleed_kenburns',
    lines: [
      [
        'Nậm Sương đón <hl>mùa biển mây</hl> đẹp nhất mười năm',
        'Nậm Sương vừa đón biển mây đẹp nhất mười năm qua.',
      ],
      [
        'Từ 4 giờ sáng, <hl>nghìn ngọn đèn</hl> lên đỉnh',
        'Từ bốn giờ sáng, dòng đèn đã nối nhau lên đỉnh núi.',
      ],
      ['Mây phủ kín <hl>ruộng bậc thang</hl>', 'Mây tràn qua sườn núi, phủ kín những thửa ruộng bậc thang.'],
      ['Thị trấn <hl>kín phòng</hl>, giá không tăng', 'Thị trấn kín phòng, nhưng giá vẫn giữ nguyên.'],
      ['Cuối tuần, <hl>biển mây trở lại</hl>', 'Cuối tuần này, biển mây còn trở lại. Hẹn bạn ở Nậm Sương!'],
    ],
  },
  video: {
    templateId: 'news_vireo28',
    voice: 'Nhật Minh',
    bgmId: 'tech-glass-tower',
    title: 'Vân Hải lên đèn tiết kiệm một nửa điện',
    source: 'VÂN HẢI 24H',
    motionStyle: 'full_bleed_kenburns',
    lines: [
      [
        'Cả thành phố <hl>lên đèn</hl> trong ba phút',
        'Chiều nay, cả thành phố Vân Hải lên đèn chỉ trong ba phút.',
      ],
      ['Đèn mới <hl>tiết kiệm một nửa</hl> điện', 'Hơn hai vạn bóng đèn mới tiết kiệm một nửa lượng điện.'],
      [
        'Trời trong hơn, <hl>sao sáng hơn</hl>',
        'Ánh sáng dịu hơn, nên người dân lại nhìn thấy những vì sao.',
      ],
      ['Tháng sau tới lượt <hl>khu cảng</hl>', 'Tháng sau, khu cảng sẽ là nơi tiếp theo được thay đèn mới.'],
    ],
  },
}

const work = await mkdtemp(join(tmpdir(), 'lumetra-demos-'))
setInstallation({
  packaged: false,
  appPath: PROJECT,
  resourcesPath: join(PROJECT, 'resources'),
  appDataDir: work,
  userDataDir: work,
})
const [server, browser] = await Promise.all([startPageServer(), launchPageBrowser()])
const speech = startSpeech()
const render = startRender({ synthesizeScenesBatch: speech.synthesizeScenesBatch, detectHardwareEncoders })
try {
  await mkdir(DEMOS, { recursive: true })
  const page = await browser.newPage({ viewport: { width: 1480, height: 920 } })
  page.setDefaultTimeout(PATIENCE_MS)
  await page.goto(`${server.address}/test/page/studio.html`)
  await page.waitForFunction('window.studio?.getState().workspaceHydrated')
  await page.evaluate('document.fonts.ready')
  const pictures = await drawAll(browser, ARTICLE_PICTURES)
  const clip = await makeClip(browser)
  const metadata = {
    article: await makeFilm(page, 'article', (index) => pictures[index]!),
    video: await makeFilm(page, 'video', () => clip),
  }
  await writeFile(join(DEMOS, 'demos.json'), `${JSON.stringify(metadata)}\n`)
} finally {
  await browser.close()
  await server.stop()
  await render.stop()
  await speech.shutdownVieNeuDaemon()
  await rm(work, { recursive: true, force: true })
}

/** Draws pictures into files. */
async function drawAll(...wishes: Parameters<typeof drawPictures>): Promise<string[]> {
  const pictures = await drawPictures(...wishes)
  return Promise.all(
    pictures.map(async (picture) => {
      const path = join(work, `picture-${Math.random().toString(36).slice(2)}.png`)
      await writeFile(path, picture)
      return path
    }),
  )
}

/** An evening over a city: clouds drift, night falls, and the lights go on in one quarter after the other. */
async function makeClip(drawer: Browser): Promise<string> {
  // The film is no larger, and every layer of it costs time.
  const scale = 2 / 3
  const { evening, night, hills, city, dark, lights, highClouds, lowClouds } = CITY_LAYERS
  const still = await drawAll(drawer, [evening, night, hills, city, dark, ...lights], { scale })
  const drifting = await drawAll(drawer, [highClouds, lowClouds], { width: CLOUD_WIDTH, scale })
  const layers = [still[0]!, still[1]!, drifting[0]!, still[2]!, drifting[1]!, ...still.slice(3)]
  // Every picture is read once and then repeated.
  const repeated = layers.map((_, input) => `[${input}]format=yuva420p,loop=-1:1,setpts=N/25/TB[s${input}]`)
  const fade = (input: number, from: number, seconds: number) =>
    `[s${input}]fade=in:st=${from}:d=${seconds}:alpha=1[l${input}]`
  const steps = [
    ...repeated,
    fade(1, 4, 11),
    fade(6, 3, 11),
    ...lights.map((_, index) => fade(7 + index, 1 + index * 2.1, 1.6)),
    '[s0][l1]overlay[a1]',
    `[a1][s2]overlay=x='-t*18'[a2]`,
    '[a2][s3]overlay[a3]',
    `[a3][s4]overlay=x='-200-t*12'[a4]`,
    '[a4][s5]overlay[a5]',
    '[a5][l6]overlay[a6]',
    ...lights.map((_, index) => `[a${6 + index}][l${7 + index}]overlay[a${7 + index}]`),
    `[a${6 + lights.length}]format=yuv420p[film]`,
  ]
  const clip = join(work, 'city.mp4')
  const inputs = layers.flatMap((layer) => ['-framerate', '25', '-i', layer])
  const encoding = ['-c:v', 'libx264', '-preset', 'veryfast', '-crf', '17', '-t', String(CLIP_SEC)]
  await ffmpeg([...inputs, '-filter_complex', steps.join(';'), '-map', '[film]', ...encoding, clip])
  return clip
}

/** Voices and exports one film; answers what the page is told about it. */
async function makeFilm(
  page: Page,
  mode: keyof typeof FILMS,
  mediumOf: (index: number) => string,
): Promise<DemoVideoFacts> {
  const film = FILMS[mode]
  const written = film.lines.map(([displayHeadline, ttsSpokenText], index) =>
    makeScene({
      id: `demo-${mode[0]}-${index + 1}`,
      index,
      phase: mode === 'article' && index > 0 ? 'body' : 'hook',
      mediaPath: mediumOf(index),
      displayHeadline,
      ttsSpokenText,
      motionStyle: film.motionStyle,
      outSec: 0,
    }),
  )
  const options = { voiceId: film.voice, ttsEngine: 'vieneu', targetLanguage: 'vi-VN', speed: 1 }
  const { ok, results, updatedScenes: scenes } = await speech.synthesizeScenesBatch(written, options)
  if (!ok) throw new Error(results.find((result) => !result.ok)?.errorMessage)

  const paths = [...new Set(scenes.map(({ mediaPath }) => mediaPath!))]
  const assets = await Promise.all(
    paths.map(async (path) => ({ ...(await probeMediaFile(path)), id: path, createdAt: 0 })),
  )
  const look = await page.evaluate<Record<string, never>>(`(() => {
    const { setSelectedTemplateId, setProjectTitle } = studio.getState()
    setSelectedTemplateId('${film.templateId}')
    setProjectTitle(${JSON.stringify(film.title)})
    const { brandKit } = studio.getState()
    studio.setState({
      scenes: ${JSON.stringify(scenes)}, assets: ${JSON.stringify(assets)}, isDemoProject: false,
      brandKit: { ...brandKit, sourceLabel: ${JSON.stringify(film.source)} },
    })
    const now = studio.getState()
    return { brandKit: now.brandKit, customOverlay: now.customOverlay, newsVisualConfig: now.newsVisualConfig }
  })()`)
  const overlayPngs = await page.evaluate<SceneOverlayPng[]>(
    `fakeBridge.requestOverlays({ requestId: '${mode}', scenes: studio.getState().scenes })`,
  )
  const made = await render.exportStudioProject(
    {
      ...look,
      scenes,
      overlayPngs,
      projectTitle: mode,
      templateId: film.templateId,
      aspectRatio: '9:16',
      exportQuality: '720p',
      // The page lays them over the film in the user's own style.
      subtitleConfig: { ...DEFAULT_SUBTITLE_CONFIG, enabled: false },
      bgmId: film.bgmId,
      bgmVolumeDb: -16,
      sfxEnabled: true,
      outputDir: work,
    },
    undefined,
    { skipTts: true },
  )
  if (!made.outputPath) throw new Error(made.errorMessage)
  await pack(made.outputPath, join(DEMOS, `${mode}.mp4`), made.durationSec ?? 20)
  return {
    cues: buildTimelineSubtitleCues(scenes, DEFAULT_SUBTITLE_CONFIG),
    voiceLabelVi: `Giọng ${film.voice} (VieNeu CPU)`,
    voiceLabelEn: `${film.voice} Voice (VieNeu CPU)`,
  }
}

/** Puts a film in its place, as large as it may be. */
async function pack(film: string, place: string, seconds: number): Promise<void> {
  const sound = 112_000
  const picture = Math.floor((LARGEST * 8) / seconds) - sound - 12_000
  const passes = join(work, 'passes')
  const common = [
    '-i',
    film,
    '-c:v',
    'libx264',
    '-preset',
    'slow',
    '-b:v',
    String(picture),
    '-passlogfile',
    passes,
  ]
  await ffmpeg([...common, '-pass', '1', '-an', '-f', 'null', '-'])
  const rest = ['-c:a', 'aac', '-b:a', String(sound), '-movflags', '+faststart']
  await ffmpeg([...common, '-pass', '2', ...rest, place])
  console.log(place, `${seconds.toFixed(1)} s`, `${((await stat(place)).size / 1e6).toFixed(2)} MB`)
}
