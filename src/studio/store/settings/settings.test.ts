import { describe, expect, it } from 'vitest'
import { PRIMARY_MODEL } from '../../../shared/index.ts'
import type { StudioState } from '../state.ts'
import { openTestStudio } from '../test-studio.ts'
import { STUDIO_PREFS_STORAGE_KEY as KEY } from './settings.ts'

const FRESH = {
  theme: 'dark',
  language: 'vi',
  selectedTemplateId: 'news_60giay',
  mode: 'news',
  brandKit: { id: 'lumetra-breaking', primaryColorHex: '#700000' },
  aspectRatio: '9:16',
  exportQuality: '1080p',
  targetLanguage: 'vi-VN',
  ttsEngine: 'vieneu',
  viralFormula: 'breaking_urgent',
  videoNarrationMode: 'full_commentary',
  targetDurationPreset: 'standard',
  customDurationSec: 45,
  enrichRelatedMedia: true,
  smartEditorialAuto: true,
  autoOcrOnHarvest: true,
  autoCtaEnding: false,
  recreateVideoParams: false,
  geminiModel: PRIMARY_MODEL,
  bgmPlayMode: 'sequential',
  scenes: [{ id: 'scene-news-1' }, { id: 'scene-news-2' }],
  canUndo: false,
}

describe('the studio opens', () => {
  it.each(['null', '42', '[]', '{"theme"', '{"subtitleConfig":7,"voiceSpeed":null,"bgmIds":{}}'])(
    'with its defaults when the stored settings are %s',
    (stored) => expect(openTestStudio({ stored: { [KEY]: stored } }).now).toMatchObject(FRESH),
  )

  const cases: [string, Record<string, unknown>, Partial<StudioState>][] = [
    ['a chosen online voice', { ttsEngine: 'edge', targetLanguage: 'vi-VN' }, { ttsEngine: 'edge' }],
    ['another language', { ttsEngine: 'vieneu', targetLanguage: 'en-US' }, { ttsEngine: 'vieneu' }],
    ['the GPU engine', { ttsEngine: 'omnivoice', targetLanguage: 'en-US' }, { ttsEngine: 'omnivoice' }],
    ['an online voice without an engine', { voiceId: 'vi-VN-HoaiMyNeural' }, { ttsEngine: 'edge' }],
    [
      'unknown choices',
      { language: 'fr', theme: 'blue', geminiModel: 'x' },
      { language: 'vi', theme: 'dark' },
    ],
    [
      'a former template',
      { selectedTemplateId: 'news_eyeplus' },
      { selectedTemplateId: 'news_dual_stack_equal' },
    ],
  ]
  it.each(cases)('with %s', (_name, stored, expected) => {
    expect(openTestStudio({ stored: { [KEY]: stored } }).now).toMatchObject(expected)
  })

  it.each([
    ['26', 68, 18, 46],
    [26, 54, 26, 54],
  ])('with a fade of %s and %s as %d and %d', (solidBottomPercent, fadeReachPercent, solid, reach) => {
    const customBackground = { mode: 'solid_color', solidBottomPercent, fadeReachPercent }
    const { background } = openTestStudio({ stored: { [KEY]: { customBackground } } }).now.customOverlay
    expect(background).toMatchObject({
      mode: 'solid_color',
      solidBottomPercent: solid,
      fadeReachPercent: reach,
    })
  })

  it('knowing whether the present terms were accepted', () => {
    const accepted = (version: string) =>
      openTestStudio({ stored: { 'lumetra.legal.accepted.v1': { accepted: true, version } } }).now
        .legalTermsAccepted
    expect([accepted('2026-11-26-v1'), accepted('2025-01-01-v1')]).toEqual([true, false])
  })
})

describe('settings', () => {
  it('are stored once the user is quiet, and at the latest when the page goes', () => {
    const studio = openTestStudio()
    const stored = () => JSON.parse(studio.stored.get(KEY) ?? 'null')
    studio.now.setTheme('light')
    studio.wait(100)
    studio.now.setTheme('cream')
    studio.wait(249)
    expect(stored()).toBeNull()
    studio.wait(1)
    expect(stored()).toMatchObject({ theme: 'cream' })
    studio.now.setBgmVolumeDb(-20)
    studio.unloadPage()
    expect(stored()).toMatchObject({ bgmVolumeDb: -20 })
    expect(openTestStudio({ stored: { [KEY]: stored() } }).now).toMatchObject({
      theme: 'cream',
      bgmVolumeDb: -20,
    })
  })
})

it('opens the inspector where the clicked thing can be changed', () => {
  const studio = openTestStudio()
  studio.now.setInspectorCollapsed(true)
  studio.now.selectStageTarget('ticker')
  studio.now.selectStageTarget('ticker')
  expect(studio.now).toMatchObject({
    activeInspectorTab: 'graphics',
    inspectorCollapsed: false,
    stageSelectionTick: 2,
  })
  studio.now.selectStageTarget('scene_media')
  studio.now.selectStageTarget(null)
  expect(studio.now).toMatchObject({ activeInspectorTab: 'template', selectedStageTarget: null })
})

it('holds zoom and play time within their limits', () => {
  const studio = openTestStudio()
  studio.now.setStageZoomPercent(34.4)
  expect(studio.now.stageZoomPercent).toBe(35)
  studio.now.setStageZoomPercent(280)
  studio.now.stepStageZoom(50)
  studio.now.setTimelineZoomPxPerSec(9.6)
  studio.now.setPlayTimeSec(-3)
  expect(studio.now).toMatchObject({ stageZoomPercent: 300, timelineZoomPxPerSec: 10, playTimeSec: 0 })
})
