import { describe, expect, it } from 'vitest'
import type { MotionStyle, PartialOverlayConfig, Scene } from '../records/index.ts'
import { VIDEO_ASPECT_RATIO_ORDER } from './aspect-ratios.ts'
import { resolveBodyWindowSizeForCustomBg } from './body-window.ts'
import { resolveStageMediaContainerCssStyle } from './media-box.ts'
import { isMediaNativeFullBleedForStage, resolveLogoPresetCenterPercent } from './media-rules.ts'
import { resolveSceneMediaParams, type SceneMediaSurroundings } from './scene-media-params.ts'
import {
  computeScenePlaybackDurationSec,
  giveRoomToNewNarrations,
  resolveStagePlaybackTimeSec,
} from './scene-time.ts'

const DECK: PartialOverlayConfig = { background: { mode: 'preset_deck', fadeEnabled: true } }
const COLOR: PartialOverlayConfig = { background: { mode: 'solid_color', fadeEnabled: false } }

type Look = Partial<Pick<Scene, 'phase' | 'isSoundbite' | 'motionStyle'>>

function mediaBox(templateId: string, scene: Look, more: Partial<SceneMediaSurroundings> = {}) {
  const params = resolveSceneMediaParams(
    { phase: 'hook', isSoundbite: false, motionStyle: 'blur_3zone', ...scene },
    { aspectRatio: '9:16', templateId, hookLayout: 'full_bleed_fade', customOverlay: null, ...more },
  )
  const box = resolveStageMediaContainerCssStyle(params)
  const numbers = [box.left, box.top, box.width, box.height].map((text) => Number.parseFloat(text))
  return [...numbers, box.borderRadius].filter((part) => part !== undefined)
}

const FULL = [0, 0, 100, 100]
const body: Look = { phase: 'body' }
const soundbite: Look = { phase: 'body', isSoundbite: true }
const sideBySide: Look = { phase: 'body', motionStyle: 'split_horizontal_async' }
const stacked: Look = { phase: 'body', motionStyle: 'split_vertical_collage' }

describe('the media box of the preview', () => {
  it.each<[string, Look, Partial<SceneMediaSurroundings>, unknown[]]>([
    ['news_vtv_broadcast', {}, { aspectRatio: '16:9' }, [3.3333, 10.3704, 93.3333, 58.5185, '2%']],
    ['news_vtv_broadcast', soundbite, {}, FULL],
    ['news_headline_top', {}, {}, [0, 24.4792, 100, 49.4792]],
    ['news_editorial_card', body, {}, [0, 0, 100, 56.25]],
    ['news_60giay', {}, {}, [0, 0, 100, 66.67]],
    ['news_60giay', {}, { hookLayout: 'classic_card' }, [5, 11.9792, 90, 33.3333]],
    ['news_60giay', {}, { customOverlay: COLOR }, [0, 11.9792, 100, 38.0208]],
    ['news_60giay', {}, { customOverlay: DECK }, FULL],
    ['news_60giay', body, {}, FULL],
    ['news_60giay', body, { customOverlay: COLOR }, [0, 22.56, 100, 40.63]],
    ['news_60giay', body, { customOverlay: COLOR, aspectRatio: '16:9' }, [14, 10, 72, 58]],
    ['news_60giay', sideBySide, { customOverlay: COLOR }, [5, 15.63, 90, 39.58]],
    ['news_60giay', stacked, { customOverlay: COLOR, aspectRatio: '4:3' }, [8, 12, 84, 58]],
    ['news_vireo28', {}, { hookLayout: 'classic_card' }, [0, 0, 100, 66.67]],
    // A deck that the template refuses counts as a plain backdrop of the project's own.
    ['news_dantri', body, { customOverlay: DECK }, [0, 22.56, 100, 40.63]],
    ['sales_blue_map', {}, { customOverlay: DECK }, [0, 0, 100, 64.06]],
    ['sales_split_shin', body, { customOverlay: COLOR }, [0, 0, 100, 56.04]],
    ['news_dual_stack_equal', soundbite, { customOverlay: COLOR }, FULL],
  ])('%s %j %j', (templateId, scene, more, box) => {
    expect(mediaBox(templateId, scene, more)).toEqual(box)
  })

  it('prefers the vertical split when both are forced', () => {
    const params = resolveSceneMediaParams(
      { phase: 'body', isSoundbite: false, motionStyle: 'split_horizontal_async' },
      { aspectRatio: '9:16', templateId: 'news_60giay', hookLayout: 'classic_card', customOverlay: COLOR },
    )
    expect(resolveStageMediaContainerCssStyle({ ...params, isForceVerticalSplit: true }).top).toBe('21%')
  })
})

