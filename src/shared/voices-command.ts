/** What installs natural voices in a terminal; the one of Windows runs no script of npm's but this. */
export const voicesCommand = (isWindows: boolean) => `${isWindows ? 'npm.cmd' : 'npm'} run voices`
