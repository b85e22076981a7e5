import { describe, expect, it } from 'vitest'
import type { Scene } from '../records/index.ts'
import { splitSpeechIntoNaturalPhrases } from './speech-phrases.ts'
import { buildTimelineSubtitleCues, findActiveSubtitleCueAtTime } from './subtitle-cues.ts'

const CONFIG = { enabled: true, mode: 'karaoke_word', maxWordsPerLine: 5, uppercase: false } as const

function scene(ttsSpokenText: string, estimatedDurationSec: number, more: Partial<Scene> = {}): Scene {
  return {
    id: `s-${ttsSpokenText.slice(0, 3)}`,
    index: 0,
    phase: 'body',
    displayHeadline: '',
    ttsSpokenText,
    imageSearchQuery: '',
    motionStyle: 'blur_3zone',
    inSec: 0,
    outSec: 0,
    estimatedDurationSec,
    isSoundbite: false,
    bgVideoVolumePercent: 0,
    safetyRedX: false,
    ...more,
  }
}

describe('phrases', () => {
  const fortyHan = '新'.repeat(40)
  it.each<[string, number | undefined, string[]]>([
    ['   ', 5, []],
    ['một hai ba bốn năm sáu', 5, ['một hai ba', 'bốn năm sáu']],
    ['1 2 3 4 5 6 7 8 9 10 11', undefined, ['1 2 3 4', '5 6 7 8', '9 10 11']],
    ['a b c', 1, ['a b', 'c']],
    ['Giá 3,5 triệu, lúc 10:30.', 5, ['Giá 3,5 triệu,', 'lúc 10:30.']],
    ['<hl>Bão số 3</hl> vào bờ', 5, ['Bão số 3 vào bờ']],
    ['Nếu điểm < 5 hoặc > 9', 10, ['Nếu điểm < 5 hoặc > 9']],
    ['PGS. TS. Trần Văn Nam, Bệnh viện K', 5, ['PGS. TS. Trần Văn Nam,', 'Bệnh viện K']],
    ['Sáng nay tại TP. Hồ Chí Minh', 4, ['Sáng nay tại', 'TP. Hồ Chí Minh']],
    ['Ông J. Biden bổ sung vitamin C. Tốt.', 5, ['Ông J. Biden bổ', 'sung vitamin C.', 'Tốt.']],
    ['你好。今天天气很好，我们去公园吧！', 5, ['你好。', '今天天气很好，', '我们去公园吧！']],
    ['他问：“真的吗！？”没人回答。', 5, ['他问：“真的吗！？”', '没人回答。']],
    ['– Giá vàng tăng. – Vì sao — ai biết?', 5, ['– Giá vàng tăng.', '– Vì sao —', 'ai biết?']],
    [fortyHan, 5, [fortyHan.slice(0, 14), fortyHan.slice(0, 14), fortyHan.slice(0, 12)]],
    [fortyHan.slice(0, 12), 5, [fortyHan.slice(0, 12)]],
    ['橋は3月5日に開通し12万人が渡った。', 3, ['橋は3月5日に', '開通し12万人が', '渡った。']],
    ['その朝にはおよそ1万2400人が訪れた。', 5, ['その朝にはおよそ', '1万2400人が訪れた。']],
    ['Ce matin-là environ 12 400 personnes', 4, ['Ce matin-là environ', '12 400 personnes']],
    ['Mua ngay gọi số 0912 345 678 giao tận nơi', 5, ['Mua ngay gọi số', '0912 345 678 giao tận nơi']],
    ['Đặt qua số 0912 34 56 78 trước 8h', 5, ['Đặt qua số', '0912 34 56 78 trước 8h']],
    [
      'มีประชาชนกว่า 12,500 คนเดินข้ามสะพานในสองชั่วโมงแรก',
      5,
      ['มีประชาชนกว่า', '12,500 คนเดิน', 'ข้ามสะพานในสอง', 'ชั่วโมงแรก'],
    ],
    ['ร้านเปิดเวลา 06.30 น. และปิดเวลา 20.00', 3, ['ร้านเปิดเวลา 06.30 น.', 'และปิดเวลา 20.00']],
    ['काम दो बार टला। महापौर ने कहा', 5, ['काम दो बार टला।', 'महापौर ने कहा']],
    ['สวัสดีครับทุกคน วันนี้อากาศดี ไปเที่ยวกัน', 2, ['สวัสดีครับทุกคน วันนี้อากาศดี', 'ไปเที่ยวกัน']],
  ])('splits %s under a limit of %s', (text, limit, phrases) => {
    expect(splitSpeechIntoNaturalPhrases(text, limit)).toEqual(phrases)
  })
})

