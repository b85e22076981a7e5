import { describe, expect, it } from 'vitest'
import type { DirectorRequest, MediaAsset } from '../../shared/index.ts'
import { cannedTextsFor } from '../canned/index.ts'
import { partSentence } from '../texts/scene-sentences.ts'
import { normalizeSpokenForLanguage } from '../texts/spoken-text.ts'
import { buildOfflineVideoCommentaryChunks } from './offline-chunks.ts'
import { buildOfflineDirectorScript } from './offline-director.ts'

const NEWS: Partial<DirectorRequest> = {
  mode: 'news',
  inputSourceMode: 'article',
  targetLanguage: 'vi-VN',
  templateId: 'news_60giay',
  assets: [],
  enrichWebImages: false,
}
const clip = (id: string, duration: number) =>
  ({ id, path: `/${id}.mp4`, kind: 'video', duration, width: 1920, height: 1080 }) as MediaAsset
const write = (request: Partial<DirectorRequest>, warning?: string) =>
  buildOfflineDirectorScript({ ...NEWS, ...request }, warning)
const spoken = (request: Partial<DirectorRequest>) =>
  write(request).scenes.map((scene) => scene.ttsSpokenText)

describe('canned sentences', () => {
  it.each(['vi-VN', 'en-US'])('in %s are short and are read as they stand', (language) => {
    const texts = cannedTextsFor(language)
    const sets = [...texts.commentary.values(), texts.salesBeats]
    const sentences = [...sets.flat(), ...texts.hookLines.values()]
    expect(texts.commentary.size).toBe(8)
    expect(texts.hookLines.size).toBe(8)
    for (const set of sets) expect(set.filter((sentence) => sentence.includes('{subject}'))).toEqual([set[0]])
    for (const sentence of sentences) {
      expect(sentence.split(' ').length, sentence).toBeLessThanOrEqual(14)
      expect(normalizeSpokenForLanguage(sentence, language)).toBe(sentence)
    }
  })

  it('come back with a lead-in, the subject without its own mark', () => {
    const chunks = buildOfflineVideoCommentaryChunks('SPORTS', 'Vì sao giá vàng tăng?', 8)
    expect(chunks[0]).toBe('Cùng theo dõi câu chuyện: Vì sao giá vàng tăng.')
    expect(chunks.slice(6)).toEqual([
      'Trở lại ý chính, cùng theo dõi câu chuyện: Vì sao giá vàng tăng.',
      'Và một lần nữa, hãy nhìn vào bối cảnh của câu chuyện.',
    ])
    expect(buildOfflineVideoCommentaryChunks('sports', '', 1)).toEqual(['Tâm điểm của chúng ta đây rồi!'])
  })
})

