/** Names of folders and files that lie outside the source tree, or that several lookups share. */

export const APP_SLUG = 'lumetra'
/** The maker's folder, which all programs of the family use. */
export const MAKER_FOLDER = 'vantorelisk'
export const SHARED_MODELS_FOLDER = 'shared_models'
export const SHARED_BIN_FOLDER = 'shared_bin'
export const EXPORT_FOLDER = 'Lumetra_Exports'

/** Subfolders of the shared folders in which tools may lie. */
export const TOOLS_FOLDER = 'tools'
export const EXECUTABLES_FOLDER = 'bin'

/** Folders of system-wide installs, searched when the family's folders have no copy. */
export const SYSTEM_TOOL_FOLDERS = {
  windows: ['C:\\ffmpeg\\bin', 'C:\\ProgramData\\chocolatey\\bin'],
  others: ['/opt/homebrew/bin', '/usr/local/bin', '/usr/bin'],
} as const
