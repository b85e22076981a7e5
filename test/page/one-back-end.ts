import { vi } from 'vitest'
import { type BatchServices, createBatchQueue } from '../../src/render/batch/batch-run.ts'
import { RenderState } from '../../src/render/runner/running-exports.ts'
import type { HardwareInfo, SourceBundle } from '../../src/shared/index.ts'
import { startBackEndEvents } from '../../src/studio/frame/back-end-events.ts'
import { useLumetraStore } from '../../src/studio/store/index.ts'
import { FakeBridge } from './fake-bridge.ts'

const opened = useLumetraStore.getState()

/** A new studio whose buttons and whose run go by the same services. */
export function openOnOneBackEnd(
  services: Omit<
    BatchServices,
    'detectHardwareEncoders' | 'detectSubtitleRegionsFromVideo' | 'harvestSourceFromUrl'
  > & { harvestSourceFromUrl(url: string): Promise<SourceBundle> },
): void {
  const run = createBatchQueue(new RenderState(), {
    ...services,
    detectHardwareEncoders: async () => ({ bestEncoder: 'libx264' }) as HardwareInfo,
  })
  const { harvestSourceFromUrl, generateDirectorScript, exportStudioProject } = services
  const bridge: FakeBridge = new FakeBridge({
    harvestSourceFromUrl: ({ url }) => harvestSourceFromUrl(url),
    generateDirectorScript,
    exportStudioProject,
    synthesizeScenesBatchTts: ({ scenes, ...voice }) =>
      services.synthesizeScenesBatch(scenes, voice as never),
    runBatchQueue: (request) =>
      run(request, { onJobUpdate: (update) => bridge.send('onBatchJobUpdate', update) }),
  })
  vi.stubGlobal('window', Object.assign(new EventTarget(), { lumetraApi: bridge.api }))
  useLumetraStore.setState({ ...opened, geminiModel: 'offline_local', outputDir: '/tmp' }, true)
  startBackEndEvents(bridge.api)
}
