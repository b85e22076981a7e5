import type { AspectRatioId, StageRect } from '../records/index.ts'

/** Every pixel figure that the templates need on the stage of one shape. */
export interface StageLayoutMetrics extends TemplateLayouts {
  aspectRatio: AspectRatioId
  width: number
  height: number
  isLandscape: boolean
  uiScale: number
  subFontScale: number
  /** Size at which blurred backdrops are made before they are scaled up. */
  blurPreScale: { w: number; h: number }
  soundbiteFrame: StageRect
  dualStack: { orientation: 'vertical' | 'horizontal'; slotW: number; slotH: number }
  ticker: TickerLayout
}

/** The figures that are designed for each shape, not computed. */
export interface TemplateLayouts {
  headlineTop: HeadlineTopLayout
  broadcastTv: BroadcastTvLayout
  editorialCard: EditorialCardLayout
  salesSplitShin: SalesSplitShinLayout
  salesBlueMap: SalesBlueMapLayout
  phase1News: Phase1NewsLayout
  phase2LowerThird: Phase2LowerThirdLayout
}

export interface HeadlineTopLayout {
  /** The panel above runs from the top edge to its `y`, the one below from its lower edge to the bottom. */
  mediaRect: StageRect
  topStripeH: number
  sourceBarY: number
  tagY: number
  channelY: number
  logoY: number
  logoSize: number
  headlineY: number
  headlineFont: number
  headlineLineH: number
  maxLines: number
}

export interface BroadcastTvLayout {
  tvRect: StageRect
  headerY: number
  headerH: number
  cornerRadius: number
  stripY: number
  stripH: number
  headlineFont: number
  headlineLineH: number
  maxLines: number
}

export interface EditorialCardLayout {
  mediaRect: StageRect
  cardRect: StageRect
  headlineFont: number
  headlineLineH: number
  maxLines: number
}

export interface SalesSplitShinLayout {
  leftW: number
  rightW: number
  dividerW: number
  mediaH: number
  bannerH: number
  cardRect: StageRect
  headlineFont: number
  headlineLineH: number
  maxLines: number
}

/** Fields named `…HeadlessBoxY` (and `headlessBoxY`) serve only the overlay that ffmpeg draws. */
export interface SalesBlueMapLayout {
  mediaH: number
  gradientTopY: number
  headlessBoxY: number
  watermarkY: number
  watermarkH: number
  headlineY: number
  sourcePillY: number
  headlineFont: number
  headlineLineH: number
  maxLines: number
}

export interface Phase1NewsLayout {
  cutoutRect: StageRect
  customCutoutRect: StageRect
  fadeTopMediaH: number
  fadeTopImgH: number
  fadeDeckTopY: number
  fadeHeadlineY: number
  fadeTagY: number
  classicHeadlineY: number
  fadeDeckHeadlineY: number
  headlineFont: number
  headlineLineH: number
  clsHeadlineFont: number
  clsHeadlineLineH: number
  showbizGradTopY: number
  showbizHeadlessBoxY: number
  showbizIconsY: number
  showbizHeadlineY: number
  vireo28HeadlessBoxY: number
  vireo28ChannelY: number
  vireo28HeadlineY: number
  dantriHeadlessBoxY: number
  dantriHeadlineY: number
  maxLines: number
}

export interface Phase2LowerThirdLayout {
  /** Lower edge of the card, which grows upward with its lines. */
  bottomAnchorY: number
  maxWidth: number
  fontSize: number
  lineH: number
}

export interface TickerLayout {
  lineY: number
  barY: number
  barH: number
  textY: number
  fontSize: number
  speedPxPerSec: number
  /** Percent of the stage height, unrounded. */
  bottomPct: number
  heightPct: number
}
