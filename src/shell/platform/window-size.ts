import { readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

/** How large a window is while it is not maximised, and whether it is. */
export interface WindowSize {
  width: number
  height: number
  isMaximized: boolean
}

const FIRST_SIZE: WindowSize = { width: 1480, height: 920, isMaximized: false }

const fileIn = (profileDir: string) => join(profileDir, 'studio-window.json')

/** The size that the studio's window had when it was closed last. */
export function readWindowSize(profileDir: string): WindowSize {
  try {
    const { width, height, isMaximized } = JSON.parse(readFileSync(fileIn(profileDir), 'utf8'))
    if (width > 0 && height > 0) return { width: Number(width), height: Number(height), isMaximized }
  } catch {
    // There was no window yet; a file that can't be read costs only the size.
  }
  return FIRST_SIZE
}

export function keepWindowSize(profileDir: string, size: WindowSize): void {
  writeFileSync(fileIn(profileDir), JSON.stringify(size))
}
