import type { Scene } from '../../shared/index.ts'
import { oneLine } from '../page/page-text.ts'
import { KNOWN_BRAND_TOKENS } from './brands.ts'
import { FOLDED_GENERIC_STOPWORDS } from './generic-words.ts'
import {
  COUNTRY_BEFORE_NAME_REGEX,
  findWellKnownPerson,
  PERSON_PRIVATE_ROLE_PREFIX_REGEX,
  PERSON_PUBLIC_ROLE_PREFIX_REGEX,
  PLACE_LIKE_LADY_REGEX,
  PLACE_OR_ORG_FALSE_PERSON_REGEX,
  PRECEDING_PLACE_WORD_REGEX,
  PROPER_PERSON_NAME_HEAD_REGEX,
  VN_COMMON_SURNAME_PERSON_REGEX,
} from './people.ts'
import { foldAccentsLower, foldedWords, isVietnameseSyllable, plainText } from './plain-words.ts'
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
/** Enough to hold the longest place word before a name. */
const WORDS_BEFORE_CHARS = 24

const compact = (text: string) => foldAccentsLower(text).replace(/[\s_-]+/g, '')

/** Whether "Anh" stands inside a sentence, where its capital makes it the country. */
const isCountry = (role: string, before: string) =>
  role === 'Anh' && !/(?:^|[.!?…:;"“”'‘’(\n–-])\s*$/.test(before)

/** A text without the countries and companies at its beginning. */
function behindCountriesAndCompanies(text: string): string {
  const company = /^([\p{L}\p{N}]+)\s+/u.exec(text)
  const skipped =
    COUNTRY_BEFORE_NAME_REGEX.exec(text)?.[0] ??
    (company && KNOWN_BRAND_TOKENS.has(company[1]!.toLowerCase()) ? company[0] : '')
  return skipped === '' ? text : behindCountriesAndCompanies(text.slice(skipped.length))
}

/** The name at the beginning of what follows a role: "Pháp Emmanuel Macron" names Emmanuel Macron. */
function nameBehindRole(text: string): string | undefined {
  const rest = behindCountriesAndCompanies(text)
  const name = PROPER_PERSON_NAME_HEAD_REGEX.exec(rest)?.[0]
  if (name || rest === text) return name
  // "Mỹ Linh" and "Anh Thơ" are names of their own, "Anh Starmer" is not.
  const whole = PROPER_PERSON_NAME_HEAD_REGEX.exec(text)?.[0]
  return whole?.split(/\s+/).every(isVietnameseSyllable) ? whole : undefined
}

/** The first name in a text that stands behind one of the roles. */
export function extractRolePrefixedPersonName(text: string, roles: RegExp): string | undefined {
  for (const match of text.matchAll(roles)) {
    if (isCountry(match[1]!, text.slice(0, match.index))) continue
    if (PLACE_LIKE_LADY_REGEX.test(text.slice(match.index))) continue
    const name = nameBehindRole(text.slice(match.index + match[0].length))
    if (name && !PLACE_OR_ORG_FALSE_PERSON_REGEX.test(name)) return oneLine(name)
  }
  return undefined
}

function surnamedPerson(text: string): string | undefined {
  for (const { index, 0: name } of text.matchAll(VN_COMMON_SURNAME_PERSON_REGEX)) {
    const before = text.slice(Math.max(0, index - WORDS_BEFORE_CHARS), index)
    if (!PRECEDING_PLACE_WORD_REGEX.test(before) && !PLACE_OR_ORG_FALSE_PERSON_REGEX.test(name))
      return oneLine(name)
  }
  return undefined
}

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
  const person = (name: string, isPrivateCitizen: boolean): SceneTarget => ({
    kind: 'person',
    exactSubject: name,
    requiredTokens: foldedWords(name),
    isPrivateCitizen,
    overrideGenericRelated: !isPrivateCitizen,
  })
  const privately = extractRolePrefixedPersonName(text, PERSON_PRIVATE_ROLE_PREFIX_REGEX)
  if (privately) return person(privately, true)
  const publicly =
    findWellKnownPerson(text) ?? extractRolePrefixedPersonName(text, PERSON_PUBLIC_ROLE_PREFIX_REGEX)
  if (publicly) return person(publicly, false)
  const surnamed = surnamedPerson(text)
  return surnamed ? person(surnamed, true) : undefined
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
