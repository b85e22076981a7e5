import { mkdirSync, readdirSync, statfsSync } from 'node:fs'
import { join } from 'node:path'
import { fileSize } from '../../src/host/index.ts'
import { SetupError, TEXTS } from './texts.ts'

const GB = 1e9

/** A program that was run found the disk full. */
export class FullDiskError extends Error {
  override name = 'FullDiskError'
}

function freeGb(folder: string): number {
  mkdirSync(folder, { recursive: true })
  const { bavail, bsize } = statfsSync(folder)
  return (bavail * bsize) / GB
}

function sizeGb(folder: string): number {
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' })
  return files.reduce((sum, name) => sum + Math.max(0, fileSize(join(folder, name))), 0) / GB
}

const noRoom = (neededGb: number, folder: string) =>
  new SetupError(TEXTS.noRoom(neededGb, freeGb(folder).toFixed(1)))

/** Does something that fills a disk; a full one is named as such. */
export async function namingFullDisk(
  neededGb: number,
  folder: string,
  run: () => Promise<void>,
): Promise<void> {
  try {
    await run()
  } catch (error) {
    const isFull = error instanceof FullDiskError || (error as NodeJS.ErrnoException).code === 'ENOSPC'
    throw isFull ? noRoom(neededGb, folder) : error
  }
}

/** Throws when a disk has less room than is needed; what an earlier run has put into the folders counts. */
export function requireRoom(neededGb: number, folder: string, ...more: string[]): void {
  const free = freeGb(folder)
  if (free >= neededGb) return
  const there = [folder, ...more].reduce((sum, place) => sum + sizeGb(place), 0)
  if (free + there < neededGb) throw noRoom(neededGb, folder)
}
