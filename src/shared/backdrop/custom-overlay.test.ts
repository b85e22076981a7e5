import { expect, test } from 'vitest'
import { DEFAULT_CUSTOM_OVERLAY_CONFIG, DEFAULT_STATIC_TEXT_CONFIG } from '../look/defaults.ts'
import {
  hasCustomBackdropOverride,
  isBottomFadeDeckBackground,
  isCustomBackgroundVideo,
  mergeCustomOverlayWithDefaults,
} from './custom-overlay.ts'

test('any stored overlay becomes a complete one that shares nothing with the defaults', () => {
  for (const raw of [undefined, null, 'x', 7, {}, { background: null }, { background: 'x', staticLogo: 3 }])
    expect(mergeCustomOverlayWithDefaults(raw)).toStrictEqual(DEFAULT_CUSTOM_OVERLAY_CONFIG)

  const changed = mergeCustomOverlayWithDefaults(null)
  changed.background.dimPercent = 1
  changed.staticText.content = 'x'
  expect(mergeCustomOverlayWithDefaults(null)).toStrictEqual(DEFAULT_CUSTOM_OVERLAY_CONFIG)

  const merged = mergeCustomOverlayWithDefaults({
    extra: 1,
    showTemplateChrome: 'false',
    showSceneHeadlines: false,
    background: { future: 1, dimPercent: undefined },
    staticLogo: { scalePercent: 30, logoPath: null },
    bouncingLogo: { logoPath: 7, enabled: true },
    staticText: { content: ['x'], fontSize: '48' },
  })
  expect(merged).not.toHaveProperty('extra')
  expect(merged).toMatchObject({
    showTemplateChrome: true,
    showSceneHeadlines: false,
    background: { future: 1, dimPercent: 25 },
    staticLogo: { scalePercent: 30, opacity: 95, logoPath: '' },
    bouncingLogo: { logoPath: '', enabled: true },
    staticText: { content: DEFAULT_STATIC_TEXT_CONFIG.content, fontSize: 48 },
  })
})

test('path, kind and fade of a stored backdrop', () => {
  const cases: [Record<string, unknown>, Record<string, unknown>, boolean][] = [
    [{ customMediaPath: ' /a/b.MOV ' }, { customMediaPath: '/a/b.MOV', customMediaKind: 'video' }, true],
    [{ customMediaPath: '/a.jpg' }, { customMediaKind: 'image' }, false],
    [{ customMediaPath: '/a.mp4', customMediaKind: 'image' }, { customMediaKind: 'image' }, false],
    [{ customMediaPath: '/a.mp4', customMediaKind: 'gif' }, { customMediaKind: 'video' }, true],
    [{ customMediaKind: 'video' }, { customMediaPath: '', customMediaKind: 'video' }, true],
    [{ fadeEnabled: null }, { fadeEnabled: false }, false],
    [{ fadeEnabled: 'no' }, { fadeEnabled: true }, false],
  ]
  for (const [stored, expected, isVideo] of cases) {
    const { background } = mergeCustomOverlayWithDefaults({ background: stored })
    expect(background, JSON.stringify(stored)).toMatchObject(expected)
    expect(isCustomBackgroundVideo(background), JSON.stringify(stored)).toBe(isVideo)
  }
})

test('a backdrop is a fade deck, an override or neither', () => {
  const media = { mode: 'custom_media', customMediaPath: '/a.jpg' }
  const cases: [Record<string, unknown>, 'fade' | 'override' | 'neither'][] = [
    [{ mode: 'preset_deck' }, 'fade'],
    [{ mode: 'preset_deck', fadeEnabled: false }, 'override'],
    [{ mode: 'solid_color' }, 'override'],
    [{ mode: 'solid_color', fadeEnabled: true }, 'fade'],
    [media, 'fade'],
    [{ ...media, fadeEnabled: false }, 'override'],
    [{ ...media, customMediaPath: '  ' }, 'neither'],
    [{ mode: 'blur', fadeEnabled: true }, 'override'],
    [{ mode: 'template', fadeEnabled: true }, 'neither'],
    [{ mode: 'constructor' }, 'neither'],
  ]
  for (const [background, kind] of cases) {
    expect(isBottomFadeDeckBackground({ background }), JSON.stringify(background)).toBe(kind === 'fade')
    expect(hasCustomBackdropOverride({ background }), JSON.stringify(background)).toBe(kind === 'override')
  }
})
