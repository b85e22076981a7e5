import { expect, test } from 'vitest'
import type { QueueJob, Scene, SourceBundle } from '../../../shared/index.ts'
import { CHANGED_SINCE_FILM, LAST_FILM_IS_SMALL } from '../../store/index.ts'
import { testAsset } from '../../store/test-studio.ts'
import { describeScript, describeSource, progressWords } from './job-facts.ts'

const job = (fields: Partial<QueueJob>) => ({ inputSourceMode: 'article', ...fields }) as QueueJob
const bundle = (pictures: number, characters: number, ok = true) =>
  ({
    ok,
    assets: Array(pictures).fill({ kind: 'image' }),
    cleanBodyText: 'x'.repeat(characters),
  }) as SourceBundle
const scenes = (...list: [text: string, mediaPath?: string, isSoundbite?: boolean][]) => ({
  scenes: list.map(
    ([ttsSpokenText, mediaPath, isSoundbite = false]) => ({ ttsSpokenText, mediaPath, isSoundbite }) as Scene,
  ),
})

const photos = [testAsset('/a.jpg')]

test.each([
  [{ mediaDurationSec: 12.5, harvestedBundle: bundle(3, 900) }, '12.5s'],
  [{ mediaDurationSec: 0, harvestedBundle: bundle(3, 900) }, 'Đã tải · 3 ảnh'],
  [{ harvestedBundle: bundle(0, 900) }, 'Bài gốc · 900 kt'],
  [{ harvestedBundle: bundle(3, 900, false), topicOrOffer: 'x'.repeat(80) }, 'Bài gốc · 80 kt'],
  [{ topicOrOffer: 'x'.repeat(79) }, 'CHƯA TẢI'],
  [{ sourceType: 'topic', topicOrOffer: 'x'.repeat(40) }, 'Bài gốc · 40 kt'],
  [{ topicOrOffer: 'x'.repeat(79), inputSourceMode: 'video' }, 'VIDEO'],
  [{ sourceType: 'topic', inputSourceMode: 'video', addedAssets: photos }, 'ẢNH'],
  [{ sourceType: 'url', inputSourceMode: 'video', addedAssets: photos }, 'VIDEO'],
] as const)('source: %#', (fields, text) => {
  expect(describeSource(job(fields)).words[0]).toBe(text)
})

test.each([
  [{}, 'Chưa viết KB'],
  [{ snapshot: scenes(['  ']) }, 'Chưa viết KB'],
  [{ snapshot: scenes(['Câu một.', '/a.jpg'], ['Câu hai.', ' '], ['']) }, 'KB: 3 câu (1/3 ảnh)'],
  [{ snapshot: scenes(['', '/a.mp4', true]) }, 'Chưa viết KB'],
  [{ snapshot: scenes(['', '/a.mp4', true]), inputSourceMode: 'video' }, 'KB: Mở đầu + Video gốc'],
  [{ snapshot: scenes(['Câu một.', '/a.mp4']), inputSourceMode: 'video' }, 'KB: 1 câu'],
] as const)('script: %#', (fields, text) => {
  expect(describeScript(job(fields)).words[0]).toBe(text)
})

test('an item whose film has to be made again says why in both languages', () => {
  expect(progressWords(CHANGED_SINCE_FILM)[1]).toMatch(/^Edited since/)
  expect(progressWords(LAST_FILM_IS_SMALL)[1]).toBe('The last film is 720P — tick to export again')
  expect(progressWords('Đang dựng…')).toEqual(['Đang dựng…', 'Đang dựng…'])
})
