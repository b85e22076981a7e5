import { deepFreeze } from '../plain-data.ts'

/** A colour with an opacity from 0 to 1, as "#RRGGBBAA": canvas, CSS and ffmpeg all read it. */
function tint(hex: string, opacity: number): string {
  return (
    hex +
    Math.round(opacity * 255)
      .toString(16)
      .padStart(2, '0')
      .toUpperCase()
  )
}

const WHITE = '#FFFFFF'
const INK = '#090B10'
const NAVY = '#0F172A'
const YELLOW = '#FACC15'
const ALERT_RED = '#DC2626'
const NEWS_CHANNEL = 'LUMETRA 24H'
const SHOP_HANDLE = '@LUMETRADEAL'

const TOP_PANEL_NOTE = { fill: tint(WHITE, 0.08), text: '#CBD5E1', border: tint(WHITE, 0.16) }
const DOCK_TAB = { fill: WHITE, ownText: '#065F46' }
const DATE_BADGE = { fill: YELLOW, text: INK }
const ALERT_TAG = { fill: ALERT_RED, text: WHITE }

/**
 * Colours and default texts of the chrome around a scene, one entry a layout. Whoever draws an overlay reads
 * them here: the studio's page, and the back end's plainer pictures for renders without a page. What takes a
 * brand colour has no colour here; `shadow` lies under headlines, `channelText` and `tagText` stand in for
 * empty texts. Sizes, places and order belong to the painters.
 */
