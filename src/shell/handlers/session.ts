import type { Preferences } from '../stores/preferences.ts'
import type { SessionFile } from '../stores/workspace-session.ts'
import { type BridgeHandlers, STOP_RANK, type StartContext } from './contract.ts'

/** The studio's autosaved work. The blocking save comes as a request of its own, not over the bridge. */
export function sessionHandlers(context: StartContext, sessions: SessionFile, preferences: Preferences) {
  context.onStop(STOP_RANK.session, 'session', async () => {
    await context.pageGone()
    await sessions.idle()
  })
  return {
    saveWorkspaceSession: (_origin, session) => sessions.saveWorkspaceSessionToDisk(session),
    async loadWorkspaceSession() {
      // No screen shows this switch: once off, it would cost the user's work for ever.
      if ((await preferences.readPreferences()).rememberWorkspace === false)
        await preferences
          .writePreferences({ rememberWorkspace: true })
          .catch((error: Error) => console.error('[lumetra] preferences:', error.message))
      return sessions.loadWorkspaceSessionFromDisk()
    },
    clearWorkspaceSession: async () => ({ ok: await sessions.clearWorkspaceSessionOnDisk() }),
    async setRememberWorkspace(_origin, value) {
      const enabled = Boolean(value)
      await preferences.writePreferences({ rememberWorkspace: enabled })
      if (!enabled) await sessions.clearWorkspaceSessionOnDisk()
      return { ok: true, enabled }
    },
  } satisfies Partial<BridgeHandlers>
}
