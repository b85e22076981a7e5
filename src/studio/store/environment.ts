import type { LumetraApi, ThemeMode } from '../../shared/index.ts'

/** What the store uses of the back end. */
export type StoreBackEnd = Partial<
  Pick<LumetraApi, 'saveWorkspaceSession' | 'saveBrandKit' | 'readImageDataUrl' | 'saveOutputDirPreference'>
>

/** Everything outside the store's own records, handed in so that it also runs without a page. */
export interface StudioEnvironment {
  backEnd(): StoreBackEnd | undefined
  /** The page's lasting storage; undefined where there is none. */
  storage: { getItem(key: string): string | null; setItem(key: string, text: string): void } | undefined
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
