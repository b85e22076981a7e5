import { describe, expect, it } from 'vitest'
import {
  type AspectRatioId,
  DEFAULT_CUSTOM_OVERLAY_CONFIG,
  type HookLayout,
  type Medium,
  type OverlayBackgroundConfig,
  type Scene,
} from '../../../shared/index.ts'
import { composeStage } from './compose-stage.ts'

type Case = Partial<Pick<Scene, 'phase' | 'isSoundbite' | 'motionStyle'>> & {
  shape?: AspectRatioId
  hookLayout?: HookLayout
  background?: Partial<OverlayBackgroundConfig>
  medium?: Medium
}

const photo = (width: number, height: number): Medium => ({ width, height, isVideo: false })
const clip = (width: number, height: number): Medium => ({ width, height, isVideo: true })
const WIDE = photo(1920, 1080)
const UPRIGHT = photo(1080, 1920)

function compose(
  templateId: string,
  { shape = '9:16', hookLayout = 'full_bleed_fade', background, medium = WIDE, ...scene }: Case,
) {
  return composeStage({
    scene: { phase: 'hook', isSoundbite: false, motionStyle: 'blur_3zone', ...scene },
    aspectRatio: shape,
    templateId,
    hookLayout,
    background: { ...DEFAULT_CUSTOM_OVERLAY_CONFIG.background, ...background },
    primary: medium,
    secondary: medium,
  })
}

const body: Case = { phase: 'body' }
const solid: Case = { background: { mode: 'solid_color', fadeEnabled: false } }
const deck: Case = { background: { mode: 'preset_deck' } }

describe('the pictures of a scene', () => {
  /** "x,y width×height" of each window in stage pixels; "+copy" when a blurred copy fills the room beside it. */
  it.each<[string, Case, string]>([
    ['news_60giay', { hookLayout: 'classic_card' }, '54,230 972×640'],
    ['news_60giay', { hookLayout: 'classic_card', medium: photo(800, 1200) }, '297,230 486×640 +copy'],
    ['news_60giay', {}, '0,77 1080×1126 +copy'],
    ['news_60giay', { medium: UPRIGHT }, '0,0 1080×1320'],
    ['news_60giay', { medium: clip(1000, 1000) }, '0,100 1080×1080 +copy'],
    ['news_60giay', deck, '0,290 1080×920 +copy'],
    ['news_60giay', { ...solid }, '0,230 1080×730'],
    ['news_60giay', body, '0,499 1080×608 +copy'],
    ['news_60giay', { ...body, medium: UPRIGHT }, '0,0 1080×1920'],
    ['news_60giay', { ...body, medium: photo(0, 0) }, '0,449 1080×738 +copy'],
    ['news_60giay', { ...body, medium: clip(1280, 720) }, '0,483 1080×648 +copy'],
    ['news_60giay', { ...body, medium: clip(900, 900) }, '150,433 780×780 +copy'],
    ['news_60giay', { ...body, ...solid }, '0,499 1080×608'],
    ['news_60giay', { ...body, motionStyle: 'full_bleed_kenburns' }, '0,0 1080×1920'],
    ['news_60giay', { ...body, motionStyle: 'horizontal_pan', ...solid }, '0,433 1080×780'],
    ['news_60giay', { ...body, motionStyle: 'split_vertical_collage' }, '0,0 1080×960 | 0,960 1080×960'],
    ['news_60giay', { ...body, motionStyle: 'split_horizontal_async' }, '0,0 538×1920 | 542,0 538×1920'],
    ['news_headline_top', {}, '0,470 1080×950'],
    ['news_vtv_broadcast', { shape: '16:9' }, '64,112 1792×632 +copy'],
    ['news_editorial_card', body, '0,0 1080×1080'],
    ['news_dual_stack_equal', {}, '0,0 1080×960 | 0,960 1080×960'],
    ['news_dual_stack_top_zoom', { shape: '16:9' }, '0,0 960×1080 | 960,0 960×1080'],
    ['sales_split_shin', {}, '0,0 538×1076 | 542,0 538×1076'],
    // Goods are shown whole.
    ['sales_blue_map', deck, '0,176 1080×608'],
    ['sales_blue_map', { medium: clip(720, 1280) }, '0,0 1080×1230'],
    ['sales_blue_map', { medium: clip(720, 1280), shape: '16:9' }, '808,0 304×540'],
    // A clip that speaks for itself is shown whole, whatever the template.
    ['news_headline_top', { ...body, isSoundbite: true, medium: clip(1280, 720) }, '0,656 1080×608'],
    ['news_headline_top', { isSoundbite: true }, '0,470 1080×950'],
    [
      'sales_split_shin',
      { ...body, isSoundbite: true, motionStyle: 'split_horizontal_async' },
      '0,0 538×1920 | 542,0 538×1920',
    ],
  ])('%s %j: %s', (templateId, scene, expected) => {
    const { windows, copy } = compose(templateId, scene)
    const places = windows.map(
      ({ x, y, w, h }) => `${Math.round(x)},${Math.round(y)} ${Math.round(w)}×${Math.round(h)}`,
    )
    expect(places.join(' | ') + (copy ? ' +copy' : '')).toBe(expected)
  })

  it('shows one clip in both halves as late as the MP4 does', () => {
    const leadOf = (templateId: string, motionStyle?: Scene['motionStyle']) =>
      compose(templateId, { ...body, motionStyle }).windows[1]?.leadSec
    expect(leadOf('news_60giay', 'split_horizontal_async')).toBe(2.5)
    expect(leadOf('news_60giay', 'split_vertical_collage')).toBe(0.8)
    expect(leadOf('sales_split_shin')).toBe(1.5)
    expect(leadOf('news_dual_stack_equal')).toBeUndefined()
  })

  it('cuts tall pictures where the heads are, and enlarges one half of a pair', () => {
    const cuts = (templateId: string, scene: Case = {}) =>
      compose(templateId, scene).windows.map(({ slot, down, cover, w }) => [
        slot,
        down.from,
        Math.round((cover.w / w) * 100) / 100,
      ])
    expect(cuts('news_headline_top')).toEqual([['primary', 0.16, 1]])
    expect(cuts('news_60giay', { ...body, medium: UPRIGHT })).toEqual([['primary', 0.25, 1]])
    expect(cuts('news_dual_stack_top_zoom')).toEqual([
      ['primary', 0.34, 1.38],
      ['secondary', 0.35, 1],
    ])
  })
})

