/** Names of folders and files outside the source tree that several lookups share. */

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

/** A Python that needs no installation, in any of the places where the programs of the family look. */
export const PYTHON_FOLDER = 'python_runtime'
export const SYSTEM_PYTHON_FOLDERS = {
  windows: ['C:\\Program Files\\Python311'],
  others: [
    '/opt/homebrew/opt/python@3.11',
    '/Library/Frameworks/Python.framework/Versions/3.11',
    '/usr/local',
    '/usr',
  ],
} as const

export const VIENEU_FOLDER = 'vieneu'
export const OMNIVOICE_FOLDER = 'omnivoice'
/** A VieNeu installation of its own, apart from the folder "Local" in the workspace. */
export const LOCAL_VIENEU_FOLDER = 'vieneu_local'
export const WORKERS_FOLDER = 'workers'
