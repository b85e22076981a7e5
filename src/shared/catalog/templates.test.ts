/*
 * Checks the template table against the voices, music and layout rules it refers to, and then the
 * rules that depend on a template id. Stored ids must first resolve to a known template; phases,
 * scene looks and the fade deck follow from it. The last test concerns the project state instead
 * and tells article previews from real scenes.
 */
import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { resolveSceneLook } from '../stage/scene-look.ts'
import {
  getDualStackSpecForTemplate,
  isPureArticleMediaPreviewScenes,
  shouldOverlayBottomFadeDeckForTemplate,
} from '../stage/template-rules.ts'
import { VIENEU_BASE_VOICES } from './cpu-voices.ts'
import { getTemplateById, getTemplatesByMode, resolveScenePhaseAt } from './template-lookups.ts'
import { BUILT_IN_TEMPLATES } from './templates.ts'

it('offers ten looks for news and two for sales, with voices and music that exist', () => {
  // An unknown or empty mode gives an empty list, unlike an unknown id, which falls back to the
  // first template.
  expect(['news', 'sales', 'video', ''].map((mode) => getTemplatesByMode(mode).length)).toEqual([10, 2, 0, 0])
  // The path is relative to this test file, so moving either file breaks the read.
  const manifest = readFileSync(new URL('../../../resources/audio/bgm.json', import.meta.url), 'utf8')
  const musicIds = (JSON.parse(manifest) as { bgms: { id: string }[] }).bgms.map((track) => track.id)
  for (const template of BUILT_IN_TEMPLATES) {
    expect(VIENEU_BASE_VOICES.map((voice) => voice.id)).toContain(template.defaultVoiceId)
    expect(musicIds).toContain(template.defaultBgmId)
    // A template without a dual-stack spec yields undefined here, and its signature must then have
    // no split mode either.
    expect(getDualStackSpecForTemplate(template.id)?.mode).toBe(template.visualSignature.topBottomSplitMode)
  }
})

it.each([
  ['news_eyeplus', 'news_dual_stack_equal'],
  ['sales_blue_map', 'sales_blue_map'],
  ['news_dual_stack', 'news_60giay'],
  ['NEWS_DANTRI', 'news_60giay'],
  [' news_dantri', 'news_60giay'],
  ['constructor', 'news_60giay'],
  ['__proto__', 'news_60giay'],
  [undefined, 'news_60giay'],
])('opens the stored template id %s as %s', (stored, id) => {
  // Ids are compared exactly: wrong case or a leading space ends at the first template, and just
  // the alias is translated.
  expect(getTemplateById(stored).id).toBe(id)
})

it('gives only two-phase templates a body', () => {
  const phases = (id: string) => [0, 1, 2].map((index) => resolveScenePhaseAt(id, index))
  expect(phases('news_vireo28')).toEqual(['hook', 'hook', 'hook'])
  expect(phases('news_60giay')).toEqual(['hook', 'body', 'body'])
})

it.each([
  ['news_60giay', 'hook', false, 'hook'],
  ['news_60giay', 'body', false, 'body'],
  ['news_vireo28', 'body', false, 'hook'],
  ['news_vireo28', 'body', true, 'clean_soundbite'],
  ['news_60giay', 'hook', true, 'hook'],
] as const)('draws on %s a %s scene (soundbite: %s) as %s', (templateId, phase, isSoundbite, look) => {
  // A one-phase template draws even a `body` scene as `hook`. The soundbite flag changes the look
  // on `news_vireo28` but not for the hook of `news_60giay`.
  expect(resolveSceneLook({ phase, isSoundbite }, templateId)).toBe(look)
})

it('lets the fade deck lie only where a template has room for it', () => {
  // Each pair holds the answer for phase 1 first, then for the other phase.
  const allowed = (id: string) =>
    [true, false].map((isPhase1) => shouldOverlayBottomFadeDeckForTemplate(id, isPhase1))
  expect(allowed('news_dantri')).toEqual([true, false])
  expect(allowed('sales_split_shin')).toEqual([true, true])
  expect(allowed('news_headline_top')).toEqual([false, false])
  expect(allowed('news_dual_stack_top_zoom')).toEqual([false, false])
})

it('knows scenes that are only previews of an article', () => {
  // Spoken text made of blanks counts as none.
  const preview = { id: 'art-prev-1', ttsSpokenText: '  ', isSoundbite: false }
  const state = { isDemoProject: false, inputSourceMode: 'article' as const, scenes: [preview] }
  expect(isPureArticleMediaPreviewScenes(state)).toBe(true)
  // Each state departs from the accepted one in a single point, so a failure shows which condition
  // was lost.
  const others = [
    { ...state, isDemoProject: true },
    { ...state, inputSourceMode: 'video' as const },
    { ...state, scenes: [] },
    { ...state, scenes: [preview, { ...preview, id: 'scene-2' }] },
    { ...state, scenes: [{ ...preview, ttsSpokenText: 'a' }] },
    { ...state, scenes: [{ ...preview, isSoundbite: true }] },
  ]
  expect(others.filter(isPureArticleMediaPreviewScenes)).toEqual([])
})
