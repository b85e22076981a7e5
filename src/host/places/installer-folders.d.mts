import type { HostSystem } from './system.ts'

export const FULL_FFMPEG_FOLDERS: readonly string[]
export function installerFolders(system: Pick<HostSystem, 'platform' | 'env' | 'path'>): string[]
export function completeSearchPath(): void
