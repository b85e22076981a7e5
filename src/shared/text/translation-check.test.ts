import { expect, it } from 'vitest'
import { detectSourceNeedsTranslation } from './translation-check.ts'

const VIETNAMESE = 'Tin nóng vừa cập nhật, diễn biến mới đang gây chú ý.'
const ENGLISH = 'Breaking news just in: here is the latest update.'
const FRENCH = 'À l’été, la fenêtre était fermée et le café a été très animé.'
const CHINESE = '突发快讯，最新现场进展刚刚曝光。我们将持续关注事件的最新发展。'
const KANA = 'これはひらがなだけでかかれたとてもながいぶんしょうです'

it.each([
  [VIETNAMESE, 'vi-VN', false],
  [VIETNAMESE.toUpperCase(), 'vi', false],
  [VIETNAMESE, 'en-US', true],
  [ENGLISH, 'vi-VN', true],
  [ENGLISH, 'en-GB', false],
  [FRENCH, 'vi-VN', true],
  [CHINESE, 'vi-VN', true],
  [CHINESE, 'ja-JP', false],
  [KANA, 'zh-CN', false],
  [ENGLISH, 'ko-KR', true],
  ['เหตุการณ์สำคัญที่กำลังเป็นกระแสขณะนี้', 'th-TH', false],
  ['Срочные новости: главные подробности', 'ru', false],
  ['Срочные новости: главные подробности', 'uk', true],
  ['abcdefghij klmnopqrs 1234567890', 'vi-VN', false],
  [undefined, undefined, false],
])('judges "%s" for %s', (text, target, needsTranslation) => {
  expect(detectSourceNeedsTranslation(text, target).needsTranslation).toBe(needsTranslation)
})

it('counts letters only', () => {
  expect(detectSourceNeedsTranslation(VIETNAMESE, 'vi')).toEqual({
    needsTranslation: false,
    viDiacriticRatio: 11 / 39,
    letterCount: 39,
    targetLanguageCode: 'vi-VN',
  })
  expect(detectSourceNeedsTranslation('đ'.repeat(19), 'en')).toMatchObject({
    viDiacriticRatio: 0,
    letterCount: 19,
  })
})
