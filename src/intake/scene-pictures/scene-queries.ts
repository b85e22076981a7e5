import { hasMarkedLetter } from '../../shared/index.ts'
import { oneLine } from '../page/page-text.ts'
import { sanitizeVisualPhotoQuery } from '../words/clean-query.ts'
import { hasProductModelMismatch } from '../words/model-match.ts'
import {
  detectSceneForeignLocation,
  GENERIC_EN_NEWS_ANGLES,
  GENERIC_VI_NEWS_ANGLES,
  PERSON_PHRASES,
  STORY_PHRASES,
  showsPeopleOrEvent,
} from '../words/photo-subjects.ts'
import { isVietnameseNewsContext, WHOLE_COUNTRY } from '../words/places.ts'
import { foldedWords, plainText } from '../words/plain-words.ts'
import type { SceneTexts } from '../words/scene-target.ts'
import { ofStory, shortenQuery } from '../words/short-query.ts'
import { extractStoryEntityProfile, type StoryEntityProfile } from '../words/story-profile.ts'
import { OwnQuery, SHORTEST_QUERY } from './own-query.ts'
import {
  behind,
  inTownOrStory,
  productAngles,
  readScene,
  type SceneReading,
  storyAngles,
} from './scene-reading.ts'

/*
 * What to search for a scene's picture, in the order in which the searches are tried. Each kind of subject has a function
 * of its own that gives its queries in order; an empty text is none.
 */

/** Leaves room for the story before a headline. */
const HEADLINE_WORDS = 5
/** The same for a worded query. */
const WORDED_QUERY_WORDS = 6

interface SceneSearch extends SceneReading {
  scene: SceneTexts
  articleTitle: string
  sceneIndex: number
  sourceUrl: string
  profile: StoryEntityProfile
  own: OwnQuery
}

const at = <T>(list: readonly T[], index: number): T => list[index % list.length]!

/** Queries in their order, each once. */
function eachOnce(queries: readonly string[]): string[] {
  const byKey = new Map<string, string>()
  for (const query of queries.map(oneLine)) {
    const key = query.toLowerCase()
    if (query.length >= SHORTEST_QUERY && !byKey.has(key)) byKey.set(key, query)
  }
  return [...byKey.values()]
}

function ofProduct({ target, own, aspect, isGame, sceneIndex }: SceneSearch): string[] {
  const { exactSubject: subject } = target
  const isThisModel = !hasProductModelMismatch(own.text, target.familyToken, target.exactModelCode)
  const angles = productAngles(isGame)
  return [
    isThisModel && !own.isPicked ? own.text : '',
    aspect ? `${subject} ${aspect}` : '',
    `${subject} ${at(angles, sceneIndex)}`,
    `${subject} ${at(angles, sceneIndex + 3)}`,
    isThisModel ? own.text : '',
  ]
}

function ofPublicPerson({ target, own }: SceneSearch): string[] {
  const { exactSubject: subject } = target
  const isNamed = own.names(target)
  const context = own.contextOf(target)
  return [
    isNamed && !own.isPicked ? own.text : '',
    context && `${subject} ${context} ${behind(subject, PERSON_PHRASES.context)}`,
    ...PERSON_PHRASES.first.map((phrase) => `${subject} ${behind(subject, phrase)}`),
    isNamed ? own.text : '',
  ]
}

/** Somebody whom only the story tells apart from others of the same name. */
function ofPrivatePerson({ target, foreignPlace, profile }: SceneSearch): string[] {
  const { exactSubject: subject } = target
  const { primaryAnchor: anchor, vietnamGeo = WHOLE_COUNTRY } = profile
  return [
    `${subject} ${foreignPlace ?? behind(subject, vietnamGeo)}`,
    anchor.includes(subject) ? '' : ofStory(anchor, subject),
  ]
}

function ofNamedStory({ profile, own, aspect, isGame, sceneIndex }: SceneSearch): string[] {
  const { primaryAnchor: anchor, secondaryAnchor: second } = profile
  const angles = storyAngles(profile, isGame)
  return [
    own.isPicked ? '' : own.of(anchor),
    aspect ? `${anchor} ${aspect}` : '',
    `${anchor} ${at(angles, sceneIndex)}`,
    `${second || anchor} ${at(angles, sceneIndex + 3)}`,
    own.of(anchor),
  ]
}

const anchorOf = ({ profile, articleTitle }: SceneSearch): string =>
  sanitizeVisualPhotoQuery(profile.primaryAnchor || articleTitle, articleTitle)

/** The story as a whole, from another side for each scene. */
function storyQuery(search: SceneSearch): string {
  const { profile, articleTitle, sourceUrl, scene, sceneIndex } = search
  const anchor = anchorOf(search)
  if (!anchor) return ''
  const isVietnamese = isVietnameseNewsContext(articleTitle, sourceUrl, scene.ttsSpokenText)
  const angles = profile.person
    ? PERSON_PHRASES.first.map((phrase) => behind(anchor, phrase))
    : isVietnamese
      ? GENERIC_VI_NEWS_ANGLES
      : GENERIC_EN_NEWS_ANGLES
  return ofStory(anchor, at(angles, sceneIndex))
}

/**
 * Picked words find pictures of anything; those of the story at least belong to it. And lines that are all searched by
 * the title would ask for the same picture.
 */
const storyFirst = (search: SceneSearch): string =>
  search.own.isPicked || (search.own.isTitle && search.sceneIndex > 0) ? storyQuery(search) : ''