it('cuts the windows over a backdrop in even pixels', () => {
  const sizes = {
    '9:16': [1080, 1920],
    '3:4': [1080, 1440],
    '1:1': [1080, 1080],
    '4:3': [1440, 1080],
    '16:9': [1920, 1080],
  }
  const windows = VIDEO_ASPECT_RATIO_ORDER.map((shape) => {
    const [width, height] = sizes[shape] as [number, number]
    const of = (style: MotionStyle) =>
      resolveBodyWindowSizeForCustomBg({ width, height, isLandscape: width > height }, style)
    const [plain, pair, collage] = [
      of('blur_3zone'),
      of('split_horizontal_async'),
      of('split_vertical_collage'),
    ]
    const place = `${pair.splitPairW}x${pair.splitPairH}@${pair.splitOverlayX},${pair.splitOverlayY}`
    return `${plain.fgW}x${plain.fgH} ${place} ${collage.fgW}x${collage.fgH}`
  })
  expect(windows).toEqual([
    '1080x780 482x760@54,300 972x400',
    '1080x586 482x570@54,226 972x300',
    '1080x438 482x428@54,168 972x226',
    '1036x626 644x604@72,152 634x604',
    '1382x626 860x604@96,152 844x604',
  ])
})

it.each([
  [1080, 1920, 1080, 1920, true],
  [1080, 1200, 1080, 1920, false],
  [1920, 1080, 1440, 1080, true],
  [1000, 1300, 1080, 1080, true],
  [1000, 1400, 1080, 1080, false],
  [0, 1920, 1080, 1920, false],
])('media of %d × %d on a stage of %d × %d fills it: %s', (mw, mh, sw, sh, fills) => {
  expect(isMediaNativeFullBleedForStage(mw, mh, sw, sh)).toBe(fills)
})

it('centres the logo', () => {
  expect(resolveLogoPresetCenterPercent('center_top', 1, 1)).toEqual({ xPercent: 50, yPercent: 8.5 })
  expect(resolveLogoPresetCenterPercent('custom', 0, 3)).toEqual({ xPercent: 50, yPercent: 5 })
  expect(resolveLogoPresetCenterPercent('constructor', '120')).toEqual({ xPercent: 95, yPercent: 12 })
})

it.each([
  [{ measuredAudioSec: 3.2, estimatedDurationSec: 9 }, 3.2],
  [{ measuredAudioSec: 0.3 }, 0.8],
  [{ estimatedDurationSec: 0 }, 4],
  [{ userTrimmed: true, inSec: 2, outSec: 7, measuredAudioSec: 3 }, 5],
  [{ userTrimmed: true, inSec: 7, outSec: 7, measuredAudioSec: 3 }, 3],
  [{ isSoundbite: true, inSec: 1, outSec: 4, measuredAudioSec: 9 }, 3],
  [{ inSec: 1, outSec: 4, measuredAudioSec: 9 }, 9],
])('a scene of %j lasts %d s', (scene, seconds) => {
  expect(computeScenePlaybackDurationSec({ isSoundbite: false, estimatedDurationSec: 0, ...scene })).toBe(
    seconds,
  )
})

it.each([
  ['holds the last frame of a soundbite', { isSoundbite: true, inSec: 2, outSec: 5 }, 10, 20, 5],
  ['stays inside a short file', { isSoundbite: true, inSec: 2, outSec: 5 }, 10, 4, 3.96],
  ['loops a clip in its window', { inSec: 1, outSec: 3 }, 5, 20, 2],
  ['runs on without any length', { inSec: 1, outSec: 0 }, 7, undefined, 8],
  ['ignores a length of 0.1 s', { inSec: 1, outSec: 0 }, 7, 0.1, 8],
  ['starts at 0 for a damaged clock', { inSec: 1, outSec: 3 }, Number.NaN, 20, 1],
])('%s', (_, scene, offset, mediaDuration, seconds) => {
  expect(resolveStagePlaybackTimeSec(scene, offset, mediaDuration)).toBeCloseTo(seconds, 6)
})

it('a narration that an export brings is heard to its end; a cut made to one stays', () => {
  const cut = { isSoundbite: false, userTrimmed: true, inSec: 1, outSec: 4 }
  const voice = { audioWavPath: '/v.wav', measuredAudioSec: 6 }
  const before = [cut, { ...cut, ...voice }, { ...cut, outSec: 9 }] as Scene[]
  const after = giveRoomToNewNarrations(
    before,
    before.map((scene) => ({ ...scene, ...voice })),
  )
  expect(after.map(computeScenePlaybackDurationSec)).toEqual([6, 3, 8])
})
