/*
 * Wires the program together: startServices builds the services, passes them to those that depend
 * on them, and merges what they offer into one table of handlers and one of routes. The helpers
 * below it register shutdown steps through context.onStop and put off work that can wait through
 * context.lateStart. The order of creation follows the dependencies: speech goes into render, the
 * pictures into intake and director, and intake, director and subtitles into the batch queue.
 * Handlers are spread into a single object, so if two groups used the same name, the later one
 * would win.
 */
import { createDirector } from '../director/index.ts'
import {
  createIntake,
  createScenePictures,
  getHarvestDirForJob,
  type HarvestServices,
  runYtdlpDownload,
  SubtitleScan,
} from '../intake/index.ts'
import { startRender } from '../render/index.ts'
import { type OcrProgressEvent, SESSION_POST_PATH, type WorkspaceSession } from '../shared/index.ts'
import { removeUnusedSpeech, startSpeech } from '../speech/index.ts'
import { LocalMedia } from './addresses/media-local.ts'
import { NewsThumbs } from './addresses/news-thumb.ts'
import { importMediaFiles } from './files/media-import.ts'
import { OutputFolder } from './files/output-folder.ts'
import { batchHandlers } from './handlers/batch.ts'
import { STOP_RANK, type StartContext } from './handlers/contract.ts'
import { dictionaryHandlers } from './handlers/dictionary.ts'
import { answerWithScript, directorHandlers } from './handlers/director.ts'
import { exportHandlers } from './handlers/export.ts'
import { fileHandlers } from './handlers/files.ts'
import { intakeHandlers } from './handlers/intake.ts'
import { keyHandlers } from './handlers/keys.ts'
import { machineHandlers } from './handlers/machine.ts'
import { newsHandlers } from './handlers/news.ts'
import { pictureHandlers } from './handlers/pictures.ts'
import { sessionHandlers } from './handlers/session.ts'
import { speechHandlers } from './handlers/speech.ts'
import { storeHandlers } from './handlers/stores.ts'
import { subtitleHandlers } from './handlers/subtitles.ts'
import { updateHandlers } from './handlers/updates.ts'
import { removeLeftDrafts } from './left-overs.ts'
import type { Route } from './page-server.ts'
import { FileDialogs } from './platform/file-dialogs.ts'
import { PowerSaveBlocker } from './platform/power-save.ts'
import { BrandKits } from './stores/brand-kits.ts'
import { ConfigPresets } from './stores/config-presets.ts'
import { CredentialStoreCodec } from './stores/key-codec.ts'
import { loadMasterKey, systemSecretStore } from './stores/master-key.ts'
import { Preferences } from './stores/preferences.ts'
import { SessionFile } from './stores/workspace-session.ts'

type Routes = Record<string, Route>

/** Makes every service once and hands each the others that it needs; gives what they serve to the page. */
export function startServices(context: StartContext) {
  const { userDataDir } = context
  // Only queued at this point: the caller runs late starts once the window is open, and not at all
  // in a smoke test, so such a run leaves the drafts alone.
  context.lateStart(1800, 'left-over drafts', () => removeLeftDrafts(userDataDir))
  const preferences = new Preferences(userDataDir)
  const speech = openSpeech(context)
  const pictures = openScenePictures(context)
  const subtitles = openSubtitleScan(context)
  // Shared by the intake and the subtitle handlers, so the progress of both reaches the page as
  // the same event.
  const tellScan = (event: OcrProgressEvent) => context.pushToWindow('onOcrProgress', event)
  const intake = openIntake(context, {
    ...pictures,
    runYtdlpDownload,
    // onProgress comes after the spread, so it replaces one that the request may carry.
    detectSubtitleRegionsFromVideo: (path, request) =>
      subtitles.detectSubtitleRegionsFromVideo(path, { ...request, onProgress: tellScan }),
  })
  // Gets the same pictures object as the intake and the handlers, so the one stop step in
  // openScenePictures covers all three.
  const director = createDirector({ getHarvestDirForJob, ...pictures })
  const render = openRender(context, speech)
  const runBatchQueue = render.openBatchQueue({
    harvestSourceFromUrl: intake.harvestSourceFromUrl,
    // Binds the director, so the queue needs to know only the request and the signal; the signal
    // must be passed on for an abort to get through to the script.
    generateDirectorScript: (request, signal) => answerWithScript(director, request, signal),
    readMediaFiles: (paths) => importMediaFiles(paths),
    // The request goes on as it is, without tellScan: a scan for the batch queue does not push
    // progress to the page from here.
    detectSubtitleRegionsFromVideo: (path, request) =>
      subtitles.detectSubtitleRegionsFromVideo(path, request),
  })
  const session = openSession(context, preferences)
  return {
    handlers: {
      ...updateHandlers(context),
      ...machineHandlers(context, speech),
      ...keyHandlers(context, openKeyCodec(userDataDir)),
      ...speechHandlers(speech),
      ...dictionaryHandlers(),
      ...exportHandlers(render),
      ...batchHandlers(runBatchQueue),
      ...intakeHandlers(intake),
      ...pictureHandlers(pictures),
      ...subtitleHandlers(subtitles, tellScan),
      ...directorHandlers(director),
      ...newsHandlers(intake),
      ...storeHandlers(new BrandKits(userDataDir), new ConfigPresets(userDataDir)),
      ...session.handlers,
      ...fileHandlers(new FileDialogs(), preferences, new OutputFolder(preferences)),
    },
    routes: { ...openPictureAddresses(context), ...session.routes },
  }
}

