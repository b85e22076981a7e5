import { mkdirSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { parseArgs } from 'node:util'
import {
  type AspectRatioId,
  BUILT_IN_TEMPLATES,
  getTemplateById,
  mergeCustomOverlayWithDefaults,
  type Scene,
  VIDEO_ASPECT_RATIO_ORDER,
} from '../src/shared/index.ts'
import { ffmpeg, makeClip, makePhoto, makeScene } from '../test/render/material.ts'
import { drawFrame, openStageAndFilm } from './stage-and-film.ts'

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
const PICTURE_HEIGHT = 480
const out = resolve(values.out)
mkdirSync(out, { recursive: true })

const both = await openStageAndFilm()
try {
  await drawSheets()
} finally {
  await both.close()
}

async function drawSheets(): Promise<void> {
  const media = [
    await makePhoto(join(both.folder, 'wide.png'), 1920, 1080, ['0x2563EB', '0xF59E0B']),
    await makePhoto(join(both.folder, 'upright.png'), 1080, 1620, ['0x16A34A', '0x7C3AED']),
    await makeClip(join(both.folder, 'wide.mp4'), '1280x720', 8),
  ]
  for (const shape of VIDEO_ASPECT_RATIO_ORDER.filter((id) => !values.shape || id === values.shape)) {
    for (const { id } of BUILT_IN_TEMPLATES.filter((one) => !values.template || one.id === values.template)) {
      await drawSheet(id, shape, media)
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
  const customOverlay = mergeCustomOverlayWithDefaults({ background })
  const project = { templateId, aspectRatio, scenes, customOverlay, hasTicker: values.ticker }
  const film = await both.open(project, '720p')

  const pictures: string[] = []
  for (const [index, { id }] of scenes.entries()) {
    const timeSec = (index + 0.6) * SCENE_SEC
    const path = join(both.folder, `${name}-${index}`)
    pictures.push(await both.drawStage(id, timeSec, `${path}-stage.png`))
    pictures.push(await drawFrame(film, timeSec, `${path}-frame.png`))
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
