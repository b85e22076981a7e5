import { deepFreeze } from '../plain-data.ts'
import type { AspectRatioId, AspectRatioSpec, StageRect } from '../records/index.ts'

/** Stage size and labels of each output shape; the shorter side is always 1080 pixels. */
export const ASPECT_RATIO_SPECS: Readonly<Record<AspectRatioId, Readonly<AspectRatioSpec>>> = deepFreeze({
  '9:16': {
    id: '9:16',
    width: 1080,
    height: 1920,
    shortLabel: '9:16',
    labelVi: '9:16 Dọc (TikTok / Reels)',
    labelEn: '9:16 Vertical (TikTok / Reels)',
    platformHintVi: 'TikTok · Reels · Shorts',
    platformHintEn: 'TikTok · Reels · Shorts',
    isLandscape: false,
    uiScale: 1,
    subFontScale: 1,
  },
  '3:4': {
    id: '3:4',
    width: 1080,
    height: 1440,
    shortLabel: '3:4',
    labelVi: '3:4 Dọc Ngắn (Facebook / IG)',
    labelEn: '3:4 Portrait (Facebook / IG)',
    platformHintVi: 'Facebook · IG Feed',
    platformHintEn: 'Facebook · IG Feed',
    isLandscape: false,
    uiScale: 0.86,
    subFontScale: 0.88,
  },
  '1:1': {
    id: '1:1',
    width: 1080,
    height: 1080,
    shortLabel: '1:1',
    labelVi: '1:1 Vuông (Feed / Ads)',
    labelEn: '1:1 Square (Feed / Ads)',
    platformHintVi: 'Feed Vuông · Quảng cáo',
    platformHintEn: 'Square Feed · Ads',
    isLandscape: false,
    uiScale: 0.72,
    subFontScale: 0.78,
  },
  '4:3': {
    id: '4:3',
    width: 1440,
    height: 1080,
    shortLabel: '4:3',
    labelVi: '4:3 Ngang Cổ Điển (TV / Slide)',
    labelEn: '4:3 Classic (TV / Slides)',
    platformHintVi: 'TV 4:3 · Trình chiếu',
    platformHintEn: 'Classic 4:3 · Slides',
    isLandscape: true,
    uiScale: 0.78,
    subFontScale: 0.82,
  },
  '16:9': {
    id: '16:9',
    width: 1920,
    height: 1080,
    shortLabel: '16:9',
    labelVi: '16:9 Ngang (YouTube / TV)',
    labelEn: '16:9 Landscape (YouTube / TV)',
    platformHintVi: 'YouTube · TV · Website',
    platformHintEn: 'YouTube · TV · Web',
    isLandscape: true,
    uiScale: 0.82,
    subFontScale: 0.86,
  },
} satisfies Record<AspectRatioId, AspectRatioSpec>)

/** The order in which every picker lists the shapes. */
export const VIDEO_ASPECT_RATIO_ORDER: readonly AspectRatioId[] = deepFreeze([
  '9:16',
  '3:4',
  '1:1',
  '4:3',
  '16:9',
])

export const DEFAULT_VIDEO_ASPECT_RATIO: AspectRatioId = '9:16'

/** The 9:16 stage, on which the portrait design of every template is drawn. */
export const STAGE_WIDTH = 1080
export const STAGE_HEIGHT = 1920

export const SOUNDBITE_FRAME_RECT: Readonly<StageRect> = deepFreeze({ x: 0, y: 0, w: 1080, h: 1920 })
export const HEADLINE_TOP_MEDIA_RECT: Readonly<StageRect> = deepFreeze({ x: 0, y: 470, w: 1080, h: 950 })
export const BROADCAST_TV_FRAME_RECT: Readonly<StageRect> = deepFreeze({ x: 44, y: 204, w: 992, h: 1036 })
export const EDITORIAL_CARD_MEDIA_RECT: Readonly<StageRect> = deepFreeze({ x: 0, y: 0, w: 1080, h: 1080 })

/** Enlargement of the closer half of a two-panel template. */
export const DUAL_STACK_ZOOM_FACTOR = 1.38
