export type * from './actions.ts'
export { isVisual, mergeAssets, pathKey } from './assets.ts'
export { type BgmCategory, inferBgmCategory } from './music-choice.ts'
export { holdsScript } from './scene-list.ts'
export type * from './state.ts'
export { tell } from './tell.ts'
export {
  flushWorkspaceSessionAsync,
  flushWorkspaceSessionSync,
  startWorkspaceAutoSave,
  useLumetraStore,
  warmRestoredSessionThumbnails,
} from './use-lumetra-store.ts'
export { useUiLang } from './use-ui-lang.ts'
export { getPublicTtsEngineLabel } from './voice-choice.ts'
export { soundsAlike } from './voice-settings.ts'
