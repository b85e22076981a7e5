import type { LumetraApi, ThemeMode } from '../../shared/index.ts'
import type { StudioEnvironment } from './environment.ts'

/** The marks by which the page's styles know the theme. */
function applyDocumentTheme(theme: ThemeMode): void {
  if (typeof document === 'undefined') return
  const root = document.documentElement
  root.dataset.theme = theme
  root.classList.toggle('dark', theme === 'dark')
  for (const name of ['dark', 'light', 'cream'] as const) {
    root.classList.toggle(`${name}-theme`, theme === name)
  }
}

/** The page's storage; undefined where the browser refuses it. */
export function lastingStorage(): Storage | undefined {
  try {
    return typeof window === 'undefined' ? undefined : window.localStorage
  } catch {
    return undefined // The browser refuses storage to this page; the studio then starts with its defaults.
  }
}

/** The page's own clock, storage and back end. */
export function pageEnvironment(): StudioEnvironment {
  const page = typeof window === 'undefined' ? undefined : window
  return {
    backEnd: () => (page as { lumetraApi?: LumetraApi } | undefined)?.lumetraApi,
    storage: lastingStorage(),
    now: Date.now,
    random: Math.random,
    startTimer(run, ms) {
      const timer = setTimeout(run, ms)
      return () => clearTimeout(timer)
    },
    onPageUnload: (run) => page?.addEventListener('beforeunload', run),
    showTheme: applyDocumentTheme,
    logFailure: (message, reason) => console.error(message, reason),
    freezeRecords: Boolean(import.meta.env?.DEV),
  }
}