describe('cues', () => {
  it('keeps to a voice that its scene cuts off', () => {
    const text = 'Chuyên gia khuyên nên thận trọng khi mua vàng lúc này.'
    const voiced = scene(text, 6, { measuredAudioSec: 6 })
    const whole = buildTimelineSubtitleCues([voiced], CONFIG)
    const cut = buildTimelineSubtitleCues([{ ...voiced, userTrimmed: true, inSec: 0, outSec: 3 }], CONFIG)
    expect(cut[0]).toEqual(whole[0])
    expect(cut.at(-1)).toMatchObject({ index: cut.length, endSec: 3 })
    expect(cut.flatMap(({ words }) => words).every(({ startSec }) => startSec < 3)).toBe(true)
  })

  it('shares the time of a line among its words', () => {
    const [cue, ...others] = buildTimelineSubtitleCues([scene('Xin chào các bạn.', 4)], CONFIG)
    expect(others).toEqual([])
    expect(cue).toMatchObject({ index: 1, startSec: 0.04, endSec: 3.68, text: 'Xin chào các bạn.' })
    expect(cue!.words).toEqual([
      { word: 'Xin', startSec: 0.04, endSec: 0.77, durationCs: 73 },
      { word: 'chào', startSec: 0.77, endSec: 1.66, durationCs: 89 },
      { word: 'các', startSec: 1.66, endSec: 2.39, durationCs: 73 },
      { word: 'bạn.', startSec: 2.39, endSec: 3.68, durationCs: 129 },
    ])
  })

  it('keeps the timeline through soundbites and trimmed scenes', () => {
    const cues = buildTimelineSubtitleCues(
      [
        scene('Giá vàng hôm nay tăng mạnh, người dân đổ xô đi mua vàng tích trữ.', 5),
        scene('không ai đọc', 9, { isSoundbite: true, inSec: 1, outSec: 4 }),
        scene('Chuyên gia khuyên nên thận trọng.', 9, {
          userTrimmed: true,
          outSec: 3,
          measuredAudioSec: 2.5,
        }),
      ],
      CONFIG,
    )
    expect(cues.map((cue) => [cue.index, cue.text, cue.startSec, cue.endSec])).toEqual([
      [1, 'Giá vàng hôm', 0.04, 0.912],
      [2, 'nay tăng mạnh,', 0.912, 1.98],
      [3, 'người dân đổ xô đi', 1.98, 3.269],
      [4, 'mua vàng tích trữ.', 3.269, 4.68],
      [5, 'Chuyên gia khuyên', 8.04, 9.099],
      [6, 'nên thận trọng.', 9.099, 10.18],
    ])
    expect(findActiveSubtitleCueAtTime(cues, 0.93)?.index).toBe(1)
    expect(findActiveSubtitleCueAtTime(cues, 0.94)?.index).toBe(2)
    expect(findActiveSubtitleCueAtTime(cues, 6)).toBeUndefined()
  })

  it.each([
    ['a a a a a a a a, ', [1, 1, 1, 1, 1, 1, 1, 1]],
    ['a a a a a a a Nghiêng. ', [1, 1, 1, 1, 1, 1, 1, 2]],
  ])('gives every word of "%s" a moment when the line lasts 0.05 s', (line, durations) => {
    const cues = buildTimelineSubtitleCues([scene(line.repeat(14), 0.8)], { ...CONFIG, maxWordsPerLine: 10 })
    expect(cues).toHaveLength(14)
    for (const cue of cues) {
      expect(cue.words.map((word) => word.durationCs)).toEqual(durations)
      expect(cue.words.at(-1)!.endSec).toBe(cue.endSec)
    }
  })

  it.each([{ enabled: false }, { mode: 'off' as const }])('has no lines with %o', (off) => {
    expect(buildTimelineSubtitleCues([scene('Xin chào', 4)], { ...CONFIG, ...off })).toEqual([])
  })
})

it('cuts Thai between its words, and leaves out what no font has', () => {
  const thai = 'ชาวประมงออกเรือไปจับปลาในทะเลตั้งแต่เช้ามืด'
  const lines = splitSpeechIntoNaturalPhrases(thai, 5)
  expect(lines.join('')).toBe(thai)
  // No line begins with a vowel or tone mark that belongs to the letter before it.
  for (const line of lines) expect(line).not.toMatch(/^[\u0E30-\u0E3A\u0E45-\u0E4E]/)
  expect(splitSpeechIntoNaturalPhrases('Chào 👋🏽 các bạn ❤️ ™ 2')).toEqual(['Chào các bạn ™ 2'])
})
