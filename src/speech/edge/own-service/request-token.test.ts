import { createHash } from 'node:crypto'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { EDGE_SETTINGS, SECRET_PREFIX } from '../../../../test/fakes/edge-settings.ts'
import { cs64Digest } from './cs64.ts'
import { sha256Digest } from './prefixed-sha256.ts'
import { RequestTokens } from './request-token.ts'
import { buildSsml, escapeXml } from './ssml.ts'

beforeEach(() => vi.useFakeTimers({ now: Date.parse('2026-10-01T07:05:09.999Z') }))
afterEach(() => vi.useRealTimers())

const digestOf = (message: string) =>
  createHash('sha256')
    .update(SECRET_PREFIX + message)
    .digest('hex')

test.each([7, 14, 62, 63, 71, 200])('the digest of %i bytes is that of the secret before them', (length) => {
  const message = 'Bản tin sáng nay. '
    .repeat(12)
    .slice(0, length)
    .replace(/[^ -~]/g, '?')
  expect(sha256Digest(Buffer.from(message), EDGE_SETTINGS).toString('hex')).toBe(digestOf(message))
})

test('the mix of a known message is the known one', () => {
  const message = '134376192000000000INVENTED-TOKEN'
  const digest = Buffer.from(digestOf(message), 'hex')
  expect(cs64Digest(Buffer.from(message), digest, EDGE_SETTINGS)).toEqual([897726118, 2444192248])
})

test('a token holds for five minutes of the service, whose clock counts', () => {
  const tokens = new RequestTokens(EDGE_SETTINGS)
  const token = tokens.generateSecMsGecToken()
  expect(token).toMatch(/^[0-9A-F]{16}-[0-9A-F]{64}$/)
  // 7:05 of that day in steps of 100 ns since 1601.
  expect(token.split('-')[1]!.toLowerCase()).toBe(digestOf('134353119000000000INVENTED-TOKEN'))
  vi.setSystemTime(Date.parse('2026-10-01T07:09:59Z'))
  expect(tokens.generateSecMsGecToken()).toBe(token)
  vi.setSystemTime(Date.parse('2026-10-01T07:10:00Z'))
  expect(tokens.generateSecMsGecToken()).not.toBe(token)

  expect(tokens.adjustClockSkewFromDateHeader('Thu, 01 Oct 2026 07:05:00 GMT')).toBe(true)
  expect(tokens.generateSecMsGecToken()).toBe(token)
  expect(tokens.formatEdgeTimestamp()).toMatch(/^Thu Oct 01 2026 07:05:00 /)
  for (const header of [undefined, '', 'soon'])
    expect(tokens.adjustClockSkewFromDateHeader(header)).toBe(false)
  expect(tokens.generateSecMsGecToken()).toBe(token)
})

test('a time is cut to whole seconds', () => {
  expect(new RequestTokens(EDGE_SETTINGS).formatEdgeTimestamp()).toBe(
    'Thu Oct 01 2026 07:05:09 GMT+0000 (Coordinated Universal Time)',
  )
})

test.each([
  [undefined, ''],
  [`<b>"Tom & 'Lan'"</b>`, '&lt;b&gt;&quot;Tom &amp; &apos;Lan&apos;&quot;&lt;/b&gt;'],
  ['&lt;\n', '&amp;lt;\n'],
  ['một\u0000 hai\u000B ba\uFFFF 🙂\uD83D', 'một hai ba 🙂'],
])('%j is written as %j', (text, escaped) => {
  expect(escapeXml(text)).toBe(escaped)
})

test('the document names voice, language and prosody', () => {
  const form = {
    voice: 'vi-VN-HoaiMyNeural',
    lang: 'vi-VN',
    rate: '+5%',
    pitch: 'default',
    volume: 'default',
  }
  expect(buildSsml('Xin & chào', form)).toMatch(
    /^<speak [^>]*xml:lang="vi-VN"><voice name="vi-VN-HoaiMyNeural"><prosody rate="\+5%" pitch="default" volume="default">Xin &amp; chào<\/prosody><\/voice><\/speak>$/,
  )
})
