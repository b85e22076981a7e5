import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { detectHardwareEncoders, probeMediaFile } from '../src/host/index.ts'
import { startRender } from '../src/render/index.ts'
import {
  type AspectRatioId,
  buildExportRequest,
  type CustomOverlayConfig,
  type ExportQuality,
  type Project,
  resolveStageDimensions,
  type Scene,
  type SceneOverlayPng,
  type SubtitleConfig,
} from '../src/shared/index.ts'
import { launchPageBrowser } from '../test/page-browser.ts'
import { startPageServer } from '../test/page-server.ts'
import { ffmpeg } from '../test/render/material.ts'

/** A project as the comparisons need it. */
export interface ComparedProject {
  templateId: string
  aspectRatio: AspectRatioId
  scenes: readonly Scene[]
  hasTicker?: boolean
  customOverlay?: CustomOverlayConfig
  subtitleConfig?: Partial<SubtitleConfig>
  /** The film has no music without it. */
  musicPath?: string
}

/** Leads all that the stage plays through one meter. */
const CONNECT_SOUND = `(() => {
  const meter = (window.soundMeter ??= (() => {
    const context = new AudioContext()
    const analyser = new AnalyserNode(context, { fftSize: 32768 })
    return { context, analyser, players: new WeakSet() }
  })())
  for (const player of document.querySelectorAll('audio[data-player], video[data-player]')) {
    if (meter.players.has(player)) continue
    meter.players.add(player)
    meter.context.createMediaElementSource(player).connect(meter.analyser)
  }
  return meter.context.resume()
})()`
/** The level of the last 0.7 s, in dB. */
const READ_SOUND = `(() => {
  const samples = new Float32Array(32768)
  soundMeter.analyser.getFloatTimeDomainData(samples)
  return 10 * Math.log10(samples.reduce((sum, value) => sum + value * value, 0) / samples.length)
})()`

const ALL_LOADED = `[...document.querySelectorAll('.stage :is(img, video)')].every((medium) =>
  medium.matches('img') ? medium.complete : medium.readyState >= 2 && !medium.seeking)`

