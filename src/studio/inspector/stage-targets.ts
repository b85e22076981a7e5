import type { StageTarget } from '../store/index.ts'

/** The parts of the inspector that open and close. */
export type InspectorSection = 'advanced' | 'layouts' | 'framing' | 'branding' | 'headline' | 'subtitles'

/** The section that holds what was picked on the stage, when it is one that can be closed. */
export const SECTION_OF_TARGET: Readonly<Partial<Record<StageTarget, InspectorSection>>> = {
  scene_media: 'framing',
  brand_channel: 'branding',
  brand_source: 'branding',
  brand_date: 'branding',
  scene_headline: 'headline',
  breaking_tag: 'headline',
  ticker: 'headline',
  subtitle: 'subtitles',
}
