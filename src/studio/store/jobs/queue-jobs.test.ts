import { describe, expect, it } from 'vitest'
import type { QueueJob, QueueJobSnapshot, SourceBundle } from '../../../shared/index.ts'
import { openTestStudio, type TestStudio, testAsset, testJob, testScene } from '../test-studio.ts'
import { addressesNotWaiting } from './queue-intake.ts'

const bundle = (fields: Partial<SourceBundle> = {}): SourceBundle => ({
  ok: true,
  sourceUrl: 'https://bao.example/tin',
  sourceKind: 'article',
  title: 'Mưa lớn ở miền Trung',
  siteName: 'Báo Vùng Cao',
  publishedDateText: '05/03/2026',
  cleanBodyText: 'Nội dung bài báo.',
  assets: [
    testAsset('/h1.jpg', { id: 'harvest-1' }),
    testAsset('/h2.jpg', { id: 'harvest-2' }),
    testAsset('/h.mp4', { id: 'harvest-3' }),
  ],
  ...fields,
})

const snapshot = (...lines: string[]): QueueJobSnapshot => ({
  scenes: lines.map((line, place) => testScene(`s${place}`, line)),
})

function studioWith(...jobs: QueueJob[]): TestStudio {
  const studio = openTestStudio()
  for (const job of jobs) studio.now.enqueueJob(job)
  return studio
}

const job = (studio: TestStudio, id: string): QueueJob => studio.now.queue.find((one) => one.id === id)!
const paths = (studio: TestStudio): string[] => studio.now.assets.map((asset) => asset.path)

