import { expect, test, vi } from 'vitest'
import { buildOfflineDirectorScript } from '../../src/director/offline/offline-director.ts'
import { buildExportRequest, type Scene, type StudioExportRequest } from '../../src/shared/index.ts'
import { useLumetraStore } from '../../src/studio/store/index.ts'
import { runOrStopStudioBatch } from '../../src/studio/workflows/batch-run.ts'
import { StudioExport } from '../../src/studio/workflows/studio-export.ts'
import { openOnOneBackEnd } from './one-back-end.ts'

/**
 * While one of two articles of a shop becomes a film, she goes on working, in it or in the other one. Nothing stays busy,
 * what she chooses elsewhere doesn't change the film, and it passes for finished only while it shows what its item holds.
 */

// A canvas needs a browser; everything else of both roads is real.
vi.mock('../../src/studio/workflows/project-overlays.ts', () => ({ drawProjectOverlays: async () => [] }))

const studio = useLumetraStore.getState
/** The article that becomes a film goes by the shop of the other one, which she has dressed. */
const ids = { made: '', other: '' }
const [former, present] = ['GỌI 0901 111 111', 'GỌI 0901 222 222']

const ROADS = {
  'a run': () => runOrStopStudioBatch(),
  'an export': () => {
    studio().selectQueueJobForEditing(ids.made)
    return new StudioExport().toggle()
  },
}
const STEPS = ['written', 'voiced', 'rendered'] as const
type Step = (typeof STEPS)[number]

let films: StudioExportRequest[]
/** Opens a studio with both articles, whose back end does not go beyond a step until it may. */
function open(held: Step): { reached: Promise<void>; goOn: () => void } {
  const [reached, gate] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()]
  const pass = async (step: Step): Promise<void> => {
    if (step !== held) return
    reached.resolve()
    await gate.promise
  }
  films = []
  openOnOneBackEnd({
    harvestSourceFromUrl: async (sourceUrl) => ({
      ok: true,
      sourceUrl,
      sourceKind: 'article',
      title: 'Nồi gốm mới về',
      siteName: '',
      publishedDateText: '',
      cleanBodyText: 'Nồi gốm giữ nóng lâu, giao trong ngày. '.repeat(9),
      assets: [],
    }),
    generateDirectorScript: async (request) => {
      await pass('written')
      return buildOfflineDirectorScript(request)
    },
    synthesizeScenesBatch: (async (scenes: Scene[]) => {
      await pass('voiced')
      const audio = { audioWavPath: import.meta.filename, measuredAudioSec: 3 }
      const results = scenes.map(({ id }) => ({ ok: true, sceneId: id, wavPath: audio.audioWavPath }))
      return { ok: true, updatedScenes: scenes.map((scene) => ({ ...scene, ...audio })), results }
    }) as never,
    exportStudioProject: async (request) => {
      await pass('rendered')
      films.push(request)
      return { ok: true, outputPath: `/${films.length}.mp4` }
    },
    readMediaFiles: async () => [],
  })
  studio().addBatchUrlsFromMultiline('https://shop.example/1\nhttps://shop.example/2')
  const [dressed, waiting] = studio().queue.map(({ id }) => id) as [string, string]
  Object.assign(ids, { made: waiting, other: dressed })
  studio().selectQueueJobForEditing(ids.other)
  studio().setMode('sales')
  studio().updateBrandKit({ channelBadge: 'GỐM AN', sourceLabel: former })
  studio().toggleQueueJobBatchSelected(ids.other)
  studio().settleFilm()
  return { reached: reached.promise, goOn: gate.resolve }
}

/** What a film shows and says, without ids of the moment. */
const seen = ({ projectTitle, scenes, ...film }: StudioExportRequest) => ({
  ...{ projectTitle, template: film.templateId, shape: film.aspectRatio, speed: film.voiceSpeed },
  ...{ kit: film.brandKit, logo: film.customOverlay?.staticLogo?.logoPath },
  lines: scenes.map(({ ttsSpokenText, displayHeadline, mediaPath }) => [
    ttsSpokenText,
    displayHeadline,
    mediaPath,
  ]),
})
const seenInItem = () => {
  const options = { jobId: '', outputDir: '', exportQuality: '1080p' } as const
  return seen(buildExportRequest(studio().getProject(ids.made)!, { ...options, overlayPngs: [] }))
}

/** What she does meanwhile; what that answers, she does afterwards. */
const DEEDS: Record<string, () => unknown> = {
  'does nothing': () => {},
  'chooses a template': () => studio().setSelectedTemplateId('sales_split_shin'),
  'chooses a shape': () => studio().setAspectRatio('1:1'),
  'speaks faster': () => studio().setVoiceSpeed(1.3),
  'names another customer': () => {
    studio().updateBrandKit({ channelBadge: 'MỘC VIỆT' })
    studio().updateStaticLogo({ enabled: true, logoPath: '/mộc.png' })
  },
  'corrects the number': () => {
    studio().updateBrandKit({ sourceLabel: present })
    studio().correctShopNumber(former)
  },
  'removes the film and brings it back': () => {
    studio().removeQueueJob(ids.made)
    studio().undo()
  },
  'removes the film and brings it back afterwards': () => {
    studio().removeQueueJob(ids.made)
    return () => studio().undo()
  },
}

/** Makes the film, and does something in an item when it is half made. */
async function makeFilm(road: keyof typeof ROADS, step: Step, deed: string, place: keyof typeof ids) {
  const { reached, goOn } = open(step)
  const ended = ROADS[road]()
  await reached
  studio().selectQueueJobForEditing(ids[place])
  const afterwards = DEEDS[deed]!()
  goOn()
  await ended
  if (typeof afterwards === 'function') afterwards()
  studio().settleFilm()
  return films.map(seen)[0]
}

const cases = (['a run', 'an export'] as const).flatMap((road) => STEPS.map((step) => [road, step] as const))
test.each(cases)('%s goes on while its film is being %s, whatever she does', async (road, step) => {
  const ordered = await makeFilm(road, step, 'does nothing', 'made')
  for (const deed of Object.keys(DEEDS))
    for (const place of ['made', 'other'] as const) {
      const film = await makeFilm(road, step, deed, place)
      const at = `she ${deed} in the ${place} one`
      const { isRendering, isBatchRunning, runningWork, queue } = studio()
      expect([at, isRendering, isBatchRunning, ...runningWork]).toEqual([at, false, false])
      // Of an item that she has removed, no film need come.
      if (place === 'other' && film) expect({ at, film }).toEqual({ at, film: ordered })
      const { status, outputPath } = queue.find(({ id }) => id === ids.made)!
      const isPresent = outputPath && JSON.stringify(film) === JSON.stringify(seenInItem())
      expect([at, status]).toEqual([at, isPresent ? 'done' : 'idle'])
    }
})
