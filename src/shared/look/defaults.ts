import { deepFreeze } from '../plain-data.ts'
import type {
  BouncingLogoConfig,
  BouncingTextConfig,
  CustomOverlayConfig,
  NewsVisualConfig,
  StaticTextConfig,
  SubtitleConfig,
} from '../records/index.ts'

// What every new project starts from. Whoever takes one takes a copy.

export const DEFAULT_SUBTITLE_CONFIG: SubtitleConfig = deepFreeze({
  enabled: true,
  mode: 'karaoke_word',
  fontFamily: 'Montserrat',
  fontSize: 44,
  primaryColorHex: '#FFFFFF',
  highlightColorHex: '#FACC15',
  outlineColorHex: '#090B10',
  outlineWidth: 4,
  bgBoxOpacity: 48,
  posYPercent: 72,
  maxWordsPerLine: 5,
  uppercase: false,
  exportSrtSidecar: true,
})

export const DEFAULT_NEWS_VISUAL_CONFIG: NewsVisualConfig = deepFreeze({
  hookLayout: 'full_bleed_fade',
  bodyDisplayMode: 'lower_third',
  breakingTagText: 'TIN NÓNG',
  showSourceLabel: true,
  bottomTickerEnabled: false,
  bottomTickerText: '',
})

export const DEFAULT_STATIC_TEXT_CONFIG: StaticTextConfig = deepFreeze({
  enabled: false,
  content: 'NHẬP VĂN BẢN CỦA BẠN',
  fontFamily: 'be_vietnam',
  fontSize: 48,
  bold: true,
  italic: false,
  underline: false,
  textCase: 'normal',
  align: 'center',
  lineSpacing: 1.25,
  letterSpacing: 0,
  boxWidthPercent: 72,
  color: '#FFFFFF',
  opacity: 100,
  outlineWidth: 4,
  outlineColor: '#000000',
  shadowEnabled: true,
  shadowColor: '#000000',
  shadowBlur: 6,
  bgEnabled: true,
  bgColor: '#000000',
  bgOpacity: 78,
  bgRadius: 16,
  bgPaddingX: 24,
  bgPaddingY: 14,
  bgBorderWidth: 0,
  bgBorderColor: '#F59E0B',
  posXPercent: 50,
  posYPercent: 80,
})

export const DEFAULT_BOUNCING_TEXT_CONFIG: BouncingTextConfig = deepFreeze({
  enabled: false,
  content: '@LumetraStudio',
  fontSize: 36,
  color: '#FFFFFF',
  noBg: false,
  bgColor: '#000000',
  opacity: 85,
  speed: 1,
})

export const DEFAULT_BOUNCING_LOGO_CONFIG: BouncingLogoConfig = deepFreeze({
  enabled: false,
  logoPath: '',
  scalePercent: 15,
  opacity: 85,
  speed: 1,
})

export const DEFAULT_CUSTOM_OVERLAY_CONFIG: CustomOverlayConfig = deepFreeze({
  showTemplateChrome: true,
  showSceneHeadlines: true,
  background: {
    mode: 'template',
    presetId: 'bg_01_breaking_crimson_globe',
    customMediaPath: '',
    blurSigma: 22,
    dimPercent: 25,
    solidColorHex: '#0F172A',
    fadeEnabled: true,
    bottomOpacityPercent: 100,
    topOpacityPercent: 0,
    solidBottomPercent: 18,
    fadeReachPercent: 46,
    syncBrandAccent: true,
  },
  staticLogo: {
    enabled: false,
    logoPath: '',
    positionPreset: 'top_right',
    posXPercent: 86,
    posYPercent: 9,
    scalePercent: 14,
    opacity: 95,
    roundRadiusPx: 14,
  },
  staticText: { ...DEFAULT_STATIC_TEXT_CONFIG },
  bouncingText: { ...DEFAULT_BOUNCING_TEXT_CONFIG },
  bouncingLogo: { ...DEFAULT_BOUNCING_LOGO_CONFIG },
})