describe('opening a job', () => {
  it('shows the pictures of an article, and of a video job its clip', () => {
    const studio = studioWith(
      testJob('bai', { harvestedBundle: bundle() }),
      testJob('video', { harvestedBundle: bundle(), inputSourceMode: 'video' }),
    )
    studio.now.selectQueueJobForEditing('bai')
    expect(studio.now).toMatchObject({
      inputSourceMode: 'article',
      projectTitle: 'Mưa lớn ở miền Trung',
      topicPrompt: 'Nội dung bài báo.',
      brandKit: { sourceLabel: 'Báo Vùng Cao', dateBadgeText: '05/03/2026' },
    })
    expect(studio.now.scenes.map((scene) => scene.mediaPath)).toEqual(['/h1.jpg', '/h2.jpg'])

    studio.now.selectQueueJobForEditing('video')
    expect(studio.now).toMatchObject({ inputSourceMode: 'video', topicPrompt: 'Nội dung bài báo.' })
    expect(studio.now.scenes.map((scene) => scene.mediaPath)).toEqual(['/h.mp4'])
    expect(paths(studio)).toEqual(['/h1.jpg', '/h2.jpg', '/h.mp4'])
    studio.now.setInputSourceMode('article')
    expect(studio.now).toMatchObject({ activeQueueJobId: 'bai', scenes: [{}, {}] })
  })

  it('keeps what was edited when another one is opened, also without a word of script', () => {
    const studio = studioWith(testJob('a', { harvestedBundle: bundle() }), testJob('b'), testJob('c'))
    studio.now.selectQueueJobForEditing('a')
    studio.now.selectQueueJobForEditing('b')
    expect(job(studio, 'a').snapshot).toBeUndefined()
    studio.now.updateScene(studio.now.scenes[0]!.id, { ttsSpokenText: 'Lời của tôi.' })
    studio.now.selectQueueJobForEditing('a')
    studio.now.updateScene(studio.now.scenes[1]!.id, { displayHeadline: 'TIÊU ĐỀ CỦA TÔI' })
    studio.now.selectQueueJobForEditing('c')
    studio.now.selectQueueJobForEditing('b')
    expect(studio.now.scenes[0]!.ttsSpokenText).toBe('Lời của tôi.')
    studio.now.setVoiceSpeed(1.4)
    studio.now.selectQueueJobForEditing('a')
    expect(studio.now.scenes[1]!.displayHeadline).toBe('TIÊU ĐỀ CỦA TÔI')
    expect(studio.now.voiceSpeed).toBe(1.4)
  })

  it('credits a project with its own source only', () => {
    const studio = studioWith(
      testJob('a', { harvestedBundle: bundle() }),
      testJob('b', { harvestedBundle: bundle({ siteName: '', publishedDateText: '' }) }),
    )
    const credit = (): string[] => [studio.now.brandKit.sourceLabel, studio.now.brandKit.dateBadgeText]
    const own = credit()
    studio.now.selectQueueJobForEditing('a')
    studio.now.updateBrandKit({ channelBadge: 'KÊNH CỦA TÔI' })
    studio.now.addBatchVideoFiles([testAsset('/clip.mp4')])
    // Her own clip comes from no paper.
    expect(credit()).toEqual(['', own[1]])
    studio.now.setInputSourceMode('article')
    expect(credit()).toEqual(['Báo Vùng Cao', '05/03/2026'])
    studio.now.selectQueueJobForEditing('b')
    expect(credit()).toEqual(own)
    expect(studio.now.brandKit.channelBadge).toBe('KÊNH CỦA TÔI')
  })

  it('finds the photos again that were added to an article or searched for it, also after a restart', () => {
    const written = { harvestedBundle: bundle(), snapshot: snapshot('Một.') }
    const studio = studioWith(testJob('a', written), testJob('b', written))
    studio.now.selectQueueJobForEditing('a')
    const found = testAsset('/tìm.jpg', { id: 'web-broll-1' })
    studio.now.addAssets([found, testAsset('/máy.jpg')], { autoAttachEmptyScenes: false })
    studio.now.selectQueueJobForEditing('b')
    expect(paths(studio)).not.toContain('/tìm.jpg')
    const restarted = openTestStudio()
    const session = JSON.parse(JSON.stringify(studio.now.buildWorkspaceSessionSnapshot()))
    restarted.now.hydrateWorkspaceSession(session)
    restarted.now.selectQueueJobForEditing('a')
    expect(paths(restarted)).toEqual(expect.arrayContaining(['/tìm.jpg', '/máy.jpg']))

    restarted.now.removeAsset(found.id)
    restarted.now.selectQueueJobForEditing('b')
    restarted.now.selectQueueJobForEditing('a')
    expect(paths(restarted)).not.toContain('/tìm.jpg')
  })

  it('restores the settings of a job with a script', () => {
    const studio = studioWith(
      testJob('a', {
        templateId: 'news_eyeplus',
        snapshot: {
          ...snapshot('Một.'),
          ttsEngine: 'vieneu',
          targetLanguage: 'en-US',
          bgmPlayMode: 'random',
        },
      }),
      testJob('b', { snapshot: { ...snapshot('Hai.'), ttsEngine: 'omnivoice', bgmPlayMode: 'sequential' } }),
    )
    studio.now.setExportQuality('2k')
    studio.now.selectQueueJobForEditing('a')
    expect(studio.now).toMatchObject({
      selectedTemplateId: 'news_dual_stack_equal',
      ttsEngine: 'vieneu',
      bgmPlayMode: 'random',
      exportQuality: '2k',
    })
    studio.now.selectQueueJobForEditing('b')
    expect(studio.now).toMatchObject({
      ttsEngine: 'omnivoice',
      bgmPlayMode: 'sequential',
      targetLanguage: 'vi-VN',
    })
  })

  it('lists every file that a scene shows', () => {
    const clip = testScene('s', 'Lời.', { mediaPath: '/khac/x.MP4', outSec: 7 })
    const studio = studioWith(testJob('a', { inputSourceMode: 'video', snapshot: { scenes: [clip] } }))
    studio.now.selectQueueJobForEditing('a')
    expect(studio.now.assets).toMatchObject([{ name: 'x.MP4', kind: 'video', duration: 7 }])
  })
})

describe('the user’s own clips in an article', () => {
  it('stay at a change of mode and when the job is opened; harvested ones go', () => {
    const scenes = [
      testScene('own', '', { mediaPath: '/toi.mp4', mediaAssetId: 'asset-/toi.mp4', isSoundbite: true }),
      testScene('web', 'Lời.', { mediaPath: '/h.mp4', mediaAssetId: 'harvest-3', isSoundbite: true }),
    ]
    const studio = studioWith(testJob('a', { harvestedBundle: bundle(), snapshot: { scenes } }), testJob('b'))
    studio.now.addAssets([testAsset('/toi.mp4')])
    studio.now.selectQueueJobForEditing('a')
    const check = (): void => {
      expect(studio.now.scenes).toMatchObject([
        { mediaPath: '/toi.mp4', isSoundbite: true },
        { isSoundbite: false },
      ])
      expect(studio.now.scenes[1]).not.toHaveProperty('mediaPath')
      expect(paths(studio)).toEqual(['/h1.jpg', '/h2.jpg', '/toi.mp4'])
    }
    check()
    studio.now.setInputSourceMode('video')
    studio.now.setInputSourceMode('article')
    check()
  })
})