describe('the backdrop of a scene', () => {
  const own = { mode: 'custom_media', customMediaPath: '/a.mp4', dimPercent: 100 } as const

  it.each<[string, Case, object | null]>([
    ['news_60giay', {}, null],
    ['news_60giay', { background: { mode: 'custom_media', customMediaPath: ' ' } }, null],
    // A template that refuses the fading deck shows the whole backdrop behind its window.
    ['news_headline_top', deck, { fill: { source: 'preset_deck' }, dim: 0 }],
    ['news_60giay', solid, { fill: { source: 'solid_color' }, dim: 0.25 }],
    [
      'news_60giay',
      { background: { ...own, fadeEnabled: false } },
      { fill: { source: 'custom_media' }, dim: 0.85 },
    ],
    [
      'news_60giay',
      { background: { mode: 'blur', blurSigma: 0 } },
      { blur: { sigma: 88, darkening: 0 }, dim: 0.25 },
    ],
  ])('%s %j', (templateId, scene, backdrop) => {
    expect(compose(templateId, scene).backdrop).toEqual(backdrop)
  })

  it('fades out over the picture, and behind a clip that speaks for itself', () => {
    const over = compose('news_60giay', { ...body, background: own })
    expect(over.fadeDeck).toMatchObject({ dim: 0.85, mask: expect.stringContaining('to top') })
    expect(over.backdrop).toBeNull()
    const behind = compose('news_60giay', { ...body, isSoundbite: true, background: own })
    expect(behind.fadeDeck).toBeNull()
    expect(behind.backdrop?.fill?.mask).toContain('to top')
    expect(behind.backdrop?.blur).toBeDefined()
  })
})
