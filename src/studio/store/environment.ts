import type { LumetraApi, ThemeMode } from '../../shared/index.ts'

/** What the store uses of the back end. */
export type StoreBackEnd = Partial<
  Pick<
    LumetraApi,
    'saveWorkspaceSession' | 'saveWorkspaceSessionSync' | 'readImageDataUrl' | 'saveOutputDirPreference'
  >
>

/** Everything outside the store's own records, handed in so that it also runs without a page. */
export interface StudioEnvironment {
  backEnd(): StoreBackEnd | undefined
  /** The page's lasting storage; undefined where there is none. */
  storage: Pick<Storage, 'getItem' | 'setItem'> | undefined
  /** Milliseconds since the epoch. */
  now(): number
  /** As `Math.random`. */
  random(): number
  /** Runs once after so many milliseconds; the answer cancels it. */
  startTimer(run: () => void, ms: number): () => void
  onPageUnload(run: () => void): void
  showTheme(theme: ThemeMode): void
  logFailure(message: string, reason: unknown): void
  /** Freezes every record written, so that a change in place throws at once. */
  freezeRecords: boolean
}

/** The marks by which the page's styles know the theme. */
export function applyDocumentTheme(theme: ThemeMode): void {
  if (typeof document === 'undefined') return
  const root = document.documentElement
  root.dataset.theme = theme
  root.classList.toggle('dark', theme === 'dark')
  for (const name of ['dark', 'light', 'cream'] as const) {
    root.classList.toggle(`${name}-theme`, theme === name)
  }
}

function lastingStorage(): StudioEnvironment['storage'] {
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
