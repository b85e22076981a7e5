/*
 * Checks how a typed pair is merged into the dictionary and which narrations a changed dictionary
 * makes worth reading again. The default config is the shared starting point, and the tests derive
 * changed copies from it, so they don't depend on their order. One group looks at the entries that
 * withPair returns; the other gives buildAffectedTextMatcher a config before and after and tries
 * the resulting predicate on texts.
 */
import { describe, expect, test } from 'vitest'
import { DEFAULT_PRONUNCIATION_CONFIG, type PronunciationDictConfig } from '../../../shared/index.ts'
import { buildAffectedTextMatcher } from './affected-texts.ts'
import { withPair } from './dictionary-edits.ts'

const presets = DEFAULT_PRONUNCIATION_CONFIG

describe('a typed word', () => {
  test('changes the entry that it names, in its place', () => {
    const once = withPair(presets, { from: 'shopee', to: 'Sốp   pi', caseSensitive: false })
    expect(once.entries).toHaveLength(6)
    expect(once.entries[1]).toMatchObject({ id: 'preset_shopee', from: 'shopee', to: 'Sốp pi' })
    // 'ai' finds the entry 'AI', whose spelling and case flag both stay, whereas 'shopee' above
    // replaced the spelling 'Shopee'.
    const twice = withPair(once, { from: 'ai', to: 'ÂY   AI', caseSensitive: false })
    expect(twice.entries).toHaveLength(6)
    expect(twice.entries[0]).toEqual({
      id: 'preset_ai',
      from: 'AI',
      to: 'ÂY AI',
      enabled: true,
      caseSensitive: true,
    })
  })

  test('comes first when it is new, and switches the own words on', () => {
    const off = { ...presets, rules: { ...presets.rules, custom: false } }
    // A case-sensitive 'SHOPEE' does not count as the preset 'Shopee', so it becomes an entry of
    // its own.
    const grown = withPair(off, { from: 'SHOPEE', to: 'Sốp', caseSensitive: true })
    expect(grown.entries.map((entry) => entry.from).slice(0, 3)).toEqual(['SHOPEE', 'AI', 'Shopee'])
    expect(grown.rules.custom).toBe(true)
    // toBe asks for the same object: a blank word changes nothing, not even the custom switch.
    expect(withPair(off, { from: ' ', to: 'x', caseSensitive: false })).toBe(off)
  })
})

describe('narrations to read again', () => {
  const changed = (change: Partial<PronunciationDictConfig>) => ({ ...presets, ...change })
  const rule = (name: string) => changed({ rules: { ...presets.rules, [name]: false } })
  const entries = (change: (from: string) => object) =>
    changed({ entries: presets.entries.map((entry) => ({ ...entry, ...change(entry.from) })) })
  const shopee = entries((from) => (from === 'Shopee' ? { caseSensitive: true } : {}))
  const noAi = entries((from) => (from === 'AI' ? { enabled: false } : {}))

  // The first list of a row must match, the second must not. Without 'AI' even 'MAIL' is affected,
  // as the capitals are found inside a word, but 'Ai' is not.
  test.each([
    ['the master switch', changed({ enabled: false }), ['Không có gì.'], []],
    ['a rule', rule('date'), ['Năm 1990', 'giá VNĐ.', 'mất 5%'], ['giá VNĐX', 'USDT tăng', 'Không có gì.']],
    ['a case flag', shopee, ['mua trên SHOPEE', 'Shopee'], ['Năm 1990']],
    ['a word in capitals', noAi, ['AI', 'MAIL'], ['ai đó', 'Ai']],
    ['the own words', rule('custom'), ['livestream', 'GEN Z'], ['Năm 1990']],
  ])('after a change of %s', (_name, after, affected, others) => {
    const matches = buildAffectedTextMatcher(presets, after)!
    expect(affected.filter((text) => !matches(text))).toEqual([])
    expect(others.filter(matches)).toEqual([])
  })

  test('are none when nothing sounds different, or nothing is known of before', () => {
    // reverse works in place, so it gets a copy and the shared presets keep their order.
    const moved = changed({ entries: [...presets.entries].reverse() })
    expect(buildAffectedTextMatcher(presets, moved)).toBeUndefined()
    expect(buildAffectedTextMatcher(undefined, changed({ enabled: false }))).toBeUndefined()
  })
})
