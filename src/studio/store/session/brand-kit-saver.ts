import type { StudioEnvironment } from '../environment.ts'
import type { StudioStore } from '../studio-store.ts'

const QUIET_BEFORE_SAVE_MS = 1000

export interface BrandKitSaver {
  /** Saves changed kits by itself from now on; the answer ends that. */
  startBrandKitKeeping(): () => void
  /** Saves at once what is not saved yet; answers whether all of it is safe. */
  flushBrandKits(): Promise<boolean>
}

/** Hands the user's brand kits to the back end after each change, an undo included. */
export function createBrandKitSaver(store: StudioStore, environment: StudioEnvironment): BrandKitSaver {
  const unsaved = new Set<string>()
  let cancelTimer: (() => void) | undefined

  async function save(id: string): Promise<boolean> {
    const kit = store.getState().brandKits.find((listed) => listed.id === id)
    unsaved.delete(id)
    try {
      // Its answer is a list that is older than what she types meanwhile.
      if (kit) await environment.backEnd()?.saveBrandKit?.(kit)
      return true
    } catch (reason) {
      unsaved.add(id)
      environment.logFailure('A brand kit could not be saved', reason)
      return false
    }
  }

  async function flushBrandKits(): Promise<boolean> {
    cancelTimer?.()
    const saved = await Promise.all([...unsaved].map(save))
    return saved.every(Boolean)
  }

  async function saveOrTell(): Promise<void> {
    if (await flushBrandKits()) return
    const { language, setStatusToast } = store.getState()
    const message =
      language === 'en'
        ? "Your channel's texts could not be saved. Check the disk's free space and write access."
        : 'Chưa lưu được thông tin kênh. Hãy kiểm tra dung lượng và quyền ghi của ổ đĩa.'
    setStatusToast({ kind: 'error', message })
  }

  return {
    flushBrandKits,
    startBrandKitKeeping() {
      const stopWatching = store.subscribe((state, previous) => {
        // Before that the list comes from the back end itself.
        if (!state.workspaceHydrated || state.brandKits === previous.brandKits) return
        for (const kit of state.brandKits) if (!previous.brandKits.includes(kit)) unsaved.add(kit.id)
        cancelTimer?.()
        cancelTimer = environment.startTimer(() => void saveOrTell(), QUIET_BEFORE_SAVE_MS)
      })
      return () => {
        stopWatching()
        cancelTimer?.()
      }
    },
  }
}
