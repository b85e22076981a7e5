import type { BrandKits } from '../stores/brand-kits.ts'
import type { ConfigPresets } from '../stores/config-presets.ts'
import type { BridgeHandlers } from './contract.ts'

/** The user's brand kits and named settings. */
export function storeHandlers(kits: BrandKits, presets: ConfigPresets) {
  return {
    listBrandKits: () => kits.readBrandKits(),
    saveBrandKit: (_origin, kit) => kits.saveBrandKit(kit),
    deleteBrandKit: (_origin, id) => kits.deleteBrandKit(id),
    listConfigPresets: () => presets.readConfigPresets(),
    saveConfigPreset: (_origin, preset) => presets.saveConfigPreset(preset),
    deleteConfigPreset: (_origin, id) => presets.deleteConfigPreset(id),
  } satisfies Partial<BridgeHandlers>
}
