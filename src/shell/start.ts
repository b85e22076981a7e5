import { chmodSync, mkdirSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { type NetworkSteps, quitWithin, setInstallation, setNetworkSteps } from '../host/index.ts'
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
import { findDesktopFolder } from './platform/desktop-folder.ts'
import { findBrowser } from './platform/find-browser.ts'
import { utf8Locale } from './platform/locale.ts'
import { StudioWindow } from './platform/studio-window.ts'
import { userDataFolder } from './platform/user-data.ts'
import { onQuitRequest } from './quit-requests.ts'
import { runSmokeTestProbe } from './self-check.ts'
import { startServices } from './services.ts'
import { readLastTheme } from './stores/workspace-session.ts'

const APP_PATH = fileURLToPath(new URL('../../', import.meta.url))
const NO_BROWSER =
  'Cần Chrome, Edge hoặc Chromium để mở cửa sổ Lumetra. Hãy cài một trong số đó rồi mở lại Lumetra.'

/** Of the page, by theme. */
const BACKGROUNDS = { dark: '#111319', light: '#F8FAFC', cream: '#EFE7D7' }

export interface StartOptions {
  /** Serves the page straight from its sources. */
  live?: boolean
  /** The steps below the guard of all requests to the internet; tests lead them to their own servers. */
  network?: NetworkSteps
  /** Brings new versions as on this system; for tests. */
  updatesAs?: NodeJS.Platform
}

/** Starts the whole program: the services, the bridge to them, and the window. */
export async function startStudio(options: StartOptions = {}): Promise<void> {
  const { env } = process
  Object.assign(env, utf8Locale(process.platform, env))
  const isSmokeTestMode = env.SMOKE_TEST === '1'
  const isProbe = isSmokeTestMode && env.SMOKE_KEEP_OPEN !== '1'
  const userDataDir = userDataFolder()
  mkdirSync(userDataDir, { recursive: true, mode: 0o700 })
  // Older versions let other users of the computer read along; a folder that the user named is hers to open.
  if (!env.LUMETRA_USER_DATA) chmodSync(userDataDir, 0o700)

  const browserPath = findBrowser()
  if (!browserPath) throw new Error(NO_BROWSER)
  // The self-check runs beside an open studio, so it takes no lock and has a browser profile of its own.
  const lock = isSmokeTestMode ? undefined : await takeLockOrShow(userDataDir)
  if (!lock && !isSmokeTestMode) process.exit(0)
  const profileDir = lock ? join(userDataDir, 'browser') : mkdtempSync(join(tmpdir(), 'lumetra-check-'))

  if (options.network) setNetworkSteps(options.network)
  setInstallation({
    packaged: false,
    appPath: APP_PATH,
    resourcesPath: join(APP_PATH, 'resources'),
    appDataDir: userDataDir,
    userDataDir,
    desktopDir: await findDesktopFolder(),
  })

  let mainWindow: StudioWindow | undefined
  const lifecycle = new Lifecycle({
    closeWindow: () => mainWindow?.close(),
    saveWork: () => bridge.askToSave(),
    exitWithin: quitWithin,
    exit() {
      // A thread that waits for a dead drive or a locked key store would keep the process.
      quitWithin(1000)
      if (!lock) rmSync(profileDir, { recursive: true, force: true })
      process.exit()
    },
  })
  const quit = () => lifecycle.requestQuit()
  const close = () => void lifecycle.requestClose()

  const lateStarts: (() => void)[] = []
  const services = startServices({
    userDataDir,
    updatesAs: options.updatesAs ?? process.platform,
    lateStart: (...start) => lateStarts.push(() => lifecycle.lateStart(...start)),
    onStop: (...stop) => lifecycle.onStop(...stop),
    pushToWindow: (event, payload) => bridge.push(event, payload),
    pageGone: () => bridge.pageGone(),
    saveWork: () => bridge.askToSave(),
    requestQuit: quit,
  })
  const access = new PageAccess()
  const bridge: BridgeServer = new BridgeServer({
    access,
    answer: createAnswerer({ ...windowHandlers(() => mainWindow, close), ...services.handlers }),
    droppedPaths: async (id) => (await mainWindow?.droppedPaths(id)) ?? [],
  })
  const server = await startPageServer({
    access,
    routes: services.routes,
    page: options.live ? livePage(APP_PATH) : builtPage(APP_PATH),
    onSocket: (request, socket, head) => {
      // During development other sockets belong to the live page.
      if (request.url === BRIDGE_PATH || !options.live) bridge.accept(request, socket, head)
    },
    onShow: () => {
      if (lifecycle.isQuitting || !mainWindow) return false
      void mainWindow.show()
      return true
    },
  })

  if (lock) await releaseProfile(profileDir)
  const opening = StudioWindow.open({
    browserPath,
    profileDir,
    cookie: access.cookie,
    backgroundColor: BACKGROUNDS[readLastTheme(userDataDir)],
    port: server.port,
    headless: env.LUMETRA_HEADLESS === '1' || isProbe,
    devtoolsPort: env.LUMETRA_DEVTOOLS_PORT,
    save: () => bridge.askToSave(),
    onCloseRequested: close,
    onClosed: quit,
  })
  if (isProbe) {
    process.exitCode = await runSmokeTestProbe(opening)
    // A window that did not open in time may never do.
    if (process.exitCode !== 0) return quit()
  }
  mainWindow = await opening
  onQuitRequest(quit)
  lock?.publish({ port: server.port, key: access.instanceKey })
  if (!isSmokeTestMode) for (const start of lateStarts) start()
  if (isProbe) quit()
}