/** The stage and the film of the same project, for scripts that put pictures of both beside each other. */
export async function openStageAndFilm() {
  const folder = mkdtempSync(join(tmpdir(), 'lumetra-stage-'))
  const server = await startPageServer()
  const browser = await launchPageBrowser('--autoplay-policy=no-user-gesture-required')
  const render = startRender({
    synthesizeScenesBatch: async () => {
      throw new Error('The scenes are mute')
    },
    detectHardwareEncoders,
  })
  const page = await browser.newPage({ viewport: { width: 2400, height: 2100 } })
  page.setDefaultTimeout(180_000)
  page.on('pageerror', (error) => console.error(error))
  await page.goto(`${server.address}/test/page/studio.html`)
  await page.waitForFunction('studio.getState().workspaceHydrated')
  await page.waitForFunction('document.fonts.check("700 20px Nunito")')
  await page.evaluate('document.fonts.ready')

  return {
    /** For the files of the comparison; gone after `close`. */
    folder,

    /** Shows a project on the stage, in the film's own size, and exports it; answers the film. */
    async open(compared: ComparedProject, exportQuality: ExportQuality): Promise<string> {
      const {
        templateId,
        aspectRatio,
        scenes,
        hasTicker = false,
        customOverlay,
        subtitleConfig = {},
        musicPath,
      } = compared
      const { width, height } = resolveStageDimensions(aspectRatio)
      const paths = [...new Set(scenes.map(({ mediaPath }) => mediaPath ?? ''))].filter(Boolean)
      const assets = await Promise.all(
        paths.map(async (path) => ({ ...(await probeMediaFile(path)), id: path, createdAt: 0 })),
      )
      const content = {
        ...{ scenes, assets, isDemoProject: false, sfxEnabled: false },
        ...{ bgmId: musicPath ? 'custom' : 'none', customBgmPath: musicPath ?? '' },
        ...(customOverlay && { customOverlay }),
      }
      await page.addStyleTag({
        content: `.stage-play, .stage-safe { display: none !important }
          .stage-blur-box { border-color: transparent !important }
          .stage-wrap { position: fixed !important; inset: 0 auto auto 0 !important; width: ${width + 22}px !important;
            height: ${height + 22}px !important; z-index: 99 }
          .stage { --stage-px: 1px !important; position: fixed !important; inset: 0 auto auto 0 !important;
            box-sizing: border-box; z-index: 99; width: ${width}px !important; height: ${height}px !important;
            border: 0 !important; border-radius: 0 !important }`,
      })
      await page.evaluate(`(() => {
        const { setSelectedTemplateId, setAspectRatio, updateNewsVisualConfig, updateSubtitleConfig } = studio.getState()
        setSelectedTemplateId('${templateId}')
        setAspectRatio('${aspectRatio}')
        updateNewsVisualConfig({ bottomTickerEnabled: ${hasTicker} })
        updateSubtitleConfig(${JSON.stringify(subtitleConfig)})
        studio.setState(${JSON.stringify(content)})
      })()`)
      const project = await page.evaluate<Project>('JSON.parse(JSON.stringify(studio.getState()))')
      const overlayPngs = await page.evaluate<SceneOverlayPng[]>(`(() => {
        const now = studio.getState()
        return drawProjectOverlays({ ...now, templateId: now.selectedTemplateId })
      })()`)
      const wishes = { jobId: 'compared', outputDir: folder, exportQuality, overlayPngs }
      const request = buildExportRequest(project, wishes)
      const { outputPath, errorMessage } = await render.exportStudioProject(request, undefined, {
        skipTts: true,
      })
      if (!outputPath) throw new Error(errorMessage)
      return outputPath
    },

    /** Takes a picture of the stage at a moment at which this scene plays. */
    async drawStage(sceneId: string, timeSec: number, path: string): Promise<string> {
      await page.evaluate(`studio.setState({ selectedSceneId: '${sceneId}', playTimeSec: ${timeSec} })`)
      await page.waitForTimeout(100)
      await page.waitForFunction(ALL_LOADED)
      await page.waitForTimeout(100)
      await page.locator('.stage').screenshot({ path })
      return path
    },

    /** How loud the stage plays in a scene, in dB, measured between 0.8 and 1.5 s after it began. */
    async hearStage(sceneId: string, startSec: number): Promise<number> {
      await page.evaluate(`studio.setState({ selectedSceneId: '${sceneId}', playTimeSec: ${startSec} })`)
      await page.waitForTimeout(500)
      await page.waitForFunction(ALL_LOADED)
      await page.evaluate(CONNECT_SOUND)
      await page.evaluate('studio.getState().setIsPlaying(true)')
      await page.waitForFunction(`studio.getState().playTimeSec > ${startSec + 1.5}`)
      const level = await page.evaluate<number>(READ_SOUND)
      await page.evaluate('studio.getState().setIsPlaying(false)')
      return level
    },

    async close(): Promise<void> {
      await browser.close()
      await server.stop()
      await render.stop()
      rmSync(folder, { recursive: true, force: true })
    },
  }
}

/** How loud a film is from 0.8 to 1.5 s after a moment, in dB. */
export async function hearFilm(film: string, startSec: number): Promise<number> {
  const stretch = ['-ss', String(startSec + 0.8), '-t', '0.7', '-i', film]
  const samples = await ffmpeg([...stretch, '-vn', '-af', 'pan=mono|c0=0.5*c0+0.5*c1', '-f', 'f32le', '-'])
  const values = new Float32Array(
    samples.buffer.slice(samples.byteOffset, samples.byteOffset + samples.length),
  )
  return 10 * Math.log10(values.reduce((sum, value) => sum + value * value, 0) / values.length)
}

/** Writes the frame that a film shows at a moment. */
export async function drawFrame(film: string, timeSec: number, path: string): Promise<string> {
  // Half a frame earlier, so that no rounding reaches the next one.
  await ffmpeg(['-ss', String(Math.max(0, timeSec - 1 / 60)), '-i', film, '-frames:v', '1', path])
  return path
}
