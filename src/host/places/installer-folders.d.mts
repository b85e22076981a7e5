import type { HostSystem } from './system.ts'

export function installerFolders(system: Pick<HostSystem, 'platform' | 'env' | 'path'>): string[]
export function completeSearchPath(): void
