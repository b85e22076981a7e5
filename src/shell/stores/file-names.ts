/** The files of the user-data folder. */
export const PREFERENCES_FILENAME = 'preferences.json'
export const BRAND_KITS_FILENAME = 'brand-kits.json'
export const CONFIG_PRESETS_FILENAME = 'config-presets.json'
export const WORKSPACE_SESSION_FILENAME = 'workspace-session.json'
export const API_KEYS_FILENAME = 'gemini-keys.json'
export const MASTER_KEY_FILENAME = 'master.key'
