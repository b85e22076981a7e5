export type * from './actions.ts'
export type * from './state.ts'
export { useLumetraStore } from './use-lumetra-store.ts'
export { useUiLang } from './use-ui-lang.ts'
