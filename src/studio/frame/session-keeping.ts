import { saveBeforeClose } from '../platform/index.ts'
import {
  flushWorkspaceSessionAsync,
  flushWorkspaceSessionSync,
  startWorkspaceAutoSave,
} from '../store/index.ts'

/** Keeps the saved session in step with the work: after each edit, when the window is hidden and before it goes. */
export function startSessionKeeping(): () => void {
  const onHidden = () => {
    if (document.visibilityState === 'hidden') void flushWorkspaceSessionAsync()
  }
  const ends = [
    startWorkspaceAutoSave(250),
    saveBeforeClose(flushWorkspaceSessionAsync),
    () => document.removeEventListener('visibilitychange', onHidden),
    () => window.removeEventListener('beforeunload', flushWorkspaceSessionSync),
  ]
  document.addEventListener('visibilitychange', onHidden)
  // The platform holds the window until everything is saved; this covers a reload, which nobody holds.
  window.addEventListener('beforeunload', flushWorkspaceSessionSync)
  return () => {
    for (const end of ends) end()
  }
}
