import type { StageTarget } from '../store/index.ts'

/** The parts of the inspector that open and close. */
export type InspectorSection = 'advanced' | 'layouts' | 'framing' | 'branding' | 'headline'

/** The section that holds what was picked on the stage, when it is one that can be closed. */
export const SECTION_OF_TARGET: Readonly<Partial<Record<StageTarget, InspectorSection>>> = {
  background: 'layouts',
  scene_media: 'framing',
  brand_channel: 'branding',
  brand_source: 'branding',
  brand_date: 'branding',
  scene_headline: 'headline',
  breaking_tag: 'headline',
  ticker: 'headline',
  subtitle: 'headline',
}

/** Marks the sections that a target leads to; the first one in the panel is scrolled to. */
export const sectionOf = (...targets: StageTarget[]) => ({ 'data-stage-section': targets.join(' ') })

/** Marks the field that gets the focus when its target is picked. */
export const fieldOf = (target: StageTarget) => ({ 'data-stage-field': target })
