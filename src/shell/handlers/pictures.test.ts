import { expect, test, vi } from 'vitest'
import type { ScenePictures } from '../../intake/index.ts'
import type { MediaAsset, Scene } from '../../shared/index.ts'
import { pictureHandlers } from './pictures.ts'

const origin = { gone: false, push: () => {}, onOverlayReply: () => () => {} }
const found = { allAssets: [], enrichedAssets: [], relatedArticlesCount: 0 }
const assets = [{ id: 'a' }] as MediaAsset[]
const scenes = [{ mediaPath: '/a.jpg' }, { mediaPath: ' ' }, {}] as Scene[]

function answerWith(pictures: Partial<ScenePictures>) {
  const { enrichScenesWebImages, searchWebBroll } = pictureHandlers(pictures as ScenePictures)
  return { enrich: enrichScenesWebImages, search: searchWebBroll }
}

test('a script gets its pictures, or a sentence that says why not', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const works = answerWith({ enrichScenesWithDistinctWebImages: async () => ({ ...found, scenes }) })
  expect(await works.enrich(origin, { scenes, assets })).toMatchObject({ ok: true, filledCount: 1 })
  expect(await works.enrich(origin, { scenes: [], assets })).toEqual({
    ok: false,
    scenes: [],
    allAssets: assets,
    enrichedAssets: [],
    filledCount: 0,
    errorMessage: 'Chưa có câu nào để tìm ảnh. Hãy tạo kịch bản trước.',
  })
  const fails = answerWith({
    enrichScenesWithDistinctWebImages: () => Promise.reject(new Error('Ổ đĩa đầy.')),
  })
  expect(await fails.enrich(origin, { scenes, assets })).toMatchObject({
    ok: false,
    scenes,
    allAssets: assets,
    errorMessage: 'Ổ đĩa đầy.',
  })
})

test('without a network the pictures that are there stay as they are', async () => {
  const enrichScenesWithDistinctWebImages = async () => ({ ...found, scenes: [], isNetworkLost: true })
  const { enrich } = answerWith({ enrichScenesWithDistinctWebImages })
  expect(await enrich(origin, { scenes, assets })).toMatchObject({
    ok: false,
    scenes,
    errorMessage: 'Không tìm được ảnh vì mất kết nối mạng.',
  })
})

test('only clean paths and short texts reach the search', async () => {
  const searchEditorialBrollAssets = vi.fn(async () => [])
  const paths = ['/a.jpg', '../b.jpg', '//server/c.jpg', '', 7, `/${'d'.repeat(600)}`] as string[]
  await answerWith({ searchEditorialBrollAssets }).search(origin, {
    query: 'lũ',
    excludePaths: [...paths, ...Array.from({ length: 40 }, (_, place) => `/${place}.jpg`)],
    referenceImagePaths: ['/a.jpg', '/b.jpg', '/c.jpg'],
    sceneSpokenText: 'x'.repeat(900),
  })
  expect(searchEditorialBrollAssets).toHaveBeenCalledWith('lũ', 4, {
    excludePaths: ['/a.jpg', ...Array.from({ length: 29 }, (_, place) => `/${place}.jpg`)],
    referenceImagePaths: ['/a.jpg', '/b.jpg'],
    sceneSpokenText: 'x'.repeat(500),
    selectBestOne: false,
  })
})
