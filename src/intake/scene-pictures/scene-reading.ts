import { hasMarkedLetter } from '../../shared/index.ts'
import { FAMILY, KNOWN_BRAND_TOKENS } from '../words/brands.ts'
import {
  COMPANY_EDITORIAL_ANGLES,
  detectSceneForeignLocation,
  GAME_EDITORIAL_ANGLES,
  GENERIC_EN_NEWS_ANGLES,
  PRODUCT_EDITORIAL_ANGLES,
  SCENE_EVENT_TO_EN_VISUALS,
  VI_TO_EN_VISUAL_ASPECTS,
  VIETNAMESE_VISUAL_DOMAIN_HINTS,
} from '../words/photo-subjects.ts'
import { type VietnamGeoLabel, WHOLE_COUNTRY } from '../words/places.ts'
import { plainText } from '../words/plain-words.ts'
import { extractSceneSpecificTarget, type SceneTarget, type SceneTexts } from '../words/scene-target.ts'
import { ofStory } from '../words/short-query.ts'
import type { StoryEntityProfile } from '../words/story-profile.ts'

/* What the texts of a scene and its story offer for a picture. */

export interface SceneReading {
  target: SceneTarget
  isGame: boolean
  foreignPlace?: string
  /** What the scene's words show as an English photo subject. */
  aspect?: string
  event?: string
  /** Photo subjects of the story's domain, for stories of the country. */
  domain?: (typeof VIETNAMESE_VISUAL_DOMAIN_HINTS)[number]
}

export function readScene(
  scene: SceneTexts,
  articleTitle: string,
  profile: StoryEntityProfile,
): SceneReading {
  const headline = plainText(scene.displayHeadline)
  const spoken = plainText(scene.ttsSpokenText)
  const text = [headline, spoken, plainText(scene.imageSearchQuery)].join(' ')
  const target = extractSceneSpecificTarget(scene, profile)
  const isGame = target.familyToken === FAMILY.gta || profile.isGameStory
  const isProduct = !isGame && (target.kind === 'product_model' || profile.hasSpecificProductOrFranchise)
  const serves = { product: isProduct, game: isGame, any: true }
  const story = [plainText(articleTitle), spoken, headline].join(' ')
  return {
    target,
    isGame,
    foreignPlace: detectSceneForeignLocation(text),
    aspect: VI_TO_EN_VISUAL_ASPECTS.find(({ of, pattern }) => serves[of] && pattern.test(text))?.enAngle,
    event: SCENE_EVENT_TO_EN_VISUALS.find(({ pattern }) => pattern.test(text))?.enVisual,
    domain: profile.isDomesticVietnamStory
      ? VIETNAMESE_VISUAL_DOMAIN_HINTS.find(({ pattern }) => pattern.test(story))
      : undefined,
  }
}

/** Photo subjects that suit what a story names. */
export function storyAngles(profile: StoryEntityProfile, isGame: boolean): readonly string[] {
  if (isGame) return GAME_EDITORIAL_ANGLES
  if (profile.hasSpecificProductOrFranchise) return PRODUCT_EDITORIAL_ANGLES
  const isCompany = [...profile.coreEntityTokens].some((word) => KNOWN_BRAND_TOKENS.has(word))
  return isCompany ? COMPANY_EDITORIAL_ANGLES : GENERIC_EN_NEWS_ANGLES
}

export const productAngles = (isGame: boolean): readonly string[] =>
  isGame ? GAME_EDITORIAL_ANGLES : PRODUCT_EDITORIAL_ANGLES

/** The form of a phrase that goes with a name. */
export const behind = (name: string, phrase: { vi: string; en: string }): string =>
  hasMarkedLetter(name) ? phrase.vi : phrase.en

/**
 * What a picture of everyday life shows, in the town of the story. Without a town it stands behind the story itself,
 * since a country is full of other events.
 */
export function inTownOrStory(
  { vietnamGeo: place = WHOLE_COUNTRY, primaryAnchor }: StoryEntityProfile,
  subject: string,
  language: keyof VietnamGeoLabel = 'en',
): string {
  return place === WHOLE_COUNTRY && primaryAnchor
    ? ofStory(primaryAnchor, subject)
    : `${place[language]} ${subject}`
}
