import { BACK_END_LOST, createUiLang, errorText } from '../../../shared/index.ts'
import type { StudioEnvironment } from '../environment.ts'
import type { StatusToast } from '../state.ts'
import type { StudioStore } from '../studio-store.ts'
import { WATCHED_WORKSPACE_KEYS } from './workspace-session.ts'

const QUIET_BEFORE_SAVE_MS = 250
/** Who types without a pause must not lose more than a second of it, whatever ends the program. */
const LONGEST_WAIT_MS = 800
const RETRY_AFTER_MS = 5000

export interface SessionSaver {
  /** Saves by itself from now on; the answer ends that. */
  startWorkspaceAutoSave(debounceMs?: number): () => void
  /** Saves session and settings at once; answers whether the session is safe. */
  flushWorkspaceSessionAsync(): Promise<boolean>
  /** Hands the session over while the page goes away; nobody waits for it. */
  flushWorkspaceSessionSync(): boolean
}

/** Keeps the saved session in step with the store. One save runs at a time; the next one has the newest state. */
export function createSessionSaver(store: StudioStore, environment: StudioEnvironment): SessionSaver {
  let unsavedSince: number | undefined
  let cancelTimer: (() => void) | undefined
  let running: Promise<boolean> | undefined
  let next: Promise<boolean> | undefined
  /** The message that saving fails; none while it works. */
  let warning: StatusToast | undefined
  /** She has not dismissed it, though another message may have taken its place. */
  let isUnread = false

  function saveAfter(ms: number): void {
    cancelTimer?.()
    cancelTimer = environment.startTimer(() => void save(), ms)
  }

  function reportFailure(reason: unknown): void {
    environment.logFailure('The session could not be saved', reason)
    const { language, statusToast, setStatusToast } = store.getState()
    if (warning) {
      if (isUnread && !statusToast) setStatusToast(warning)
      return
    }
    const { t } = createUiLang(language)
    const message =
      errorText(reason) === BACK_END_LOST
        ? t(BACK_END_LOST, 'Lumetra has lost its back end. Close the window and open it again.')
        : t(
            'Chưa lưu được phiên làm việc. Hãy kiểm tra dung lượng và quyền ghi của ổ đĩa.',
            "The session could not be saved. Check the disk's free space and write access.",
          )
    warning = { kind: 'error', message }
    isUnread = true
    setStatusToast(warning)
  }

  function reportSuccess(savedAt: string | undefined): void {
    const { statusToast, setStatusToast, setLastWorkspaceSavedAt } = store.getState()
    if (savedAt) setLastWorkspaceSavedAt(savedAt)
    if (warning && statusToast === warning) setStatusToast(null)
    warning = undefined
  }

  async function write(): Promise<boolean> {
    cancelTimer?.()
    const backEnd = environment.backEnd()
    const { workspaceHydrated, buildWorkspaceSessionSnapshot } = store.getState()
    if (!workspaceHydrated || !backEnd?.saveWorkspaceSession) return false
    unsavedSince = undefined
    try {
      const { ok, savedAt, errorMessage } = await backEnd.saveWorkspaceSession(
        buildWorkspaceSessionSnapshot(),
      )
      if (!ok) throw new Error(errorMessage || 'The back end gave no reason')
      reportSuccess(savedAt)
      return true
    } catch (reason) {
      reportFailure(reason)
      unsavedSince ??= environment.now()
      saveAfter(RETRY_AFTER_MS)
      return false
    }
  }

  function start(): Promise<boolean> {
    running = write().finally(() => {
      running = undefined
    })
    return running
  }

  function save(): Promise<boolean> {
    if (!running) return start()
    next ??= running.then(() => {
      next = undefined
      return start()
    })
    return next
  }

  return {
    startWorkspaceAutoSave(debounceMs = QUIET_BEFORE_SAVE_MS) {
      const stopWatching = store.subscribe((state, previous) => {
        if (!state.workspaceHydrated) return
        if (warning && previous.statusToast === warning) isUnread = state.statusToast !== null
        if (WATCHED_WORKSPACE_KEYS.every((field) => state[field] === previous[field])) return
        const now = environment.now()
        unsavedSince ??= now
        // After a failure the next try is already set.
        if (!warning) saveAfter(Math.max(0, Math.min(debounceMs, unsavedSince + LONGEST_WAIT_MS - now)))
      })
      return () => {
        stopWatching()
        cancelTimer?.()
      }
    },

    flushWorkspaceSessionAsync() {
      store.flushPersistedStudioPrefsNow()
      return save()
    },

    flushWorkspaceSessionSync() {
      store.flushPersistedStudioPrefsNow()
      const { workspaceHydrated, buildWorkspaceSessionSnapshot } = store.getState()
      const { saveWorkspaceSession } = environment.backEnd() ?? {}
      if (!workspaceHydrated || !saveWorkspaceSession) return false
      saveWorkspaceSession(buildWorkspaceSessionSnapshot()).catch((reason) =>
        environment.logFailure('The session could not be handed over', reason),
      )
      return true
    },
  }
}
