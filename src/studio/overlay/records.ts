import type {
  BrandKit,
  ElementOffset,
  NewsVisualConfig,
  PartialOverlayConfig,
  Scene,
} from '../../shared/index.ts'
import type { OptionalPicture } from './marks/pictures.ts'
import type { OverlayBoxBounds } from './marks/static-box.ts'

/** What can be selected on the stage, by the keys under which a project stores the moves. */
export const OVERLAY_ELEMENT_LABELS = {
  scene_headline: 'Tiêu Đề Cảnh',
  brand_channel: 'Tên Kênh (Badge)',
  brand_source: 'Nguồn / Dòng góc',
  brand_date: 'Ngày / Nhãn phụ',
  breaking_tag: 'Nhãn Tin Nóng',
  static_logo: 'Logo Kênh',
} as const

export type OverlayElementKey = keyof typeof OVERLAY_ELEMENT_LABELS

export interface SceneOverlayRenderParams {
  templateId: string
  aspectRatio: string
  scene: OverlayScene
  brandKit: Partial<BrandKit>
  images?: OverlayImages
  customOverlay?: PartialOverlayConfig | null
  /** Picture of the user's static logo. */
  customStaticLogoImg?: OptionalPicture
  /** A logo without a picture shows as a box that can be moved; no film may have it. */
  marksMissingLogo?: boolean
  /** Picture of the user's own backdrop. */
  customBgImg?: OptionalPicture
  /** The stage shows the user's own backdrop on a layer of its own. */
  skipCustomBgFadeOnCanvas?: boolean
  newsVisualConfig?: Partial<NewsVisualConfig> | null
  /** Of the film; Vietnamese when it is missing. */
  targetLanguage?: string
}

/** All that the picture of a scene depends on. */
export type OverlayScene = Pick<Scene, 'phase' | 'isSoundbite'> &
  Partial<Pick<Scene, 'displayHeadline' | 'safetyRedX' | 'redXRect'>>

export interface OverlayImages {
  logoImg?: OptionalPicture
  stickerLeftImg?: OptionalPicture
  stickerRightImg?: OptionalPicture
}

/** Where an element was drawn, in percent of the stage. */
export interface OverlayHitRegion {
  target: OverlayElementKey
  /** Of what can be moved: under which name that is stored, and how far from the template's place it stands. */
  moveKey?: string
  move?: ElementOffset
  label: string
  xPct: number
  yPct: number
  wPct: number
  hPct: number
}

export interface SceneOverlayRenderResult {
  logoBounds: OverlayBoxBounds | null
  textBounds: OverlayBoxBounds | null
  /** In drawing order. */
  hitRegions: OverlayHitRegion[]
}

/** How far down the headline reaches, as a share of the stage's height; 0 without one. */
export function findHeadlineEnd({ hitRegions }: SceneOverlayRenderResult): number {
  const headline = hitRegions.find(({ target }) => target === 'scene_headline')
  return headline ? (headline.yPct + headline.hPct) / 100 : 0
}
