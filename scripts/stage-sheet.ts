import { mkdirSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { parseArgs } from 'node:util'
import type { Page } from 'playwright-core'
import { detectHardwareEncoders, probeMediaFile } from '../src/host/index.ts'
import { startRender } from '../src/render/index.ts'
import {
  type AspectRatioId,
  BUILT_IN_TEMPLATES,
  getTemplateById,
  mergeCustomOverlayWithDefaults,
  type Scene,
  type SceneOverlayPng,
  VIDEO_ASPECT_RATIO_ORDER,
} from '../src/shared/index.ts'
import { launchPageBrowser } from '../test/page-browser.ts'
import { startPageServer } from '../test/page-server.ts'
import { ffmpeg, makeClip, makePhoto, makeScene } from '../test/render/material.ts'

/*
 * Puts the stage beside the same moment of the MP4, to look at: one picture for every template in every shape. In it
 * hook and body stand below each other, each with a wide photo, an upright photo and a clip; the stage is on the
 * left of each pair. What differs to the eye is a fault of one of them.
 *
 *   npm run stage-sheet -- [--out sheets] [--shape 9:16] [--template news_60giay] [--motion punch_in]
 *     [--background preset_deck|solid_color|blur|custom_media] [--full] [--ticker]
 */

const { values } = parseArgs({
  options: {
    out: { type: 'string', default: 'sheets' },
    shape: { type: 'string' },
    template: { type: 'string' },
    motion: { type: 'string' },
    background: { type: 'string' },
    /** The backdrop covers the whole stage in place of fading out. */
    full: { type: 'boolean', default: false },
    ticker: { type: 'boolean', default: false },
  },
})

const SCENE_SEC = 1.2
const ALL_LOADED = `[...document.querySelectorAll('.stage :is(img, video)')].every((medium) =>
  medium.matches('img') ? medium.complete : medium.readyState >= 2 && !medium.seeking)`
const HOLD_MOTION = `for (const move of document.querySelector('.stage').getAnimations({ subtree: true })) {
  move.pause()
  move.currentTime = 2000
}`
const PICTURE_HEIGHT = 480
const work = mkdtempSync(join(tmpdir(), 'lumetra-stage-'))
const out = resolve(values.out)
mkdirSync(out, { recursive: true })

const server = await startPageServer()
const browser = await launchPageBrowser()
const render = startRender({
  synthesizeScenesBatch: async () => {
    throw new Error('The scenes are mute')
  },
  detectHardwareEncoders,
})
try {
  await drawSheets()
} finally {
  await browser.close()
  await server.stop()
  await render.stop()
  rmSync(work, { recursive: true, force: true })
}

async function drawSheets(): Promise<void> {
  const media = [
    await makePhoto(join(work, 'wide.png'), 1920, 1080, ['0x2563EB', '0xF59E0B']),
    await makePhoto(join(work, 'upright.png'), 1080, 1620, ['0x16A34A', '0x7C3AED']),
    await makeClip(join(work, 'wide.mp4'), '1280x720', 8),
  ]
  const page = await browser.newPage({ viewport: { width: 2400, height: 900 } })
  page.on('pageerror', (error) => console.error(error))
  await page.goto(`${server.address}/test/page/studio.html`)
  await page.waitForFunction('studio.getState().workspaceHydrated')
  await page.evaluate('document.fonts.ready')
  await page.addStyleTag({ content: '.stage-play { display: none !important }' })
  for (const shape of VIDEO_ASPECT_RATIO_ORDER.filter((id) => !values.shape || id === values.shape)) {
    for (const { id } of BUILT_IN_TEMPLATES.filter((one) => !values.template || one.id === values.template)) {
      await drawSheet(page, id, shape, media)
    }
  }
}

/** One scene for each phase and medium, long enough for a subtitle in its middle. */
function makeScenes(templateId: string, media: readonly string[]): Scene[] {
  const motionStyle =
    (values.motion as Scene['motionStyle']) ?? getTemplateById(templateId).defaultMotionStyle
  return (['hook', 'body'] as const).flatMap((phase) =>
    media.map((mediaPath) =>
      makeScene({
        phase,
        mediaPath,
        displayHeadline: 'Mùa <hl>biển mây</hl> đẹp nhất mười năm ở Y Tý',
        ttsSpokenText: 'Từ bốn giờ sáng',
        estimatedDurationSec: SCENE_SEC,
        motionStyle,
      }),
    ),
  )
}

async function drawSheet(
  page: Page,
  templateId: string,
  aspectRatio: AspectRatioId,
  media: readonly string[],
): Promise<void> {
  const name = `${templateId}-${aspectRatio.replace(':', 'x')}`
  const scenes = makeScenes(templateId, media)
  const background = {
    mode: values.background ?? 'template',
    customMediaPath: values.background === 'custom_media' ? media[1] : '',
    fadeEnabled: !values.full,
    solidColorHex: '#7F1D1D',
  }
  const assets = await Promise.all(
    media.map(async (path) => ({ ...(await probeMediaFile(path)), id: path, createdAt: 0 })),
  )
  const project = { scenes, customOverlay: mergeCustomOverlayWithDefaults({ background }) }
  await page.evaluate(`(() => {
    const { setSelectedTemplateId, setAspectRatio, updateNewsVisualConfig } = studio.getState()
    setSelectedTemplateId('${templateId}')
    setAspectRatio('${aspectRatio}')
    updateNewsVisualConfig({ bottomTickerEnabled: ${values.ticker} })
    studio.setState({ ...${JSON.stringify({ ...project, assets })}, isDemoProject: false })
  })()`)
  const look = await page.evaluate<Record<string, never>>(`(() => {
    const { brandKit, subtitleConfig, newsVisualConfig, projectTitle } = studio.getState()
    return { brandKit, subtitleConfig, newsVisualConfig, projectTitle }
  })()`)
  const overlayPngs = await page.evaluate<SceneOverlayPng[]>(
    `fakeBridge.requestOverlays({ requestId: 'sheet', scenes: studio.getState().scenes })`,
  )
  const request = {
    ...look,
    ...project,
    templateId,
    aspectRatio,
    overlayPngs,
    bgmId: 'none',
    outputDir: work,
  }
  const video = await render.exportStudioProject({ ...request, exportQuality: '720p' }, undefined, {
    skipTts: true,
  })
  if (!video.outputPath) throw new Error(video.errorMessage)

  const pictures: string[] = []
  for (const [index, scene] of scenes.entries()) {
    const timeSec = (index + 0.6) * SCENE_SEC
    const stage = join(work, `${name}-${index}-stage.png`)
    await page.evaluate(`studio.setState({ selectedSceneId: '${scene.id}', playTimeSec: ${timeSec} })`)
    await page.waitForTimeout(100)
    await page.waitForFunction(ALL_LOADED)
    await page.waitForTimeout(100)
    await page.evaluate(HOLD_MOTION)
    await page.locator('.stage').screenshot({ path: stage })
    const frame = join(work, `${name}-${index}-frame.png`)
    await ffmpeg(['-ss', String(timeSec), '-i', video.outputPath, '-frames:v', '1', frame])
    pictures.push(stage, frame)
  }
  const even = pictures.map((_, index) => `[${index}]scale=-2:${PICTURE_HEIGHT},setsar=1[p${index}]`)
  const row = (from: number) =>
    `${[...Array(6).keys()].map((at) => `[p${from + at}]`).join('')}hstack=inputs=6`
  const sheet = join(out, `stage-${name}.png`)
  await ffmpeg([
    ...pictures.flatMap((picture) => ['-i', picture]),
    '-filter_complex',
    [...even, `${row(0)}[hook]`, `${row(6)}[body]`, '[hook][body]vstack'].join(';'),
    sheet,
  ])
  console.log(sheet)
}
