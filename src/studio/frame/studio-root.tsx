import { type DragEvent, useEffect } from 'react'
import {
  ApiKeyModal,
  EcosystemStoreModal,
  HelpGuideModal,
  LegalTermsModal,
  PronunciationDictModal,
  SystemUpdateModal,
} from '../dialogs/index.ts'
import { TemplateInspectorPanel } from '../inspector/index.ts'
import { settleVideoFonts } from '../overlay/index.ts'
import { ScriptEditorModal } from '../script/index.ts'
import { SourceQueuePanel } from '../sources/index.ts'
import { StageViewport } from '../stage/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { NleTimelineDock } from '../timeline/index.ts'
import { startFirstClickRule } from '../ui/index.ts'
import { startWatchForCorrections } from '../workflows/index.ts'
import { bootStudio } from './boot.ts'
import { useBrandPictures } from './brand-pictures.ts'
import { takeDroppedFiles } from './dropped-files.ts'
import './frame.css'
import { startBackEndEvents } from './back-end-events.ts'
import { startHistoryKeys } from './history-keys.ts'
import { OpeningWork } from './opening-work.tsx'
import { RegionBoundary } from './region-boundary.tsx'
import { startSessionKeeping } from './session-keeping.ts'
import { StatusToast } from './status-toast.tsx'
import { TopBar } from './top-bar/top-bar.tsx'
import { startWindowFit } from './window-fit.ts'

/** Each is always there and shows itself when it is wanted. */
const DIALOGS = [
  ApiKeyModal,
  ScriptEditorModal,
  EcosystemStoreModal,
  HelpGuideModal,
  LegalTermsModal,
  PronunciationDictModal,
  SystemUpdateModal,
]

/** Everything that runs as long as the page lives; gives its end. */
function startStudio(): () => void {
  const api = window.lumetraApi
  const { setUpdateInfo } = useLumetraStore.getState()
  let isRunning = true
  const ends = [
    startSessionKeeping(),
    startWindowFit(),
    startHistoryKeys(),
    startFirstClickRule(),
    startBackEndEvents(api),
    startWatchForCorrections(),
    api.onUpdaterAvailable(setUpdateInfo),
    () => {
      isRunning = false
    },
  ]
  // Development mode starts everything twice, and the first start ends before it has any fonts.
  void bootStudio(api, () => isRunning).finally(() => isRunning && settleVideoFonts())
  return () => {
    for (const end of ends) end()
  }
}

/**
 * The frame takes files, unless a dialog stands before it. Text may go into a field; whatever else is dropped would
 * open in place of the studio.
 */
function takeDrag(event: DragEvent): boolean {
  const isFile = event.dataTransfer.types.includes('Files')
  if (!isFile && event.target instanceof Element && event.target.closest('input, textarea')) return false
  event.preventDefault()
  const { workspaceHydrated } = useLumetraStore.getState()
  const isTaken = isFile && workspaceHydrated && !document.querySelector('[aria-modal="true"]')
  if (!isTaken) event.dataTransfer.dropEffect = 'none'
  return isTaken
}

/**
 * Asks for the running version. The back end then also tells of an update that failed, which the dialogs must be
 * there to hear. Without an answer the bar shows no version.
 */
function askForVersion(): void {
  const { setAppVersion } = useLumetraStore.getState()
  void window.lumetraApi.getAppVersion().then(
    (version) => version && setAppVersion(version),
    () => {},
  )
}

/** The regions, the dialogs and the messages. */
function Studio() {
  useEffect(askForVersion, [])
  return (
    <>
      <TopBar />
      <div className="workspace">
        <RegionBoundary>
          <SourceQueuePanel />
        </RegionBoundary>
        <main className="center">
          <RegionBoundary>
            <StageViewport />
          </RegionBoundary>
          <div className="stage-messages" data-message-place />
          <RegionBoundary>
            <NleTimelineDock />
          </RegionBoundary>
        </main>
        <RegionBoundary>
          <TemplateInspectorPanel />
        </RegionBoundary>
      </div>
      {DIALOGS.map((Modal) => (
        <RegionBoundary key={Modal.name}>
          <Modal />
        </RegionBoundary>
      ))}
      <StatusToast />
    </>
  )
}

/** The whole window. */
export function StudioRoot() {
  const language = useLumetraStore((studio) => studio.language)
  const isOpen = useLumetraStore((studio) => studio.workspaceHydrated)
  useEffect(startStudio, [])
  useBrandPictures()
  useEffect(() => {
    document.documentElement.lang = language
  }, [language])

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: files may be dropped anywhere
    <div
      className="frame"
      onDragOver={takeDrag}
      onDrop={(event) => {
        if (takeDrag(event)) void takeDroppedFiles([...event.dataTransfer.files])
      }}
    >
      {isOpen ? <Studio /> : <OpeningWork />}
    </div>
  )
}
