import { join } from 'node:path'
import { PREFERENCES_FILENAME } from './file-names.ts'
import { isRecord, JsonStore, type WriteFile } from './json-file.ts'

/** What the back end itself remembers; other fields of the file stay as they are. */
export interface AppPreferences {
  outputDir?: string
  /** The folder from which media files were last chosen. */
  lastMediaDir?: string
  rememberWorkspace?: boolean
}

export class Preferences {
  readonly #store: JsonStore<AppPreferences>

  constructor(userDataDir: string, write?: WriteFile) {
    this.#store = new JsonStore({
      path: join(userDataDir, PREFERENCES_FILENAME),
      isUsable: isRecord,
      fallback: () => ({}),
      write,
    })
  }

  readPreferences(): Promise<AppPreferences> {
    return this.#store.read()
  }

  /** Lays the patch over the stored record; rejects when it can't be written. */
  async writePreferences(patch: AppPreferences): Promise<void> {
    await this.#store.change((stored) => ({ ...stored, ...patch }))
  }
}