describe('bringing sources in', () => {
  it('makes a job of each line', () => {
    const studio = openTestStudio()
    const long = 'x'.repeat(60)
    const text = `https://www.bao.example/duong-dan-rat-dai-cua-bai-bao.html\r\n\n  ${long} \nhttps://a.example/1\nhttps://a.example/1`
    expect(studio.now.addBatchUrlsFromMultiline(text)).toBe(4)
    expect(studio.now.queue.map(({ title, sourceType }) => [title, sourceType])).toEqual([
      ['bao.example/duong-dan-rat-dai-cua-bai', 'url'],
      ['x'.repeat(52), 'topic'],
      ['a.example/1', 'url'],
      ['a.example/1', 'url'],
    ])
    expect(studio.now.addBatchUrlsFromMultiline(' \n')).toBe(0)
  })

  it('takes the address out of what an app copies; its words are the title until the page is read', () => {
    const studio = openTestStudio()
    const shared = 'Ngập nặng ở Hải Phòng sáng nay: https://a.example/1?s=zalo'
    expect(studio.now.addBatchUrlsFromMultiline(shared)).toBe(1)
    const [{ id, ...job }] = studio.now.queue as [QueueJob]
    expect(job).toMatchObject({
      title: 'Ngập nặng ở Hải Phòng sáng nay',
      sourceType: 'url',
      sourceInput: 'https://a.example/1?s=zalo',
    })
    expect(addressesNotWaiting(studio.now, 'article', [shared, job.sourceInput])).toEqual([])
    studio.now.updateQueueJobHarvestedBundle(id, bundle())
    expect(studio.now.queue[0]!.title).toBe(bundle().title)
  })

  it('never cuts a character of a title in two, and joins letters and their marks', () => {
    const studio = openTestStudio()
    studio.now.addBatchUrlsFromMultiline(`${'a'.repeat(51)}😀 kết\n${'Tin nóng'.normalize('NFD')}`)
    expect(studio.now.queue.map((one) => one.title)).toEqual([`${'a'.repeat(51)}😀`, 'Tin nóng'])
  })

  it('queues files once while they wait, and only pictures and clips', () => {
    const studio = openTestStudio()
    const files = [testAsset('/a.b.mp4'), testAsset('/A.B.MP4'), testAsset('/nhac.mp3', { kind: 'audio' })]
    const first = studio.now.addBatchVideoFiles(files)
    expect(first.addedCount).toBe(1)
    expect(studio.now).toMatchObject({
      inputSourceMode: 'video',
      activeQueueJobId: first.firstJobId,
      projectTitle: 'a.b',
    })
    expect(studio.now.addBatchVideoFiles(files).addedCount).toBe(0)
    expect(studio.now.addBatchVideoFiles([testAsset('/c.mp4')]).addedCount).toBe(1)
    expect(studio.now.activeQueueJobId).toBe(first.firstJobId)
    studio.now.updateQueueJobProgress({ jobId: first.firstJobId!, status: 'done', progress: 100 })
    expect(studio.now.addBatchVideoFiles([files[0]!]).addedCount).toBe(1)
  })

  it.each([
    ['/binh-gom.mp4', 'BINH-GOM'],
    ['/VID_20260305_081244.mp4', ''],
  ])('shows the name of the clip %s until it has a line, unless a camera gave it', (path, headline) => {
    const studio = openTestStudio()
    studio.now.addBatchVideoFiles([testAsset(path)])
    expect(studio.now.scenes[0]!.displayHeadline).toBe(headline)
  })

  it('finds an article by its address among articles only', () => {
    const sourceInput = 'https://bao.example/tin'
    const studio = studioWith(testJob('video', { sourceInput, inputSourceMode: 'video' }))
    const id = studio.now.upsertHarvestedArticleInQueue(bundle())
    expect(id).not.toBe('video')
    expect(studio.now).toMatchObject({ inputSourceMode: 'article', activeQueueJobId: id, queue: [{}, {}] })
    const title = 'Cập nhật'.normalize('NFD')
    const again = bundle({ sourceUrl: ' HTTPS://BAO.example/tin ', title })
    expect(studio.now.upsertHarvestedArticleInQueue(again)).toBe(id)
    expect(studio.now).toMatchObject({ projectTitle: 'Cập nhật', queue: [{}, { title: 'Cập nhật' }] })
    const entry = { article: { url: sourceInput, title: 'Tin' } }
    expect(studio.now.addBatchHarvestedArticles([entry])).toEqual({ addedCount: 0, firstJobId: id })
  })

  it('gives a waiting article the harvest that comes later', () => {
    const studio = openTestStudio()
    const article = { url: 'https://bao.example/tin', title: ' Mưa  lớn ', summary: 'Tóm tắt' }
    const { firstJobId } = studio.now.addBatchHarvestedArticles([{ article }, { article }])
    expect(studio.now.queue).toMatchObject([{ title: 'Mưa lớn', topicOrOffer: 'Tóm tắt' }])
    expect(studio.now.scenes).toHaveLength(1)
    studio.now.addBatchHarvestedArticles([{ article, bundle: bundle() }])
    expect(job(studio, firstJobId!)).toMatchObject({ topicOrOffer: 'Nội dung bài báo.' })
    expect(studio.now.scenes).toHaveLength(2)
  })

  it('leaves title and text that were typed while the page was fetched', () => {
    const studio = studioWith(testJob('a'))
    studio.now.selectQueueJobForEditing('a')
    const before = { title: studio.now.projectTitle, text: studio.now.topicPrompt }
    studio.now.setActiveJobArticleText('Bài của tôi.')
    studio.now.updateQueueJobHarvestedBundle('a', bundle(), before)
    expect(studio.now).toMatchObject({ topicPrompt: 'Bài của tôi.', projectTitle: 'Mưa lớn ở miền Trung' })
    expect(job(studio, 'a')).toMatchObject({
      topicOrOffer: 'Bài của tôi.',
      harvestedBundle: { cleanBodyText: 'Bài của tôi.', siteName: 'Báo Vùng Cao' },
    })
    studio.now.updateQueueJobHarvestedBundle('a', bundle())
    expect(studio.now.topicPrompt).toBe('Nội dung bài báo.')
  })

  it('keeps the corrected text of an article whose link is pasted again, and again', () => {
    const studio = openTestStudio()
    const id = studio.now.upsertHarvestedArticleInQueue(bundle())
    studio.now.setActiveJobArticleText('Bài đã sửa.')
    for (const cleanBodyText of ['Nội dung bài báo.', 'Nội dung mới.']) {
      expect(studio.now.upsertHarvestedArticleInQueue(bundle({ cleanBodyText }))).toBe(id)
      expect(studio.now.topicPrompt).toBe('Bài đã sửa.')
    }
    studio.now.updateQueueJobHarvestedBundle(id, bundle())
    expect(studio.now.topicPrompt).toBe('Nội dung bài báo.')
  })

  it('puts the project into the queue, without scenes while its source is unread', () => {
    const studio = openTestStudio()
    const overlayPngs = [{ sceneId: 'a', pngDataUrl: 'data:image/png;base64,AAAA' }]
    studio.now.snapshotStudioToQueue(overlayPngs)
    studio.now.setScenes([testScene('a', 'Lời.')])
    studio.now.snapshotStudioToQueue(overlayPngs)
    studio.now.setSourceUrl('https://bao.example/moi')
    studio.now.snapshotStudioToQueue(overlayPngs)
    const held = studio.now.queue.map(({ sourceType, snapshot: frozen }) => [
      sourceType,
      frozen!.scenes.length,
      frozen!.overlayPngs?.length,
    ])
    expect(held).toEqual([
      ['topic', 0, undefined],
      ['topic', 1, 1],
      ['url', 0, undefined],
    ])
    expect(new Set(studio.now.queue.map(({ id }) => id)).size).toBe(3)
  })

  it('files a project that no job holds before another takes its place', () => {
    const studio = openTestStudio()
    studio.now.setInputSourceMode('video')
    studio.now.appendMediaAssetsToTimeline([testAsset('/a.jpg'), testAsset('/b.jpg')])
    studio.now.setProjectTitle('Chợ phiên')
    studio.now.setLastExportPath('/ra/cho-phien.mp4')
    studio.now.updateScene(studio.now.scenes[0]!.id, { displayHeadline: 'ĐÃ SỬA' })
    const { scenes } = studio.now
    studio.now.addBatchVideoFiles([testAsset('/c.mp4')])
    expect(studio.now.queue.map(({ title, outputPath }) => [title, outputPath])).toEqual([
      ['Chợ phiên', '/ra/cho-phien.mp4'],
      ['c', undefined],
    ])
    expect(studio.now.lastExportPath).toBe('')
    studio.now.selectQueueJobForEditing(studio.now.queue[0]!.id)
    expect(studio.now.scenes).toEqual(scenes)
  })

  it('never makes an item of the demo, also when its lines were voiced', () => {
    const studio = studioWith(testJob('a'))
    const [line] = studio.now.scenes
    studio.now.updateScene(line!.id, { audioWavPath: '/1.wav', measuredAudioSec: 3 })
    expect(studio.now.isDemoProject).toBe(true)
    studio.now.updateScene(line!.id, { motionStyle: 'full_bleed_kenburns' })
    studio.now.selectQueueJobForEditing('a')
    expect(studio.now.queue).toHaveLength(1)
  })

  it('files an exported project with its film, and none that the user has queued herself', () => {
    const studio = studioWith(testJob('a'))
    studio.now.setScenes([testScene('s', 'Lời.')])
    studio.now.snapshotStudioToQueue()
    studio.now.selectQueueJobForEditing('a')
    expect(studio.now.queue).toHaveLength(2)
    studio.now.removeQueueJob('a')
    studio.now.setScenes([testScene('s', 'Lời khác.')])
    studio.now.setLastExportPath('/ra/tin.mp4')
    studio.now.selectQueueJobForEditing(studio.now.queue[0]!.id)
    expect(studio.now.queue).toMatchObject([{}, { status: 'done', outputPath: '/ra/tin.mp4' }])
    expect(studio.now.lastExportPath).toBe('')
  })
})

