import type { LumetraApi, SessionLoadResult, UiLanguage, WorkspaceSession } from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { registerVideoFonts } from './video-fonts.ts'

/** The sentence that tells what a restored session brought back; empty when there was nothing. */
export function describeRestoredSession(
  session: Pick<WorkspaceSession, 'queue' | 'assets' | 'scenes' | 'isDemoProject'>,
  missingFiles: number,
  language: UiLanguage,
): string {
  const isEnglish = language === 'en'
  const counts: [count: number, vi: string, en: string][] = [
    [session.queue.length, 'bài hàng loạt', 'queued items'],
    [session.assets.length, 'tài liệu/video', 'media assets'],
    [session.isDemoProject ? 0 : session.scenes.length, 'cảnh', 'scenes'],
  ]
  const parts = counts
    .filter(([count]) => count > 0)
    .map(([count, vi, en]) => `${count} ${isEnglish ? en : vi}`)
  if (!parts.length) return ''
  const missing = isEnglish
    ? ` (skipped ${missingFiles} missing files)`
    : ` (bỏ qua ${missingFiles} file đã bị xóa khỏi máy)`
  const opening = isEnglish ? 'Restored previous session: ' : 'Đã khôi phục phiên làm việc trước: '
  return `${opening}${parts.join(' · ')}${missingFiles > 0 ? missing : ''}.`
}

/** What follows when a disk of the session is not connected. */
function describeDisconnected(files: number, language: UiLanguage): string {
  return language === 'en'
    ? `${files} files are on a disk that is not connected; your projects keep them.`
    : `${files} file nằm trên ổ đĩa chưa kết nối; dự án vẫn giữ chúng.`
}

function sayUnreadable(): void {
  const { language, setStatusToast } = useLumetraStore.getState()
  const message =
    language === 'en'
      ? 'The previous session could not be read. The old file was kept.'
      : 'Không đọc được phiên làm việc trước. File cũ vẫn được giữ lại.'
  setStatusToast({ kind: 'error', message })
}

function restoreSession(loaded: SessionLoadResult | undefined): void {
  const studio = useLumetraStore.getState()
  if (loaded) studio.setRememberWorkspace(true)
  if (!loaded?.session) {
    studio.setWorkspaceHydrated(true)
    if (!loaded || loaded.unreadable) sayUnreadable()
    return
  }
  const { session, missingFilesCount, disconnectedFilesCount = 0 } = loaded
  studio.hydrateWorkspaceSession(session)
  const { language } = useLumetraStore.getState()
  const sentences = [
    describeRestoredSession(session, missingFilesCount, language),
    disconnectedFilesCount > 0 && describeDisconnected(disconnectedFilesCount, language),
  ]
  const message = sentences.filter(Boolean).join(' ')
  if (message) studio.setStatusToast({ kind: 'info', message })
}

/**
 * Fills the studio when the page opens. Every request stands on its own: one that fails, or whose answer can't be
 * used, leaves its field as it is. Only what the restored session is checked against is waited for; the rest comes
 * when it comes.
 */
export async function bootStudio(api: LumetraApi, isRunning: () => boolean): Promise<void> {
  const studio = useLumetraStore.getState()
  const take = async <Answer>(
    name: string,
    request: () => Promise<Answer>,
    apply: (answer: Answer) => unknown,
  ) => {
    try {
      const answer = await request()
      if (answer && isRunning()) await apply(answer)
    } catch (error) {
      console.warn(`Lumetra starts without ${name}:`, error)
    }
  }
  let session: SessionLoadResult | undefined
  // The page can't be used before her work is there, so it is asked for first.
  const opening = Promise.all([
    take(
      'the saved session',
      () => api.loadWorkspaceSession().catch(() => api.loadWorkspaceSession()),
      (loaded) => {
        session = loaded
      },
    ),
    // The restored session's music and brand kit are checked against these two.
    take('music', () => api.listBundledBgms(), studio.setBgms),
    take('the brand kits', () => api.listBrandKits(), studio.setBrandKits),
  ])
  void take('the hardware test', () => api.detectHardware(), studio.setHardware)
  void take('its sound effects', () => api.getSoundEffectPaths(), studio.setSoundEffectPaths)
  void take('the check of its resources', () => api.getResourceHealth(), studio.setResourceHealth)
  void take('the state of its keys', () => api.getCredentialStatus(), studio.setCredentialStatus)
  void take('the voices of this machine', () => api.listLocalVieNeuVoices(), studio.setVoices)
  void take('its output folder', () => api.getDefaultOutputDir(), studio.setOutputDir)
  void take('the presets', () => api.listConfigPresets(), studio.setConfigPresets)

  await opening
  if (!isRunning()) return
  try {
    restoreSession(session)
  } catch (error) {
    // Whatever is typed from now on must be saved all the same.
    console.error('Lumetra could not show the saved session:', error)
    studio.setWorkspaceHydrated(true)
    sayUnreadable()
  }

  void take('the demo videos', () => api.getDemoVideoPaths(), studio.setDemoVideoPaths)
  void take('the voice catalogue', () => api.getVoiceCatalogBundle(), studio.setVoiceCatalogBundle)
  void take(
    'the list of online voices',
    () => api.listLiveEdgeVoices(),
    (found) => found.length && studio.setLiveEdgeVoices(found),
  )
  await take('its video fonts', () => api.getBundledFontPaths(), registerVideoFonts)
}