describe('a script without a model', () => {
  it('is made from nothing', () => {
    const script = write({})
    expect(script).toMatchObject({
      ok: true,
      usedModel: 'Offline Director',
      projectTitle: 'Bản tin mới',
      suggestedSourceLabel: 'NGUỒN: TỔNG HỢP',
    })
    expect(script.suggestedDateBadge).toMatch(/^NGÀY ĐĂNG: \d\d\/\d\d\/\d{4}$/)
    expect(script.warningMessage).toBeUndefined()
    expect(script.scenes).toHaveLength(10)
    expect(script.scenes[9]?.ttsSpokenText).toMatch(/^Thông tin thêm ở ý 10: /)
    expect(
      script.scenes.every((scene) => !scene.mediaPath && scene.outSec === scene.estimatedDurationSec),
    ).toBe(true)
  })

  it('shares a long article among its scenes', () => {
    const sentence = (index: number) => `Đây là câu số ${index} của bài báo rất dài này.`
    const articleBodyText = Array.from({ length: 40 }, (_, index) => sentence(index)).join(' ')
    const texts = spoken({ articleTitle: 'Một bài báo dài', articleBodyText, autoCtaEnding: true })
    expect(texts).toHaveLength(10)
    expect(texts[0]).toBe('Một bài báo dài.')
    // 39 sentences in 9 shares; two of eleven words pass the cap of 20 words, so each share keeps its first.
    expect(texts[1]).toBe(sentence(1))
    expect(texts[2]).toBe(sentence(5))
    expect(texts[9]).toMatch(/^Đây là câu số 35 .* dài này\. Bạn nghĩ sao về câu chuyện này\?/)
  })

  it('tells long sentences whole, over several scenes', () => {
    const articleBodyText = `Sáng 5/3, cây cầu được đưa vào sử dụng.
* Theo Trung tâm Dự báo Khí tượng Thủy văn Quốc gia, lúc 10h ngày 5/10, tâm bão cách Móng Cái khoảng 350 km.
Ông An nói: "Vùng gần tâm bão có gió mạnh. Người dân nên ở trong nhà."`
    const { scenes } = write({ articleTitle: 'Cầu mới thông xe', articleBodyText, autoCtaEnding: true })
    expect(scenes.slice(0, 6).map((scene) => scene.ttsSpokenText)).toEqual([
      'Cầu mới thông xe.',
      'Sáng 5/3, cây cầu được đưa vào sử dụng.',
      'Theo Trung tâm Dự báo Khí tượng Thủy văn Quốc gia…',
      'lúc 10h ngày 5/10, tâm bão cách Móng Cái khoảng 350 km.',
      'Ông An nói: Vùng gần tâm bão có gió mạnh.',
      'Người dân nên ở trong nhà.',
    ])
    expect(scenes[1]?.displayHeadline).toBe('SÁNG <hl>5/3</hl>, CÂY CẦU ĐƯỢC ĐƯA VÀO SỬ DỤNG')
    expect(scenes[9]?.ttsSpokenText).toMatch(/ Bạn nghĩ sao về câu chuyện này\?/)
    expect(scenes[9]?.displayHeadline).not.toMatch(/BẠN NGHĨ/)
  })

  it.each([
    ['Năm 2016, chị nộp hồ sơ xin làm phi hành gia cùng 4.300 người khác và chỉ 12 người được chọn.'],
    [
      'Hai xe tải va chạm trên quốc lộ 1 đoạn qua Quảng Nam | khiến ba người trên xe khách phía sau bị thương nặng.',
    ],
    ['Chị Hoa, 62 tuổi, thuê trọ ở đường Hàng Mẫu, phường An Bình, quận 12, vốn là công nhân may.'],
    [
      'Xe tải dưới mười tấn được qua cầu ngay trong ngày đầu, | xe nặng hơn phải đợi kết quả thử tải lần hai.',
    ],
    ['Trời mưa, vì thế lễ hội lùi lại đến sáng chủ nhật tuần sau ở cả ba xã ven sông.'],
  ])('a sentence goes on in the next scene only where a speaker would breathe: %s', (parts) => {
    const expected = parts.replace(/,? \| /g, '…|').split('|')
    expect(partSentence(parts.replace(' | ', ' '), 17)).toEqual(expected)
  })

  it('begins no sentence that it does not finish, in any length', () => {
    const sentence = (place: string) =>
      `Cơ quan điều tra ở ${place} đang làm rõ nguyên nhân của vụ cháy tại kho hàng rộng hơn hai nghìn mét vuông nằm sát khu dân cư đông đúc của phường vào rạng sáng nay.`
    const sentences = [
      'An Bình',
      'Hòa Lạc',
      'Tân Phú',
      'Yên Sở',
      'Mỹ Đình',
      'Cầu Giấy',
      'Ba Vì',
      'Gò Vấp',
    ].map(sentence)
    const request = { articleTitle: 'Cháy kho hàng', articleBodyText: sentences.join(' ') }
    for (const targetDurationPreset of ['short', 'standard', 'deep'] as const) {
      const { scenes } = write({ ...request, targetDurationPreset })
      const told = scenes.slice(1).map((scene) => scene.ttsSpokenText)
      expect(told.length).toBeGreaterThan(1)
      expect(told.filter((text) => !sentences.includes(text))).toEqual([])
      const seconds = scenes.reduce((sum, scene) => sum + scene.estimatedDurationSec, 0)
      expect(seconds).toBeLessThan({ short: 36, standard: 54, deep: 72 }[targetDurationPreset])
    }
    const assets = Array.from({ length: 7 }, (_, index) => clip(`c${index}`, 9))
    const { scenes } = write({ ...request, inputSourceMode: 'video', assets })
    expect(new Set(scenes.map((scene) => scene.mediaAssetId)).size).toBe(7)
  })

  it('takes its title from the beginning of a pasted text', () => {
    const topicOrOffer = `Công an TP. Hồ Chí Minh khuyến cáo người dân cảnh giác với cuộc gọi lạ. ${'Nội dung tiếp theo của bài viết. '.repeat(150)}`
    const { projectTitle, scenes } = write({ topicOrOffer })
    expect(projectTitle).toBe('Công an TP. Hồ Chí Minh khuyến cáo người dân cảnh giác với cuộc gọi lạ')
    expect(Math.max(...scenes.map((scene) => scene.ttsSpokenText.split(' ').length))).toBeLessThanOrEqual(20)
  })

  it.each(['en-US', 'ja-JP'])('holds no Vietnamese of its own in %s', (targetLanguage) => {
    const requests: Partial<DirectorRequest>[] = [
      { autoCtaEnding: true },
      { mode: 'sales' },
      { inputSourceMode: 'video', assets: [clip('a', 60)], targetDurationPreset: 'full_video' },
      { inputSourceMode: 'video', assets: [clip('a', 9)], videoNarrationMode: 'hook_then_original' },
    ]
    for (const request of requests)
      expect(JSON.stringify(write({ ...request, targetLanguage }))).not.toMatch(
        /[ăđơưạảấầẩậắằặẹẻẽếềểệịỉọỏốồổộớờởợụủứừửựỳỷỹ]/i,
      )
  })

  it('says when the source stays in its own language', () => {
    const english = 'The city opened its first metro line on Monday after ten years of work.'
    expect(write({ articleBodyText: english }, 'AI bận').warningMessage).toBe(
      'AI bận · Bộ biên kịch ngoại tuyến không dịch được, lời lấy từ nguồn giữ nguyên ngôn ngữ gốc',
    )
  })

  it('crosses out the second picture of a crime, where the template can', () => {
    const articleBodyText =
      'Công an khởi tố bốn người. Công an đã bắt giữ thêm hai người. Tang vật gồm ba xe máy.'
    const crossed = (templateId: string) =>
      write({ articleBodyText, templateId }).scenes.flatMap((scene) => (scene.safetyRedX ? scene.index : []))
    expect(crossed('news_60giay')).toEqual([1])
    expect(crossed('news_dantri')).toEqual([])
  })
})

