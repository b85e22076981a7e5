import type { Scene } from '../../shared/index.ts'
import { oneLine } from '../page/page-text.ts'
import { FOLDED_GENERIC_STOPWORDS } from './generic-words.ts'
import { namedPerson } from './named-person.ts'
import type { ShownField } from './people.ts'
import { foldAccentsLower, foldedWords, plainText } from './plain-words.ts'
import { PRODUCT_MODEL_EXTRACTORS } from './product-models.ts'
import type { StoryEntityProfile } from './story-profile.ts'

/** The one product model or person that a scene speaks of. */
export interface SceneTarget {
  kind: 'product_model' | 'person' | 'none'
  exactSubject: string
  familyToken?: string
  exactModelCode?: string
  /** The folded words that the texts beside a fitting picture must carry. */
  requiredTokens: readonly string[]
  isPrivateCitizen?: boolean
  /** In which a person's office makes a public face. */
  field?: ShownField
  /** Pictures of the story in general don't serve this scene. */
  overrideGenericRelated: boolean
}

export type SceneTexts = Partial<Pick<Scene, 'ttsSpokenText' | 'displayHeadline' | 'imageSearchQuery'>>

const NO_TARGET: SceneTarget = {
  kind: 'none',
  exactSubject: '',
  requiredTokens: [],
  overrideGenericRelated: false,
}

const compact = (text: string) => foldAccentsLower(text).replace(/[\s_-]+/g, '')

function productIn(text: string, profile: StoryEntityProfile | undefined): SceneTarget | undefined {
  for (const { familyToken, regex, extractCode } of PRODUCT_MODEL_EXTRACTORS) {
    const exactSubject = oneLine(regex.exec(text)?.[1] ?? '')
    if (exactSubject === '') continue
    const exactModelCode = extractCode(exactSubject)
    const anchor = compact(profile?.primaryAnchor ?? '')
    const isStorySubject =
      profile?.hasSpecificProductOrFranchise === true &&
      anchor.includes(compact(exactModelCode)) &&
      foldAccentsLower(profile.primaryAnchor).includes(familyToken)
    return {
      kind: 'product_model',
      exactSubject,
      familyToken,
      ...(exactModelCode && { exactModelCode }),
      requiredTokens: [...new Set(foldedWords(exactSubject))].filter(
        (word) => !FOLDED_GENERIC_STOPWORDS.has(word),
      ),
      overrideGenericRelated: !isStorySubject,
    }
  }
  return undefined
}

function personIn(text: string): SceneTarget | undefined {
  const person = namedPerson(text)
  return (
    person && {
      kind: 'person',
      exactSubject: person.name,
      requiredTokens: foldedWords(person.name),
      isPrivateCitizen: person.isPrivate,
      ...(person.field && { field: person.field }),
      overrideGenericRelated: !person.isPrivate,
    }
  )
}

/**
 * What exactly a scene speaks of: a product model before a person, else nothing in particular. Its sentence tells,
 * then its headline. Its picture query counts only when both name nothing, and not when it begins with words of the
 * title, as the built-in writer's do: they name the story's subject or, cut as they are, nobody.
 */
export function extractSceneSpecificTarget(scene: SceneTexts, profile?: StoryEntityProfile): SceneTarget {
  const targetIn = (text: string | undefined) => {
    const plain = plainText(text)
    return productIn(plain, profile) ?? personIn(plain)
  }
  const told = targetIn(scene.ttsSpokenText) ?? targetIn(scene.displayHeadline)
  if (told) return told
  const isOfTitle = foldedWords(scene.imageSearchQuery)
    .slice(0, 3)
    .every((word) => profile?.headlineWords.has(word))
  return (!isOfTitle && targetIn(scene.imageSearchQuery)) || NO_TARGET
}
