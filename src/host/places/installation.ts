/** Where the program and its data lie. The shell hands it over once, at start. */
export interface Installation {
  packaged: boolean
  /** Folder of the program itself. */
  appPath: string
  /** The `resources` folder. */
  resourcesPath: string
  /** Folder for data that can be made again, such as harvested files. */
  appDataDir: string
  /** Folder of the user's settings, keys, voices and session. */
  userDataDir: string
  /** The folder that the user sees as the desktop, where it isn't "Desktop" in the home folder. */
  desktopDir?: string
}

let installation: Installation | undefined

/** Called by the shell at start, and by tests with temporary folders. */
export function setInstallation(record: Installation | undefined): void {
  installation = record
}

/** The record of this start, or nothing outside the shell. */
export function getInstallation(): Installation | undefined {
  return installation
}