export const TEMPLATE_LOOKS = deepFreeze({
  salesBlueMap: {
    channelText: SHOP_HANDLE,
    channel: { fill: tint(INK, 0.72), text: WHITE, border: tint(WHITE, 0.25) },
    source: { fill: tint('#063B84', 0.85), text: '#BAE6FD', border: tint('#93C5FD', 0.45) },
    headline: { base: WHITE, shadow: tint('#000000', 0.82) },
  },
  salesSplitShin: {
    channelText: SHOP_HANDLE,
    divider: NAVY,
    banner: '#451A03',
    bannerOverBackdrop: tint('#451A03', 0.86),
    gold: '#E2B23B',
    channel: { text: '#FDE68A' },
    panel: { top: NAVY, bottom: '#05070B' },
    card: { fill: '#FFF9D2', shadow: tint('#000000', 0.55) },
    source: { text: '#92400E' },
    headline: { base: '#B45309', highlight: '#BE123C' },
    /** Without its card the headline stands on the footage. */
    bareHeadline: { base: WHITE, shadow: tint('#000000', 0.92) },
    stickers: {
      left: { fill: '#FCD34D', text: '#78350F', word: 'HOT' },
      right: { fill: '#FB7185', text: WHITE, word: 'DEAL' },
    },
  },
  headlineTop: {
    channelText: NEWS_CHANNEL,
    tagText: 'TIN NÓNG',
    topPanel: { top: INK, bottom: '#111622' },
    bottomPanel: { top: '#0D111A', bottom: '#06080D' },
    bottomLine: tint(WHITE, 0.16),
    tag: { text: WHITE },
    channel: { fill: tint(WHITE, 0.1), text: '#F8FAFC', border: tint(WHITE, 0.22) },
    source: TOP_PANEL_NOTE,
    date: TOP_PANEL_NOTE,
    headline: { base: WHITE, shadow: tint('#000000', 0.6) },
  },
  broadcastTv: {
    channelText: NEWS_CHANNEL,
    tagText: 'BẢN TIN THỜI SỰ',
    header: { fill: tint('#081024', 0.92), border: tint(WHITE, 0.22) },
    live: { fill: ALERT_RED, text: WHITE, word: 'LIVE' },
    channel: { text: '#F8FAFC' },
    date: { fill: tint(WHITE, 0.12), text: '#E2E8F0', border: tint(WHITE, 0.2) },
    screenFrame: tint(WHITE, 0.36),
    strip: { fill: tint('#081024', 0.94), border: tint(WHITE, 0.2), shadow: tint('#000000', 0.45) },
    stripEdge: ALERT_RED,
    tag: ALERT_TAG,
    source: { text: '#94A3B8' },
    headline: { base: WHITE, shadow: tint('#000000', 0.65) },
  },
  editorialCard: {
    channelText: NEWS_CHANNEL,
    tagText: 'TIÊU ĐIỂM',
    panel: { top: NAVY, bottom: INK },
    channel: { fill: tint(NAVY, 0.78), text: WHITE, border: tint(WHITE, 0.28) },
    card: { fill: '#FAF9F6', shadow: tint('#000000', 0.42) },
    tag: { text: WHITE },
    date: { text: '#475569' },
    separator: tint(NAVY, 0.12),
    source: { text: '#334155' },
    headline: { base: NAVY, highlight: ALERT_RED },
    /** Without its card the headline stands on the dark ground below the photo. */
    bareHeadline: { base: WHITE, shadow: tint('#000000', 0.92) },
  },
  /** The badges that stay over the footage of body scenes. */
  bodyHeader: {
    dockTab: { ...DOCK_TAB, channelText: 'DÂN TRÍ' },
    source: { fill: tint(INK, 0.74), text: '#F8FAFC', border: tint(WHITE, 0.22) },
    tag: ALERT_TAG,
    channel: { text: WHITE, border: tint(WHITE, 0.28) },
  },
  /** The headline card of body scenes, and the date that takes its place when subtitles stand alone. */
  lowerThird: {
    card: { fill: tint(INK, 0.86), border: tint(WHITE, 0.18), shadow: tint('#000000', 0.48) },
    tag: ALERT_TAG,
    date: { text: INK },
    headline: { base: WHITE, shadow: tint('#000000', 0.82) },
  },
  showbiz: {
    channelText: 'SHOWBIZ 24H',
    channel: { text: WHITE, border: tint(WHITE, 0.28) },
    reactions: [
      { fill: '#E11D48', glyph: '♥' },
      { fill: '#F59E0B', glyph: '★' },
      { fill: '#2563EB', glyph: '▲' },
    ],
    reaction: { text: WHITE, shadow: tint('#000000', 0.45) },
    headline: { base: WHITE, shadow: tint('#000000', 0.82) },
  },
  dualStack: {
    channelText: NEWS_CHANNEL,
    topShade: tint('#000000', 0.48),
    divider: tint('#000000', 0.55),
    channel: { fill: tint('#0B101C', 0.72), text: WHITE, border: tint(WHITE, 0.24) },
    card: { fill: tint('#0B101C', 0.78), border: tint(WHITE, 0.22), shadow: tint('#000000', 0.48) },
    headline: { base: WHITE, shadow: tint('#000000', 0.92) },
  },
  fadeHook: {
    channelText: NEWS_CHANNEL,
    dockTab: { ...DOCK_TAB, channelText: 'DÂN TRÍ' },
    topShade: tint('#000000', 0.68),
    source: { fill: tint(INK, 0.68), text: '#F8FAFC', border: tint(WHITE, 0.22) },
    channel: { text: WHITE, border: tint(WHITE, 0.32) },
    /** The slanted channel badge of "news_vireo28". */
    starChannel: ALERT_TAG,
    tag: ALERT_TAG,
    date: DATE_BADGE,
    secondBar: tint(WHITE, 0.28),
    headline: { base: WHITE, shadow: tint('#000000', 0.88) },
  },
  classicCard: {
    channelText: 'LUMETRA',
    dockTab: { ...DOCK_TAB, channelText: 'LUMETRA' },
    channel: { fill: tint('#000000', 0.48), text: WHITE, border: tint(WHITE, 0.28) },
    date: DATE_BADGE,
    windowBorder: tint(WHITE, 0.34),
    windowBorderOverBackdrop: tint(WHITE, 0.42),
    headline: { base: WHITE, shadow: tint('#000000', 0.82) },
  },
})
