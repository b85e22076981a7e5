/** No control of the studio leads to presets of settings yet: only code reaches them. */
import { join } from 'node:path'
import { orSay, sanitizeLocalMediaPath } from '../../host/index.ts'
import { type ConfigPreset, withDefaults } from '../../shared/index.ts'
import { CONFIG_PRESETS_FILENAME } from './file-names.ts'
import { JsonStore, recordsOf, type WriteFile } from './json-file.ts'
import { firstCharacters, freshId, replaceById } from './saved-list.ts'

const NOT_SAVED = 'Chưa lưu được mẫu cấu hình. Hãy kiểm tra dung lượng và quyền ghi của ổ đĩa rồi thử lại.'
const MAX_PRESETS = 40
const MAX_NAME = 64
const UNNAMED = 'Mẫu chưa đặt tên'

/** The stored presets, each with what the list shows of it. */
function readEach(stored: ConfigPreset[]): ConfigPreset[] {
  // The defaults lie beneath the stored fields: a first record without an id becomes preset_0, and
  // one without a time gets 0, older than any saved preset.
  return recordsOf<ConfigPreset>(stored).map((preset, place) =>
    withDefaults({ id: `preset_${place}`, name: UNNAMED, updatedAt: 0 } as ConfigPreset, preset),
  )
}

/**
 * The name is trimmed before it is cut, and the fallback comes last, so a name of three spaces
 * becomes empty and then UNNAMED. The time is set anew at each save, whatever the preset carried.
 */
function normalize(preset: ConfigPreset, list: readonly ConfigPreset[]): ConfigPreset {
  return {
    ...preset,
    id: String(preset?.id || freshId('preset_', list)),
    name: firstCharacters(String(preset?.name ?? '').trim(), MAX_NAME) || UNNAMED,
    updatedAt: Date.now(),
    outputDir: sanitizeLocalMediaPath(preset?.outputDir),
    customVoiceWavPath: sanitizeLocalMediaPath(preset?.customVoiceWavPath),
    customBgmPath: sanitizeLocalMediaPath(preset?.customBgmPath),
  }
}

/** The user's named settings, the newest first. */
export class ConfigPresets {
  readonly #store: JsonStore<ConfigPreset[]>

  constructor(userDataDir: string, write?: WriteFile) {
    this.#store = new JsonStore({
      path: join(userDataDir, CONFIG_PRESETS_FILENAME),
      isUsable: (value): value is ConfigPreset[] => Array.isArray(value),
      repair: readEach,
      fallback: () => [],
      write,
    })
  }

  readConfigPresets(): Promise<ConfigPreset[]> {
    return this.#store.read()
  }

  saveConfigPreset(preset: ConfigPreset): Promise<ConfigPreset[]> {
    const change = this.#store.change((presets) => {
      const saved = normalize(preset, presets)
      // When no preset has this id, the new one goes to the front. With 40 presets stored, a 41st
      // therefore pushes out the last of the list.
      return (replaceById(presets, saved) ?? [saved, ...presets]).slice(0, MAX_PRESETS)
    })
    return orSay(NOT_SAVED, change)
  }

  /**
   * An unknown id removes nothing. Unlike the brand kits, this list may become empty, which
   * matches its fallback.
   */
  deleteConfigPreset(presetId: string): Promise<ConfigPreset[]> {
    return orSay(
      NOT_SAVED,
      this.#store.change((presets) => presets.filter(({ id }) => id !== presetId)),
    )
  }
}
