import type { BrandKits } from '../stores/brand-kits.ts'
import type { ConfigPresets } from '../stores/config-presets.ts'
import type { BridgeHandlers } from './contract.ts'

/** The user's brand kits and named settings. */
export function storeHandlers(kits: BrandKits, presets: ConfigPresets): BridgeHandlers {
  return {
    listBrandKits: () => kits.list(),
    saveBrandKit: (_origin, kit) => kits.save(kit),
    deleteBrandKit: (_origin, id) => kits.delete(id),
    listConfigPresets: () => presets.list(),
    saveConfigPreset: (_origin, preset) => presets.save(preset),
    deleteConfigPreset: (_origin, id) => presets.delete(id),
  }
}
