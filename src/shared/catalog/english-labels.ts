import type { MotionStyle, VoiceCategory } from '../records/index.ts'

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

export const MOTION_STYLE_EN: ReadonlyMap<string, string> = new Map<MotionStyle, string>([
  ['blur_3zone', 'Standard News Frame (Blur Backdrop)'],
  ['full_bleed_kenburns', 'Full-Bleed Ken Burns Zoom'],
  ['horizontal_pan', 'Cinematic Horizontal Pan'],
  ['split_vertical_collage', 'Top / Bottom Split Collage'],
  ['split_horizontal_async', 'Left / Right Split Frame'],
  ['punch_in', 'Rhythmic Punch-In Zoom'],
  ['static_clean', 'Clean Static Frame'],
])
