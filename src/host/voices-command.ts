import { voicesCommand } from '../shared/index.ts'

/** What installs natural voices on this computer. */
export const VOICES_COMMAND = voicesCommand(process.platform === 'win32')
