import { flushWorkspaceSessionAsync } from '../store/index.ts'

/** Saves and closes the window; a save that fails does not keep it open. */
export async function closeStudioWindow(): Promise<void> {
  await flushWorkspaceSessionAsync().catch(() => false)
  await window.lumetraApi.closeWindow()
}