/**
 * A run whose folder is named by LUMETRA_USER_DATA passes no system secret store to loadMasterKey.
 * The codec gets a function instead of the key, so the key is not loaded until the codec asks for
 * it.
 */
function openKeyCodec(userDataDir: string) {
  const store = process.env.LUMETRA_USER_DATA ? undefined : systemSecretStore
  return new CredentialStoreCodec(() => loadMasterKey(userDataDir, store))
}

/**
 * Each voice service has a stop step and rank of its own, so they can end at different points of
 * the shutdown. Warming the GPU voices is a late start and does not hold up the window.
 */
function openSpeech(context: StartContext) {
  const speech = startSpeech()
  context.onStop(STOP_RANK.vieneu, 'speech', () => speech.shutdownVieNeuDaemon())
  context.onStop(STOP_RANK.edge, 'online voices', () => speech.shutdownEdgeTtsDaemon())
  context.onStop(STOP_RANK.omnivoice, 'GPU voices', () => speech.shutdownOmniVoiceDaemon())
  context.lateStart(3200, 'GPU voices', () => speech.warmOmniVoiceDaemon())
  return speech
}

function openSubtitleScan(context: StartContext) {
  const scan = new SubtitleScan()
  context.onStop(STOP_RANK.ocr, 'subtitle scan', () => scan.shutdownOcrDaemon())
  return scan
}

function openIntake(context: StartContext, services: HarvestServices) {
  const intake = createIntake(services)
  context.onStop(STOP_RANK.newsCrawl, 'news crawl', () => intake.cancelNewsCrawl())
  return intake
}

/**
 * Uses the rank of the news crawl, so both stop at the same place in the shutdown order.
 */
function openScenePictures(context: StartContext) {
  const pictures = createScenePictures()
  context.onStop(STOP_RANK.newsCrawl, 'scene pictures', () => pictures.stop())
  return pictures
}

function openRender(context: StartContext, speech: ReturnType<typeof openSpeech>) {
  // The two speech functions are handed over detached from their object, as is removeLeftExports
  // below, so they must work without "this". Rewriting them as ordinary class methods that use it
  // would break these calls.
  const render = startRender({
    synthesizeScenesBatch: speech.synthesizeScenesBatch,
    prepareOmniVoiceVramForNvenc: speech.prepareOmniVoiceVramForNvenc,
    powerSaveBlocker: new PowerSaveBlocker(),
  })
  context.onStop(STOP_RANK.render, 'render', () => render.stop())
  context.lateStart(1800, 'left-over exports', render.removeLeftExports)
  return render
}

/** The addresses under which the page shows local files and pictures of the news. */
function openPictureAddresses(context: StartContext): Routes {
  // One instance serves all requests for local media, so the stop step below reaches the streams
  // of each.
  const media = new LocalMedia()
  const thumbs = new NewsThumbs()
  context.onStop(STOP_RANK.openFiles, 'open files', () => media.destroyActiveMediaStreams())
  return {
    '/media-local/': (request) => media.handleMediaLocalRequest(request),
    '/news-thumb/': (request) => thumbs.handleNewsThumbRequest(request),
  }
}

function openSession(context: StartContext, preferences: Preferences) {
  const sessions = new SessionFile(context.userDataDir)
  // Asked for first of all: the page's first saves would replace what names it.
  const named = sessions.readNamedSpeech().catch((error: Error) => {
    // Caught right here because the late start awaits the result much later; until then a failed
    // read would count as an unhandled rejection.
    console.error('[lumetra] saved work:', error.message)
    return undefined
  })
  context.lateStart(1800, 'unused speech', async () => {
    // After a failed read this is undefined, and nothing is removed: without knowing which speech
    // is in use, no file can be told to be unused.
    const inUse = await named
    if (inUse) await removeUnusedSpeech(inUse)
  })
  const save: Route = async (request) =>
    Response.json(await sessions.saveWorkspaceSessionToDisk((await request.json()) as WorkspaceSession))
  return {
    handlers: sessionHandlers(context, sessions, preferences),
    routes: { [SESSION_POST_PATH]: save },
  }
}
