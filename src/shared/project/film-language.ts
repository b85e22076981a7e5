import { breakingTagInLanguage } from '../look/film-labels.ts'
import type { Project } from '../records/index.ts'
import { patched } from '../values.ts'
import { letStudioChoose, type StudioChoiceName, withoutStudioChoices } from './studio-choices.ts'

/*
 * A film speaks the language of its text. Where nobody translates, a project takes the language of its script for itself
 * alone, unless the user chose one for it.
 */

const NAMES: readonly StudioChoiceName[] = ['targetLanguage', 'newsVisualConfig.breakingTagText']

type Speaking = Pick<Project, 'targetLanguage' | 'isLanguageChosen' | 'newsVisualConfig' | 'studioChoices'>

/**
 * What takes back what the present script brought, so that the next one is asked for in the user's own language, and is
 * planned as she wants it also after a text that needed no plan.
 */
export const forgetScript = (project: Speaking): Partial<Project> =>
  withoutStudioChoices(project, [...NAMES, 'smartEditorialAuto'])

/** What changes in a project whose new script is in this language; without one it is in the user's own. */
export function followScriptLanguage(project: Speaking, language: string | undefined): Partial<Project> {
  if (project.isLanguageChosen) return {}
  return letStudioChoose(project, NAMES, ({ targetLanguage, newsVisualConfig }) => {
    if (!language || language === targetLanguage) return {}
    const breakingTagText = breakingTagInLanguage(newsVisualConfig.breakingTagText, language)
    return { targetLanguage: language, newsVisualConfig: patched(newsVisualConfig, { breakingTagText }) }
  })
}
