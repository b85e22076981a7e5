import { dirname } from 'node:path'
import {
  detectHardwareEncoders,
  getBundledFontPaths,
  getSoundEffectPaths,
  inspectResourceHealth,
  listBundledBgms,
  resolveDemoVideoPaths,
  SharedEcosystem,
} from '../../host/index.ts'
import type { Speech } from '../../speech/index.ts'
import type { BridgeHandlers, StartContext } from './contract.ts'

/** Answers the page's questions about this computer and about what came with the program. */
export function machineHandlers(context: StartContext, speech: Speech) {
  // The first detection tries encoders for a second or more; the page asks for it when it opens.
  void detectHardwareEncoders()
  context.lateStart(1800, 'shared folders', () => {
    SharedEcosystem.initializeSharedFolders()
    SharedEcosystem.cleanupStaleInstallers(dirname(process.execPath))
  })
  return {
    detectHardware: () => detectHardwareEncoders(),
    getResourceHealth: async () => inspectResourceHealth(await speech.countGpuVoices()),
    getBundledFontPaths: () => getBundledFontPaths(),
    getDemoVideoPaths: () => resolveDemoVideoPaths(),
    listBundledBgms: () => listBundledBgms(),
    getSoundEffectPaths: () => getSoundEffectPaths(),
  } satisfies Partial<BridgeHandlers>
}
