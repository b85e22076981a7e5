import type { LumetraApi, SessionLoadResult, UiLanguage, WorkspaceSession } from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { registerVideoFonts } from './video-fonts.ts'

/** What one request of the start answered; nothing when it failed or does not exist. */
async function ask<Answer>(name: string, request: () => Promise<Answer>): Promise<Answer | undefined> {
  try {
    return await request()
  } catch (error) {
    console.warn(`Lumetra starts without ${name}:`, error)
    return undefined
  }
}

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

function restoreSession(loaded: SessionLoadResult | undefined): void {
  const studio = useLumetraStore.getState()
  if (!loaded) {
    studio.setWorkspaceHydrated(true)
    const isEnglish = studio.language === 'en'
    studio.setStatusToast({
      kind: 'error',
      message: isEnglish
        ? 'The previous session could not be read. The old file was kept.'
        : 'Không đọc được phiên làm việc trước. File cũ vẫn được giữ lại.',
    })
    return
  }
  studio.setRememberWorkspace(true)
  if (!loaded.session) {
    studio.setWorkspaceHydrated(true)
    return
  }
  studio.hydrateWorkspaceSession(loaded.session)
  const { language } = useLumetraStore.getState()
  const message = describeRestoredSession(loaded.session, loaded.missingFilesCount, language)
  if (message) studio.setStatusToast({ kind: 'info', message })
}

/**
 * Fills the studio when the page opens. Every request stands on its own: one that fails leaves its field as it
 * is. Only what the restored session is checked against is waited for; the rest comes when it comes.
 */
export async function bootStudio(api: LumetraApi, isRunning: () => boolean): Promise<void> {
  const studio = useLumetraStore.getState()
  const later = async <Answer>(
    name: string,
    request: () => Promise<Answer>,
    apply: (answer: Answer) => void,
  ) => {
    const answer = await ask(name, request)
    if (answer && isRunning()) apply(answer)
  }
  void later('the hardware test', () => api.detectHardware(), studio.setHardware)
  void later('the check of its resources', () => api.getResourceHealth(), studio.setResourceHealth)

  const fonts = ask('its video fonts', () => api.getBundledFontPaths())
  const [keys, voices, tracks, outputDir, kits, presets, session] = await Promise.all([
    ask('the state of its keys', () => api.getCredentialStatus()),
    ask('the voices of this machine', () => api.listLocalVieNeuVoices()),
    ask('music', () => api.listBundledBgms()),
    ask('its output folder', () => api.getDefaultOutputDir()),
    ask('the brand kits', () => api.listBrandKits()),
    ask('the presets', () => api.listConfigPresets()),
    ask('the saved session', () => api.loadWorkspaceSession().catch(() => api.loadWorkspaceSession())),
  ])
  if (!isRunning()) return

  if (keys) studio.setCredentialStatus(keys)
  if (voices) studio.setVoices(voices)
  // The restored session's music and brand kit are checked against these two.
  if (tracks) studio.setBgms(tracks)
  if (kits) studio.setBrandKits(kits)
  if (outputDir) studio.setOutputDir(outputDir)
  if (presets) studio.setConfigPresets(presets)
  restoreSession(session)

  void later('the demo videos', () => api.getDemoVideoPaths(), studio.setDemoVideoPaths)
  void later('the voice catalogue', () => api.getVoiceCatalogBundle(), studio.setVoiceCatalogBundle)
  void later(
    'the list of online voices',
    () => api.listLiveEdgeVoices(),
    (found) => found.length && studio.setLiveEdgeVoices(found),
  )
  await registerVideoFonts((await fonts) ?? {})
}
