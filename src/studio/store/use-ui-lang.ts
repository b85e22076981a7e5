import { createUiLang, type UiLangHandle } from '../../shared/index.ts'
import { useLumetraStore } from './use-lumetra-store.ts'

const HANDLES = { vi: createUiLang('vi'), en: createUiLang('en') }

/** The studio's language and `t(vi, en)`; a screen that uses it is drawn anew when the language changes. */
export function useUiLang(): UiLangHandle {
  return HANDLES[useLumetraStore((state) => state.language)]
}
