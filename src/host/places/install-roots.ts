import { existsSync } from 'node:fs'
import { dirname, join, resolve } from 'node:path'
import { fileURLToPath } from 'node:url'
import { getInstallation } from './installation.ts'

/** The root of the source tree, seen from this file. */
export function sourceRoot(): string {
  return fileURLToPath(new URL('../../..', import.meta.url))
}

const hasResources = (folder: string) => existsSync(join(folder, 'resources'))

/** The folder of the installation, or of the source tree during development. */
export function getWorkspaceRoot(): string {
  const installation = getInstallation()
  if (installation?.packaged) return dirname(process.execPath)
  const places = installation ? [installation.appPath, resolve(installation.appPath, '../..')] : []
  return [...places, sourceRoot()].map((place) => resolve(place)).find(hasResources) ?? process.cwd()
}

/** The folder of music, effects, fonts, voice samples and demo videos; it need not exist. */
export function getResourcesRoot(): string {
  const installation = getInstallation()
  if (installation && (installation.packaged || existsSync(installation.resourcesPath)))
    return installation.resourcesPath
  return join(getWorkspaceRoot(), 'resources')
}

/** The picture for the window. */
export function getAppIconPath(): string {
  const picture = join(getResourcesRoot(), 'branding', 'icon.png')
  return existsSync(picture) ? picture : join(getResourcesRoot(), 'branding', 'icon.ico')
}
