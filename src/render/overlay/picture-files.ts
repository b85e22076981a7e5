import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { SceneOverlayPng } from '../../shared/index.ts'

const PNG_ADDRESS = /^data:image\/png;base64,([A-Za-z0-9+/=]+)$/

/** Writes the pictures that the page drew; answers where the picture of each scene lies. */
export function writeDataUrlPngsToDir(
  overlayPngs: SceneOverlayPng[] | undefined,
  dir: string,
): Map<string, string> {
  const files = new Map<string, string>()
  if (!Array.isArray(overlayPngs) || overlayPngs.length === 0) return files
  mkdirSync(dir, { recursive: true })
  for (const picture of overlayPngs) {
    if (!picture?.sceneId || typeof picture.pngDataUrl !== 'string') continue
    const base64 = PNG_ADDRESS.exec(picture.pngDataUrl.trim())?.[1]
    if (!base64) continue
    const path = join(dir, `ov_${String(picture.sceneId).replace(/[^A-Za-z0-9_-]/g, '_')}.png`)
    writeFileSync(path, Buffer.from(base64, 'base64'))
    files.set(picture.sceneId, path)
  }
  return files
}
