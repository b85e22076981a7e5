import { expect, it } from 'vitest'
import { gatherScriptMaterial, resolveEffectiveNewsVisual, wanderingTextOf } from '../../../shared/index.ts'
import { openTestStudio, testAsset, testScene } from '../test-studio.ts'

const OFFER = 'Nồi chiên 5 lít, giá 990 nghìn. Bảo hành 12 tháng.'

it('a film of goods says nothing that she has not said, and no news words', () => {
  const studio = openTestStudio()
  studio.now.setInputSourceMode('video')
  studio.now.appendMediaAssetsToTimeline([testAsset('/1.jpg'), testAsset('/2.jpg')])
  expect(studio.now.scenes[1]!.displayHeadline).toContain('PHÂN ĐOẠN')
  studio.now.setMode('sales')
  studio.now.appendMediaAssetsToTimeline([testAsset('/3.jpg')])
  studio.now.addScene()
  expect(
    studio.now.scenes.map(({ displayHeadline, ttsSpokenText }) => displayHeadline + ttsSpokenText),
  ).toEqual(['', '', '', ''])
  expect(studio.now.projectTitle).toBe('Review Sản Phẩm Nổi Bật')

  studio.now.updateScene(studio.now.scenes[0]!.id, { ttsSpokenText: OFFER })
  expect(studio.now.scenes[0]!.displayHeadline).toContain('990 NGHÌN')
  studio.now.applyManualVideoScript({ scriptText: OFFER, narrationMode: 'hook_then_original' })
  expect(studio.now).toMatchObject({
    projectTitle: 'Nồi chiên 5 lít, giá 990 nghìn',
    videoNarrationMode: 'full_commentary',
    scenes: [{ mediaPath: '/1.jpg', isSoundbite: false }],
  })

  studio.now.applyManualVideoScript({ scriptText: OFFER.replace('990', '890') })
  expect(studio.now.projectTitle).toBe('Nồi chiên 5 lít, giá 890 nghìn')
  expect(studio.now.scenes[0]!.displayHeadline).toContain('890')
  studio.now.setProjectTitle('Nồi chiên Hạnh')
  studio.now.applyManualVideoScript({ scriptText: OFFER })
  expect(studio.now.projectTitle).toBe('Nồi chiên Hạnh')
  expect(studio.now.scenes[0]!.displayHeadline).toContain('HẠNH')
})

it.each([
  ['sales_blue_map', 'TIN NÓNG', ''],
  ['sales_blue_map', 'SALE 50%', 'SALE 50%'],
  ['news_60giay', 'TIN NÓNG', 'TIN NÓNG'],
])('%s shows the tag "%s" as "%s"', (templateId, breakingTagText, shown) => {
  expect(resolveEffectiveNewsVisual(templateId, { breakingTagText }).breakingTagText).toBe(shown)
})

it('the wandering text names the channel until she types another', () => {
  const kit = { channelBadge: 'SHOP HẠNH' }
  expect(['@LumetraStudio', '@hanh', ''].map((typed) => wanderingTextOf(typed, kit))).toEqual([
    'SHOP HẠNH',
    '@hanh',
    '',
  ])
})

it('photos without clips become an item of their own, which opens only when nothing else is open', () => {
  const studio = openTestStudio()
  studio.now.addPhotoItem([testAsset('/kem.jpg'), testAsset('/hop.jpg')])
  studio.wait(1000)
  studio.now.addPhotoItem([testAsset('/chao.jpg')])
  expect(studio.now.queue).toMatchObject([
    {
      title: 'kem',
      sourceType: 'topic',
      snapshot: { scenes: [{ mediaPath: '/kem.jpg' }, { mediaPath: '/hop.jpg' }] },
    },
    { title: 'chao', inputSourceMode: 'video', snapshot: { scenes: [{ mediaPath: '/chao.jpg' }] } },
  ])
  expect(studio.now).toMatchObject({ inputSourceMode: 'video', projectTitle: 'kem', scenes: [{}, {}] })
  expect(studio.now.activeQueueJobId).toBe(studio.now.queue[0]!.id)
  studio.now.selectQueueJobForEditing(studio.now.queue[1]!.id)
  expect(studio.now).toMatchObject({ projectTitle: 'chao', scenes: [{ mediaPath: '/chao.jpg' }] })
})

it('a script shows the photos of its own item, also those that the former script left out', () => {
  const studio = openTestStudio()
  const offered = (id: string) => {
    studio.now.selectQueueJobForEditing(id)
    const job = studio.now.queue.find((one) => one.id === id)
    return gatherScriptMaterial(studio.now, job).assets.map(({ path }) => path)
  }
  studio.now.addPhotoItem([testAsset('/kem.jpg'), testAsset('/hop.jpg')])
  studio.wait(1000)
  studio.now.addPhotoItem([testAsset('/chao.jpg')])
  studio.now.addBatchVideoFiles([testAsset('/noi.mp4')])
  const [kem, chao, noi] = studio.now.queue.map(({ id }) => id) as [string, string, string]
  studio.now.appendMediaAssetsToTimeline([testAsset('/nap.jpg')])
  studio.now.setScenes([testScene('s', 'Kem mới về.', { mediaPath: '/kem.jpg' })])
  expect([chao, noi, kem].map(offered)).toEqual([
    ['/chao.jpg'],
    ['/noi.mp4'],
    ['/kem.jpg', '/hop.jpg', '/nap.jpg'],
  ])
})
