import { expect, test } from 'vitest'
import type { MediaAsset, Project, QueueJob, SourceBundle } from '../records/index.ts'
import { gatherScriptMaterial } from './script-material.ts'

const ADDRESS = 'https://bao.example/ho'
const LAKE = 'Khu cắm trại ven hồ đón khách trở lại từ sáng nay, sau ba ngày đóng cửa để dọn bốn tấn rác.'
const PETROL = 'Từ 15h chiều nay, mỗi lít xăng giảm 500 đồng. Đây là lần giảm thứ ba liên tiếp trong tháng.'
const photo = { id: 'p', kind: 'image', path: '/harvested/ho.jpg', name: 'ho', duration: 0 } as MediaAsset

const BUNDLE: SourceBundle = {
  ok: true,
  sourceUrl: ADDRESS,
  sourceKind: 'article',
  title: 'Khu cắm trại ven hồ mở cửa trở lại',
  siteName: 'BÁO MẪU',
  publishedDateText: '17/08/2026',
  cleanBodyText: LAKE,
  assets: [photo],
}

const gather = (readText: string, cleanBodyText: string) => {
  const bundle = { ...BUNDLE, cleanBodyText, isTextTyped: true, readText }
  const project = { inputSourceMode: 'article', sourceUrl: ADDRESS, topicPrompt: cleanBodyText, assets: [] }
  return gatherScriptMaterial(project as unknown as Project, { harvestedBundle: bundle } as QueueJob)
}

test.each([
  ['corrected', LAKE, LAKE.replace('bốn', 'năm')],
  ['told in her own words', LAKE, 'Hồ sạch rồi! Khu cắm trại mở cửa, nhớ mang rác về nhé.'],
  ['translated', 'The camp site at the lake has opened again after it was closed for three days.', PETROL],
])('a text that was %s keeps the title, the source and the photos of its article', (_how, read, typed) => {
  expect(gather(read, typed)).toMatchObject({ siteName: 'BÁO MẪU', body: typed, assets: [photo] })
})

test('another article that is pasted in its place has nothing of them', () => {
  const none = { title: '', siteName: '', publishedDateText: '', assets: [], harvested: [] }
  expect(gather(LAKE, PETROL)).toMatchObject({ ...none, body: PETROL })
})

test.each([
  [
    'the summary of its feed',
    'Khu cắm trại ven hồ mở cửa trở lại: đón khách từ sáng nay, sau ba ngày dọn rác.',
    LAKE,
  ],
  [
    'a correction of hers',
    'Khu cắm trại ven hồ mở cửa từ ngày mai.',
    `Khu cắm trại ven hồ mở cửa từ ngày mai.\n\n${LAKE}`,
  ],
])('beside an article that was read now stands %s', (_what, topicPrompt, body) => {
  const project = { inputSourceMode: 'article', sourceUrl: ADDRESS, topicPrompt, assets: [] }
  expect(gatherScriptMaterial(project as unknown as Project, undefined, BUNDLE).body).toBe(body)
})
