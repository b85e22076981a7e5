/*
 * Keeps the brand kits as one JSON list in the user data folder, with the default kits standing in
 * wherever that list would be empty. The store's repair step completes stored kits, while saving
 * and deleting run as changes on the store and answer the whole new list.
 */
import { join } from 'node:path'
import { orSay, sanitizeLocalMediaPath } from '../../host/index.ts'
import { type BrandKit, copyPlain, DEFAULT_BRAND_KITS, withDefaults } from '../../shared/index.ts'
import { BRAND_KITS_FILENAME } from './file-names.ts'
import { JsonStore, recordsOf, type WriteFile } from './json-file.ts'
import { firstCharacters, freshId, replaceById } from './saved-list.ts'

const NOT_SAVED = 'Chưa lưu được bộ nhận diện. Hãy kiểm tra dung lượng và quyền ghi của ổ đĩa rồi thử lại.'
const MAX_NAME = 60
const MAX_BADGE = 40
const DEFAULT_NAME = 'Kênh của tôi'
const DEFAULT_BADGE = 'KÊNH CỦA TÔI'

const defaults = (): BrandKit[] => copyPlain(DEFAULT_BRAND_KITS) as BrandKit[]

const PICTURES = { logoPath: '', stickerLeftPath: '', stickerRightPath: '' }

/** The stored kits, each complete: the studio draws with every field. */
function readEach(stored: BrandKit[]): BrandKit[] {
  const example = { ...defaults()[0]!, name: DEFAULT_NAME, channelBadge: DEFAULT_BADGE }
  // A kit without an id is named by its place: the third record becomes kit_2.
  return recordsOf<BrandKit>(stored).map((kit, place) =>
    withDefaults<BrandKit>({ ...example, id: `kit_${place}` }, kit, PICTURES),
  )
}

/**
 * An empty name falls back to the default, but an empty badge stays empty, because ?? replaces
 * only null and undefined.
 */
function normalize(kit: BrandKit, list: readonly BrandKit[]): BrandKit {
  return {
    ...kit,
    id: String(kit.id || freshId('kit_', list)),
    name: firstCharacters(String(kit.name || DEFAULT_NAME), MAX_NAME),
    channelBadge: firstCharacters(String(kit.channelBadge ?? DEFAULT_BADGE), MAX_BADGE),
    logoPath: sanitizeLocalMediaPath(kit.logoPath),
    stickerLeftPath: sanitizeLocalMediaPath(kit.stickerLeftPath),
    stickerRightPath: sanitizeLocalMediaPath(kit.stickerRightPath),
  }
}

/** The user's brand kits; there is always at least one. */
export class BrandKits {
  readonly #store: JsonStore<BrandKit[]>

  constructor(userDataDir: string, write?: WriteFile) {
    this.#store = new JsonStore({
      path: join(userDataDir, BRAND_KITS_FILENAME),
      isUsable: (value): value is BrandKit[] => Array.isArray(value),
      repair: readEach,
      fallback: defaults,
      write,
    })
  }

  async readBrandKits(): Promise<BrandKit[]> {
    const kits = await this.#store.read()
    return kits.length > 0 ? kits : defaults()
  }

  saveBrandKit(kit: BrandKit): Promise<BrandKit[]> {
    const change = this.#store.change((stored) => {
      // Readers of an empty list were shown the defaults, so a new kit has to join them; stored
      // alone, it would make them vanish.
      const kits = stored.length > 0 ? stored : defaults()
      const saved = normalize(kit, kits)
      return replaceById(kits, saved) ?? [...kits, saved]
    })
    return orSay(NOT_SAVED, change)
  }

  deleteBrandKit(kitId: string): Promise<BrandKit[]> {
    const change = this.#store.change((kits) => {
      // A single kit stays, whichever id is asked for. A longer list can still end up empty if all
      // its kits share the id, hence the defaults below.
      if (kits.length <= 1) return kits
      const left = kits.filter(({ id }) => id !== kitId)
      return left.length > 0 ? left : defaults()
    })
    return orSay(NOT_SAVED, change)
  }
}
