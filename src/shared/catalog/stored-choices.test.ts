/*
 * Checks that raw stored values turn into choices the program knows. The first test sends a table
 * of function, input and expected result through one loop; the second covers music ids and track
 * lengths. Inputs such as `constructor` and `__proto__` would hit inherited members if a lookup
 * used the keys of a plain object.
 */
import { expect, test } from 'vitest'
import {
  normalizeCustomDurationSec,
  normalizeGeminiModelChoice,
  normalizeTargetDurationPreset,
  normalizeThemeMode,
  normalizeVideoNarrationMode,
  normalizeViralFormula,
  resolveJobWorkspaceMode,
} from './editorial-choices.ts'
import { PRIMARY_MODEL, STABLE_MODEL } from './gemini-models.ts'
import { LEGACY_BGM_ID_MAP } from './music.ts'
import { formatTrackDurationShort, normalizeBgmSelectionIds } from './music-selection.ts'
import { getOverlayTextFontById } from './overlay-text-fonts.ts'

test('stored choices read as ones that the program knows', () => {
  // For custom seconds, 14.4 gives 15 and 500 is held at 240, but unusable input gives 45. That
  // includes -5, which is not raised to 15, and `[60]`, although `Number([60])` is 60.
  const cases: [(raw: unknown) => unknown, unknown, unknown][] = [
    [normalizeGeminiModelChoice, 'offline_local', 'offline_local'],
    [normalizeGeminiModelChoice, 'gemini-switched-off', PRIMARY_MODEL],
    [normalizeGeminiModelChoice, STABLE_MODEL, STABLE_MODEL],
    [normalizeVideoNarrationMode, 'hook_then_original', 'hook_then_original'],
    [normalizeVideoNarrationMode, undefined, 'full_commentary'],
    [normalizeTargetDurationPreset, 'full_video', 'full_video'],
    [normalizeTargetDurationPreset, '__proto__', 'standard'],
    [normalizeThemeMode, 'cream', 'cream'],
    [normalizeThemeMode, 'Light', 'dark'],
    [normalizeViralFormula, 'fast_digest', 'fast_digest'],
    [normalizeViralFormula, null, 'breaking_urgent'],
    [normalizeCustomDurationSec, '60', 60],
    [normalizeCustomDurationSec, 14.4, 15],
    [normalizeCustomDurationSec, 45.5, 46],
    [normalizeCustomDurationSec, 239.5, 240],
    [normalizeCustomDurationSec, 500, 240],
    ...[0, -5, '', 'abc', Infinity, null, [60]].map((raw): [(raw: unknown) => unknown, unknown, unknown] => [
      normalizeCustomDurationSec,
      raw,
      45,
    ]),
    [(id) => getOverlayTextFontById(id as string).id, 'impact', 'impact'],
    [(id) => getOverlayTextFontById(id as string).id, 'constructor', 'be_vietnam'],
  ]
  // The second argument of `expect` names the input when a case fails.
  for (const [normalize, raw, expected] of cases) expect(normalize(raw), String(raw)).toBe(expected)
  // Without an input mode the source type decides; an explicit mode wins over it.
  expect(resolveJobWorkspaceMode({ sourceType: 'files' })).toBe('video')
  expect(resolveJobWorkspaceMode({ sourceType: 'files', inputSourceMode: 'article' })).toBe('article')
  expect(resolveJobWorkspaceMode({ sourceType: 'url' })).toBe('article')
})

test('music ids and lengths', () => {
  // Ids are trimmed before duplicates are dropped, so ` a ` and `a` count once.
  expect(normalizeBgmSelectionIds([' a ', 'a', 'none', '', null, 'b'], 'x')).toEqual(['a', 'b'])
  // An empty list stays empty, whereas null below takes the fallback.
  expect(normalizeBgmSelectionIds([], 'custom')).toEqual([])
  expect(normalizeBgmSelectionIds(null, 'x')).toEqual(['x'])
  for (const id of ['constructor', '__proto__', 'TECH-PULSE'])
    expect(LEGACY_BGM_ID_MAP.get(id)).toBeUndefined()
  // Rounding comes before the split into minutes: 59.5 becomes 60 and reads `1:00`, not `0:60`.
  // Hours are not split off, and 0.3 still gives `0:00` while 0 gives no text.
  const lengths: [unknown, string][] = [
    [5, '0:05'],
    [59.5, '1:00'],
    [125.4, '2:05'],
    [3600, '60:00'],
    [0.3, '0:00'],
    ...[0, -1, undefined, Number.NaN, Infinity, '90'].map((sec): [unknown, string] => [sec, '']),
  ]
  for (const [sec, text] of lengths) expect(formatTrackDurationShort(sec), String(sec)).toBe(text)
})
