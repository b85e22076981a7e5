import type { ScenePhase, VideoTemplate } from '../records/index.ts'
import { BUILT_IN_TEMPLATES } from './templates.ts'

/** Ids that older projects hold, and the template that took their place. */
const TEMPLATE_ALIASES = new Map([['news_eyeplus', 'news_dual_stack_equal']])

/**
 * The template of an id; an unknown id gives the first one. The layout rules compare ids as they
 * are, so wherever an id enters the program it becomes `getTemplateById(id).id` first.
 */
export function getTemplateById(id: string | null | undefined): VideoTemplate {
  const known = TEMPLATE_ALIASES.get(id ?? '') ?? id
  return BUILT_IN_TEMPLATES.find((template) => template.id === known) ?? BUILT_IN_TEMPLATES[0]!
}

/** The templates of a mode in table order; an unknown mode has none. */
export function getTemplatesByMode(mode: string): VideoTemplate[] {
  return BUILT_IN_TEMPLATES.filter((template) => template.mode === mode)
}

/** The phase that the scene at an index gets: only two-phase templates have a body. */
export function resolveScenePhaseAt(templateId: string, index: number): ScenePhase {
  return getTemplateById(templateId).phases === 1 || index === 0 ? 'hook' : 'body'
}
