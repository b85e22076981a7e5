import { expect, test, vi } from 'vitest'
import { FakeBridge } from '../../../../test/page/fake-bridge.ts'
import { useLumetraStore } from '../../store/index.ts'
import { testAsset } from '../../store/test-studio.ts'
import { findProjectToWrite } from '../../workflows/index.ts'
import { fetchArticle, lengthOfArticleScript, writeArticleScript } from './article-script.ts'

test('an article is read once for its text, its photos and its script', async () => {
  const bridge = new FakeBridge({
    harvestSourceFromUrl: ({ url }) => ({
      ok: true,
      sourceUrl: url,
      sourceKind: 'article',
      title: 'Chợ phiên',
      siteName: 'NGUỒN: BÁO VÙNG CAO',
      publishedDateText: '',
      cleanBodyText: 'Chợ họp từ sáng sớm. '.repeat(60).slice(0, 1200),
      assets: ['1.jpg', '2.jpg', '3.jpg', '4.jpg', '5.jpg', 'clip.mp4'].map((name) =>
        testAsset(`/${name}`, { id: `harvest-${name}` }),
      ),
    }),
    generateDirectorScript: () => {
      throw new Error('Hết lượt.')
    },
  })
  vi.stubGlobal('window', { lumetraApi: bridge.api })
  const studio = useLumetraStore.getState
  studio().addBatchUrlsFromMultiline('https://bao.example/cho')
  studio().selectQueueJobForEditing(studio().queue[0]!.id)
  await fetchArticle()
  await writeArticleScript(true)
  studio().setEnrichRelatedMedia(false)
  await writeArticleScript(true)

  expect(bridge.argumentsOf('harvestSourceFromUrl')).toHaveLength(1)
  const requests = bridge.argumentsOf('generateDirectorScript').map(([request]) => request)
  expect(requests.map((request) => request.enrichWebImages)).toEqual([true, false])
  expect(requests[0]).toMatchObject({
    videoNarrationMode: 'full_commentary',
    smartEditorialAuto: false,
    assets: Array(5).fill({ kind: 'image' }),
  })
  expect(requests[0]!.articleBodyText).toHaveLength(1200)
  expect(requests[0]!.assets).toHaveLength(5)
})

test('the studio chooses the length of a text of her own until she does', async () => {
  const bridge = new FakeBridge({
    generateDirectorScript: () => {
      throw new Error('Hết lượt.')
    },
  })
  vi.stubGlobal('window', { lumetraApi: bridge.api })
  const studio = useLumetraStore.getState
  studio().setArticleLinkDraft('Quán cháo của bà Sáu mở lại sáng nay. '.repeat(9))
  await findProjectToWrite()
  expect(lengthOfArticleScript(studio()).customDurationSec).toBe(27)
  await writeArticleScript(false)
  studio().setTargetDurationPreset('short')
  await writeArticleScript(false)
  const requests = bridge.argumentsOf('generateDirectorScript').map(([request]) => request)
  expect(requests.map((request) => request.smartEditorialAuto)).toEqual([true, false])
})
