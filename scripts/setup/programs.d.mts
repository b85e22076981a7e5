export function hasBrowser(): boolean
export function installPrograms(purpose: 'start' | 'test' | 'voices'): void
