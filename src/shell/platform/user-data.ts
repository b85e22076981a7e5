/*
 * Resolves a path without creating the folder: LUMETRA_USER_DATA wins on every platform, then the
 * platform's own convention applies. A variable that is set but empty counts as unset.
 */
import { homedir } from 'node:os'
import { join, resolve } from 'node:path'

/** The folder that holds everything the user made and set. */
export function userDataFolder(
  env: NodeJS.ProcessEnv = process.env,
  platform: NodeJS.Platform = process.platform,
): string {
  if (env.LUMETRA_USER_DATA) return resolve(env.LUMETRA_USER_DATA)
  if (platform === 'win32') return join(env.APPDATA || join(homedir(), 'AppData', 'Roaming'), 'lumetra')
  if (platform === 'darwin') return join(homedir(), 'Library', 'Application Support', 'lumetra')
  return join(env.XDG_CONFIG_HOME || join(homedir(), '.config'), 'lumetra')
}
