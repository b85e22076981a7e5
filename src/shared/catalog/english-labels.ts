import type { VoiceCategory } from '../records/index.ts'

// English labels of things whose Vietnamese labels stand where they are shown.

/** Tabs of the voice picker. */
export const VOICE_CATEGORY_LABELS_EN: ReadonlyMap<string, string> = new Map<VoiceCategory | 'all', string>([
  ['all', 'All'],
  ['hot', 'Top Picks'],
  ['review', 'Review'],
  ['podcast', 'Podcast'],
  ['news', 'News'],
  ['science', 'Science'],
  ['story', 'Storytelling'],
])

/** Badge of a voice's row. */
export const VOICE_CATEGORY_BADGES_EN: ReadonlyMap<string, string> = new Map<VoiceCategory, string>([
  ['hot', 'Hot'],
  ['review', 'Review'],
  ['podcast', 'Podcast'],
  ['news', 'News'],
  ['science', 'Science'],
  ['story', 'Story'],
])

/** Elements of the stage that can be clicked or dragged. */
export const STAGE_HIT_LABEL_EN: ReadonlyMap<string, string> = new Map([
  ['brand_channel', 'Channel Badge'],
  ['brand_source', 'Source Credit'],
  ['brand_date', 'Date Badge'],
  ['breaking_tag', 'Corner Tag'],
  ['scene_headline', 'Scene Headline'],
  ['subtitle', 'Subtitles'],
  ['ticker', 'News Ticker'],
  ['static_logo', 'Channel Logo'],
  ['static_text', 'Text Overlay'],
  ['background', 'Backdrop'],
  ['scene_media', 'Scene Media'],
])
