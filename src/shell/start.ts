import { mkdirSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { setInstallation } from '../host/index.ts'
import { BRIDGE_PATH } from '../shared/index.ts'
import { BridgeServer } from './bridge-server.ts'
import { createAnswerer } from './handlers/index.ts'
import { windowHandlers } from './handlers/window.ts'
import { takeLockOrShow } from './instance-lock.ts'
import { Lifecycle } from './lifecycle.ts'
import { PageAccess } from './page-access.ts'
import { startPageServer } from './page-server.ts'
import { builtPage, livePage } from './page-source.ts'
import { releaseProfile } from './platform/browser-profile.ts'
import { findBrowser } from './platform/find-browser.ts'
import { StudioWindow } from './platform/studio-window.ts'
import { userDataFolder } from './platform/user-data.ts'
import { runSelfCheck } from './self-check.ts'
import { getCurrentVersion } from './version.ts'

const APP_PATH = fileURLToPath(new URL('../../', import.meta.url))
const NO_BROWSER =
  'Cần Chrome, Edge hoặc Chromium để mở cửa sổ Lumetra. Hãy cài một trong số đó rồi chạy lại npm start.'

export interface StartOptions {
  /** Serves the page straight from its sources. */
  live?: boolean
}

/** Starts the whole program: the services, the bridge to them, and the window. */
export async function startStudio(options: StartOptions = {}): Promise<void> {
  const { env } = process
  const selfCheck = env.SMOKE_TEST === '1'
  const keepOpen = selfCheck && env.SMOKE_KEEP_OPEN === '1'
  const userDataDir = userDataFolder()
  mkdirSync(userDataDir, { recursive: true })

  const browserPath = findBrowser()
  if (!browserPath) throw new Error(NO_BROWSER)
  // The self-check runs beside an open studio, so it takes no lock and has a browser profile of its own.
  const lock = selfCheck ? undefined : await takeLockOrShow(userDataDir)
  if (!lock && !selfCheck) process.exit(0)
  const profileDir = lock ? join(userDataDir, 'browser') : mkdtempSync(join(tmpdir(), 'lumetra-check-'))

  setInstallation({
    packaged: false,
    appPath: APP_PATH,
    resourcesPath: join(APP_PATH, 'resources'),
    appDataDir: userDataDir,
    userDataDir,
  })

  let window: StudioWindow | undefined
  const lifecycle = new Lifecycle({
    closeWindow: () => (window?.isClosed === false ? window.close() : undefined),
    exit: (code) => {
      if (!lock) rmSync(profileDir, { recursive: true, force: true })
      process.exit(code)
    },
  })
  const quit = () => lifecycle.requestQuit()

  const access = new PageAccess()
  const bridge = new BridgeServer({
    access,
    answer: createAnswerer(
      { getAppVersion: getCurrentVersion },
      windowHandlers(() => window, quit),
    ),
    droppedPaths: async (id) => (await window?.droppedPaths(id)) ?? [],
  })

  const server = await startPageServer({
    access,
    routes: {},
    page: options.live ? livePage(APP_PATH) : builtPage(APP_PATH),
    onSocket: (request, socket, head) => {
      // During development other sockets belong to the live page.
      if (request.url === BRIDGE_PATH || !options.live) bridge.accept(request, socket, head)
    },
    onShow: () => {
      if (lifecycle.isShuttingDown || !window) return false
      void window.show()
      return true
    },
  })
  if (lock) await releaseProfile(profileDir)
  const opening = StudioWindow.open({
    browserPath,
    profileDir,
    address: access.firstAddress(),
    port: server.port,
    headless: env.LUMETRA_HEADLESS === '1' || (selfCheck && !keepOpen),
    devtoolsPort: env.LUMETRA_DEVTOOLS_PORT,
    save: () => bridge.askToSave(),
    onCloseRequested: quit,
    onClosed: quit,
  })
  if (selfCheck && !keepOpen) {
    const code = await runSelfCheck(opening)
    await (await opening.catch(() => undefined))?.close()
    rmSync(profileDir, { recursive: true, force: true })
    process.exit(code)
  }
  window = await opening
  lock?.publish({ port: server.port, key: access.instanceKey })
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, quit)
}
