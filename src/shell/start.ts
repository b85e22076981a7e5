import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { killAllChildren, setInstallation } from '../host/index.ts'
import { BridgeServer } from './bridge-server.ts'
import type { BridgeHandlers } from './handlers/contract.ts'
import { PageAccess } from './page-access.ts'
import { readPageFiles } from './page-files.ts'
import { startPageServer } from './page-server.ts'
import { findBrowser } from './platform/find-browser.ts'
import { StudioWindow } from './platform/studio-window.ts'
import { userDataFolder } from './platform/user-data.ts'
import { getCurrentVersion } from './version.ts'

const APP_PATH = fileURLToPath(new URL('../../', import.meta.url))

/** Starts the whole program. */
export async function startStudio(): Promise<void> {
  const userDataDir = userDataFolder()
  mkdirSync(userDataDir, { recursive: true })
  setInstallation({
    packaged: false,
    appPath: APP_PATH,
    resourcesPath: join(APP_PATH, 'resources'),
    appDataDir: join(userDataDir, 'cache'),
    userDataDir,
  })
  const browserPath = findBrowser()
  if (!browserPath) {
    console.error(
      'Cần Chrome, Edge hoặc Chromium để mở cửa sổ Lumetra. Hãy cài một trong số đó rồi chạy lại npm start.',
    )
    process.exit(1)
  }

  const handlers: BridgeHandlers = { getAppVersion: () => getCurrentVersion() }
  const access = new PageAccess()
  const bridge = new BridgeServer(access, handlers)
  const files = await readPageFiles(join(APP_PATH, 'dist', 'studio'))
  const server = await startPageServer({
    access,
    routes: {},
    servePage: (request, response) => {
      const path = new URL(request.url ?? '/', 'http://page').pathname
      const file = files.get(path === '/' ? '/index.html' : decodeURIComponent(path))
      response.writeHead(file ? 200 : 404, file?.headers)
      response.end(file?.bytes)
    },
    onSocket: (request, socket, head) => bridge.accept(request, socket, head),
  })
  const window = await StudioWindow.open({
    browserPath,
    profileDir: join(userDataDir, 'browser'),
    address: access.firstAddress(),
    port: server.port,
    headless: process.env.LUMETRA_HEADLESS === '1',
    devtoolsPort: process.env.LUMETRA_DEVTOOLS_PORT,
  })

  const quit = async () => {
    await window.close().catch(() => {})
    await killAllChildren()
    process.exit(0)
  }
  window.onClosed(quit)
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.once(signal, quit)
}
