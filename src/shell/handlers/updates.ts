import { QervUpdaterService } from '../updates/updater-service.ts'
import { getCurrentVersion } from '../version.ts'
import { type BridgeHandlers, STOP_RANK, type StartContext } from './contract.ts'

/** The running version and the way to the next one. */
export function updateHandlers(context: StartContext) {
  const updater = new QervUpdaterService(context)
  context.lateStart(3200, 'updates', () => updater.startAutoCheck())
  context.onStop(STOP_RANK.updates, 'updates', () => updater.stop())
  return {
    getAppVersion() {
      // The page asks for the version as soon as its dialogs can hear.
      void updater.tellOfFailedUpdate()
      return getCurrentVersion()
    },
    updaterCheck: () => updater.checkForUpdates(),
    updaterInstall: () => updater.downloadAndInstall(),
  } satisfies Partial<BridgeHandlers>
}