describe('a clip with its own sound', () => {
  const request: Partial<DirectorRequest> = {
    inputSourceMode: 'video',
    videoNarrationMode: 'hook_then_original',
  }

  it('follows one spoken hook', () => {
    const assets = [clip('a', 20), clip('b', 0.3), clip('c', 8)]
    const { scenes } = write({ ...request, assets, topicOrOffer: 'Bạn nghĩ sao?', autoCtaEnding: true })
    expect(scenes.map((scene) => [scene.mediaAssetId, scene.inSec, scene.outSec, scene.isSoundbite])).toEqual(
      [
        ['a', 7.6, 7.6 + scenes[0]!.estimatedDurationSec, false],
        ['a', 0, 20, true],
        ['c', 0, 8, true],
      ],
    )
    expect(scenes[1]).toMatchObject({ ttsSpokenText: '', bgVideoVolumePercent: 100, userTrimmed: true })
  })

  it.each([
    [
      'Hai xe tải va chạm trên quốc lộ 1 đoạn qua Quảng Nam vào rạng sáng nay khiến ba người bị thương nặng trên đường đi dự đám cưới của một người thân.',
      'Hai xe tải va chạm trên quốc lộ 1 đoạn qua Quảng Nam vào rạng sáng nay.',
    ],
    [
      'Hai xe tải va chạm trên quốc lộ 1 đoạn qua Quảng Nam vào rạng sáng nay và cả ba người bị thương nặng trên đường đi dự đám cưới của một người thân.',
      cannedTextsFor('vi-VN').hookLines.get('news')!.replace('{subject}', 'Va chạm'),
    ],
  ])('has a hook that ends: %s', (articleBodyText, hook) => {
    const { scenes } = write({
      ...request,
      assets: [clip('a', 20)],
      articleTitle: 'Va chạm',
      articleBodyText,
    })
    expect(scenes[0]!.ttsSpokenText).toBe(hook)
  })

  it('is narrated instead when it is too short', () => {
    const script = write({ ...request, assets: [clip('a', 0.4)] }, 'Chưa có Key')
    expect(script.scenes.some((scene) => scene.isSoundbite)).toBe(false)
    expect(script.warningMessage).toBe(
      'Chưa có Key · Nguồn hiện tại không có video gốc dùng được, đã chuyển sang bình luận toàn bộ',
    )
  })
})
