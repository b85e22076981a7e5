export function isHeld(error: unknown): boolean
export function renameHeldSync(from: string, to: string, patienceMs?: number): void