describe('clearing', () => {
  it.each([
    ['is over', 'idle'],
    ['goes on', 'analyzing'],
  ])('an item that comes back is in the state of its run, which %s', (_run, status) => {
    const studio = studioWith(testJob('a'), testJob('b'))
    studio.now.setBatchRunning(true)
    studio.now.updateQueueJobProgress({ jobId: 'a', status: 'analyzing', progress: 10 })
    studio.now.removeQueueJob('a')
    studio.now.setBatchRunning(status !== 'idle')
    studio.now.undo()
    expect(job(studio, 'a')).toMatchObject({ status })
  })

  it('finished jobs leaves the open project on the screen, also after a change of mode', () => {
    const studio = studioWith(testJob('a', { harvestedBundle: bundle() }))
    studio.now.selectQueueJobForEditing('a')
    studio.now.updateQueueJobProgress({ jobId: 'a', status: 'done', progress: 100, outputPath: '/a.mp4' })
    const { projectTitle, scenes, assets } = studio.now
    studio.now.clearFinishedJobs()
    studio.now.setInputSourceMode('video')
    studio.now.setInputSourceMode('article')
    expect(studio.now).toMatchObject({ activeQueueJobId: null, queue: [], projectTitle, scenes, assets })
    studio.now.enqueueJob(testJob('b'))
    studio.now.selectQueueJobForEditing('b')
    expect(studio.now.queue).toHaveLength(1)
  })

  it('the open job or the whole list begins the workspace anew and spares the other mode', () => {
    const studio = studioWith(testJob('a'), testJob('clip', { inputSourceMode: 'video' }), testJob('b'))
    studio.now.setAspectRatio('16:9')
    studio.now.selectQueueJobForEditing('a')
    studio.now.removeQueueJob('a')
    expect(studio.now).toMatchObject({ isDemoProject: true, aspectRatio: '16:9', activeQueueJobId: null })
    studio.now.clearAllQueueJobs()
    expect(studio.now.queue.map(({ id }) => id)).toEqual(['clip'])
  })
})

it('ticks and unticks the unfinished jobs of the mode on screen', () => {
  const studio = studioWith(
    testJob('a'),
    testJob('xong', { status: 'done' }),
    testJob('clip', { inputSourceMode: 'video' }),
  )
  const ticks = (): unknown[] => studio.now.queue.map((one) => one.selectedForBatch)
  studio.now.toggleQueueJobBatchSelected('a')
  expect(ticks()).toEqual([false, undefined, undefined])
  studio.now.setAllQueueJobsBatchSelected(true)
  expect(ticks()).toEqual([true, undefined, undefined])
})