function ofForeignPlace(search: SceneSearch): string[] {
  const { own, event, foreignPlace: place } = search
  const anchor = anchorOf(search)
  return [
    storyFirst(search),
    event ? ofStory(anchor, `${place} ${event}`) : '',
    own.text === '' || detectSceneForeignLocation(own.text) ? own.text : ofStory(own.text, place!),
    event ? ofStory(anchor, `${event} ${place}`) : '',
  ]
}

/**
 * A line's headline as a query, behind the beginning of the story's own where it says nothing of that. The story's
 * stands in for one of fewer than three words.
 */
function headlineQuery({ scene, own, articleTitle, profile }: SceneSearch): string {
  // Picked words hold those of the headline, and a line that is searched by the title has none of its own.
  const headline = own.isPicked || own.isTitle ? '' : plainText(scene.displayHeadline)
  if (headline.split(' ').length < 3) return sanitizeVisualPhotoQuery('', articleTitle)
  const said = foldedWords(headline)
  const isOnStory = foldedWords(profile.primaryAnchor)
    .slice(0, 2)
    .every((word) => said.includes(word))
  if (isOnStory) return sanitizeVisualPhotoQuery(headline, articleTitle)
  return ofStory(profile.primaryAnchor, sanitizeVisualPhotoQuery(shortenQuery(headline, HEADLINE_WORDS)))
}

/** What a scene without names begins with: its own query where it can't mislead, else its line. */
function wordedFirst(search: SceneSearch): string[] {
  const { own } = search
  if (own.isPicked) return []
  // Anybody's "grilled salmon fillet on plate" will do.
  if (own.isOnStory || (own.isWorded && !showsPeopleOrEvent(own.given))) return [own.text]
  const worded = own.isWorded ? ofStory(anchorOf(search), shortenQuery(own.text, WORDED_QUERY_WORDS)) : ''
  return [headlineQuery(search), worded]
}

function ofEverydayEvent(search: SceneSearch): string[] {
  const { profile, own, event, domain, sceneIndex } = search
  return [
    storyFirst(search),
    ...wordedFirst(search),
    event ? inTownOrStory(profile, event) : '',
    ...(domain
      ? [
          inTownOrStory(profile, at(domain.viAngles, sceneIndex), 'vi'),
          inTownOrStory(profile, at(domain.enAngles, sceneIndex)),
        ]
      : [headlineQuery(search), storyQuery(search)]),
    own.of(anchorOf(search)),
  ]
}

/** The queries of the first search: the scene's own, then some around whatever it or the story names. */
export function buildEntityAnchoredSceneQueries(
  scene: SceneTexts,
  articleTitle: string,
  sceneIndex = 0,
  sourceUrl = '',
  profile = extractStoryEntityProfile(
    articleTitle,
    `${scene.displayHeadline ?? ''} ${scene.ttsSpokenText ?? ''}`,
  ),
): string[] {
  const reading = readScene(scene, articleTitle, profile)
  const { target, foreignPlace } = reading
  const isPublic = target.kind === 'person' && !target.isPrivateCitizen
  const isForeigner = target.kind === 'person' && !hasMarkedLetter(target.exactSubject)
  const standsAlone = foreignPlace !== undefined || target.kind === 'product_model' || isForeigner
  const own = new OwnQuery(scene, articleTitle, profile, standsAlone)
  const search: SceneSearch = { ...reading, scene, articleTitle, sceneIndex, sourceUrl, profile, own }

  if (target.kind === 'product_model') return eachOnce(ofProduct(search))
  if (isPublic) return eachOnce(ofPublicPerson(search))
  const ofPerson = target.kind === 'person' ? ofPrivatePerson(search) : []
  if (profile.hasConcreteNamedEntity) return eachOnce([...ofPerson, ...ofNamedStory(search)])
  const ofScene = foreignPlace ? ofForeignPlace(search) : ofEverydayEvent(search)
  const queries = eachOnce([...ofPerson, ...ofScene])
  return queries.length > 0 ? queries : eachOnce([storyQuery(search)])
}

/** The queries for a scene that the first search left empty: fewer and stricter, with other photo subjects. */
export function buildStrictOnTopicRecoveryQueries(
  scene: SceneTexts,
  articleTitle: string,
  sceneIndex = 0,
  profile = extractStoryEntityProfile(articleTitle),
): string[] {
  const { target, isGame, foreignPlace, event, domain } = readScene(scene, articleTitle, profile)
  const { kind, exactSubject: subject } = target
  const { primaryAnchor: anchor, secondaryAnchor: second } = profile

  if (kind === 'product_model') {
    const angles = productAngles(isGame)
    return eachOnce([5, 7].map((turn) => `${subject} ${at(angles, sceneIndex + turn)}`))
  }
  if (kind === 'person' && !target.isPrivateCitizen)
    return eachOnce(PERSON_PHRASES.recovery.map((phrase) => `${subject} ${behind(subject, phrase)}`))
  if (profile.hasConcreteNamedEntity) {
    const angles = storyAngles(profile, isGame)
    return eachOnce([`${anchor} ${at(angles, sceneIndex + 5)}`, `${second} ${at(angles, sceneIndex + 7)}`])
  }
  if (foreignPlace && event) return eachOnce([ofStory(anchor, `${foreignPlace} ${event}`)])
  const ofEvent = event ? inTownOrStory(profile, event) : ''
  if (!domain)
    return eachOnce([ofEvent, ...(anchor ? STORY_PHRASES.map((phrase) => ofStory(anchor, phrase)) : [])])
  return eachOnce([
    ofEvent,
    inTownOrStory(profile, at(domain.enAngles, sceneIndex + 3)),
    inTownOrStory(profile, at(domain.viAngles, sceneIndex + 4), 'vi'),
    inTownOrStory(profile, at(domain.enAngles, sceneIndex + 5)),
  ])
}
