import { saveBeforeClose } from '../platform/index.ts'
import {
  flushBrandKits,
  flushWorkspaceSessionAsync,
  flushWorkspaceSessionSync,
  type StatusToast,
  startBrandKitKeeping,
  startWorkspaceAutoSave,
  tell,
  useLumetraStore,
} from '../store/index.ts'

/** A drive that doesn't answer can't take the work, but it must not hold the window either. */
const SAVE_LIMIT_MS = 3000

/** Saves before the window closes; false when the work is not safe and the user hears so for the first time. */
function createLastSave(): { saveOrWarn(): Promise<boolean>; stop(): void } {
  const studio = useLumetraStore.getState
  /** Stands until the work is safe again. */
  let warning: StatusToast | null = null
  const stop = useLumetraStore.subscribe((state, previous) => {
    if (!warning || state.lastWorkspaceSavedAt === previous.lastWorkspaceSavedAt) return
    const isShown = state.statusToast === warning
    warning = null
    if (isShown) state.setStatusToast(null)
  })
  return {
    stop,
    async saveOrWarn() {
      const late = new Promise<false>((resolve) => setTimeout(() => resolve(false), SAVE_LIMIT_MS))
      const saveAll = async () =>
        (await Promise.all([flushWorkspaceSessionAsync(), flushBrandKits()])).every(Boolean)
      const isSafe = !studio().workspaceHydrated || (await Promise.race([saveAll(), late]))
      if (isSafe || warning) return true
      tell(
        'error',
        'Chưa lưu được thay đổi mới nhất vì ổ đĩa đầy hoặc không cho ghi. Đóng lần nữa để thoát mà không lưu.',
        'The latest changes could not be saved: the disk is full or read-only. Close again to leave without saving.',
      )
      warning = studio().statusToast
      return false
    },
  }
}

/** Keeps the saved session in step with the work: after each edit, when the window is hidden and before it goes. */
export function startSessionKeeping(): () => void {
  const onHidden = () => {
    if (document.visibilityState !== 'hidden') return
    void flushWorkspaceSessionAsync()
    void flushBrandKits()
  }
  const onUnload = () => {
    flushWorkspaceSessionSync()
    void flushBrandKits()
  }
  const lastSave = createLastSave()
  const ends = [
    startWorkspaceAutoSave(250),
    startBrandKitKeeping(),
    saveBeforeClose(lastSave.saveOrWarn),
    lastSave.stop,
    () => document.removeEventListener('visibilitychange', onHidden),
    () => window.removeEventListener('beforeunload', onUnload),
  ]
  document.addEventListener('visibilitychange', onHidden)
  // The platform holds the window until everything is saved; this covers a reload, which nobody holds.
  window.addEventListener('beforeunload', onUnload)
  return () => {
    for (const end of ends) end()
  }
}
