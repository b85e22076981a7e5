import { getTemplateById } from '../catalog/template-lookups.ts'
import { EDGE_LANGUAGES, FILIPINO_LANGUAGE_SPEC } from '../catalog/voice-languages.ts'
import { withDefaults } from '../plain-data.ts'
import type { HookLayout, NewsVisualConfig } from '../records/index.ts'
import { DEFAULT_NEWS_VISUAL_CONFIG } from './defaults.ts'

const FULL_BLEED_TEMPLATES: ReadonlySet<string> = new Set([
  'news_60giay',
  'news_dantri',
  'news_vireo28',
  'news_showbiz_deeplove',
])

/** Layout of hook scenes that a template starts with. */
export function getDefaultHookLayoutForTemplate(templateId: string): HookLayout {
  return FULL_BLEED_TEMPLATES.has(templateId) ? 'full_bleed_fade' : 'classic_card'
}

const NEWS_TAGS: ReadonlySet<string> = new Set(
  [...EDGE_LANGUAGES, FILIPINO_LANGUAGE_SPEC].map((spec) => spec.defaultBreakingTag),
)

/** The complete news chrome of a project, whatever its stored record lacks. Goods have no tag but a typed one. */
export function resolveEffectiveNewsVisual(
  templateId: string,
  stored: Partial<NewsVisualConfig> | null | undefined,
): NewsVisualConfig {
  const hookLayout = getDefaultHookLayoutForTemplate(templateId)
  const visual = withDefaults({ ...DEFAULT_NEWS_VISUAL_CONFIG, hookLayout }, stored)
  const isNewsTag = NEWS_TAGS.has(visual.breakingTagText)
  return isNewsTag && getTemplateById(templateId).mode === 'sales'
    ? { ...visual, breakingTagText: '' }
    : visual
}
