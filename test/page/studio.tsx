// The whole studio on a prepared back end. Tests and the console steer it through `fakeBridge` and `studio`;
// `?theme=light&language=en&mode=video` choose how it opens. Its user isn't new: the terms are accepted and the demo is
// closed, unless the address says `?new`.

import './settled.ts'
import { StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import type { InputSourceMode, ThemeMode, UiLanguage, WorkspaceSession } from '../../src/shared/index.ts'
import { StudioRoot } from '../../src/studio/frame/index.ts'
import { useLumetraStore } from '../../src/studio/store/index.ts'
import { drawProjectOverlays } from '../../src/studio/workflows/index.ts'
import { FakeBridge } from './fake-bridge.ts'
import { preparedAnswers } from './prepared-answers.ts'

const fakeBridge = new FakeBridge(preparedAnswers())
Object.assign(window, {
  fakeBridge,
  studio: useLumetraStore,
  lumetraApi: fakeBridge.api,
  drawProjectOverlays,
})
// A session that whoever opens the page has laid down before, or will bring later.
const { savedSession } = window as { savedSession?: WorkspaceSession | Promise<WorkspaceSession> }
if (savedSession) {
  fakeBridge.answer('loadWorkspaceSession', async () => ({
    ok: true,
    enabled: true,
    session: await savedSession,
    missingFilesCount: 0,
  }))
}

if (!new URLSearchParams(location.search).has('new')) {
  const { article, video } = useLumetraStore.getState().modeWorkspaces
  useLumetraStore.setState({
    demoVideoOpen: false,
    modeWorkspaces: {
      article: { ...article, demoVideoOpen: false },
      video: { ...video, demoVideoOpen: false },
    },
  })
}

const wishes = new URLSearchParams(location.search)
const { setTheme, setLanguage, setInputSourceMode } = useLumetraStore.getState()
if (wishes.has('theme')) setTheme(wishes.get('theme') as ThemeMode)
if (wishes.has('language')) setLanguage(wishes.get('language') as UiLanguage)
if (wishes.has('mode')) setInputSourceMode?.(wishes.get('mode') as InputSourceMode)

createRoot(document.getElementById('root')!).render(
  <StrictMode>
    <StudioRoot />
  </StrictMode>,
)
