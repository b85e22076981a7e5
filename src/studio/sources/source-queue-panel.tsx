import { useEffect, useMemo, useState } from 'react'
import { resolveJobWorkspaceMode } from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { Panel, PanelBody } from '../ui/index.ts'
import { ArticleIntake, emptyLinkDraft } from './article/article-intake.tsx'
import { QueueHead } from './queue/queue-head.tsx'
import { QueueList } from './queue/queue-list.tsx'
import { QueueRail } from './queue/queue-rail.tsx'
import { ScannerButton } from './scanner/scanner-doors.tsx'
import { WebNewsScannerModal } from './scanner/web-news-scanner-modal.tsx'
import './sources.css'
import { BulkDrawer, VideoIntake } from './video/video-intake.tsx'

/** The left column: where sources come in, and the queue of the mode on screen. */
export function SourceQueuePanel() {
  const mode = useLumetraStore((studio) => studio.inputSourceMode)
  const queue = useLumetraStore((studio) => studio.queue)
  const isCollapsed = useLumetraStore((studio) => studio.sourcePanelCollapsed)
  const jobs = useMemo(() => queue.filter((job) => resolveJobWorkspaceMode(job) === mode), [queue, mode])
  const [links, setLinks] = useState(emptyLinkDraft)
  const [drawer, setDrawer] = useState({ isOpen: false, text: '' })
  const [isScannerOpen, setScannerOpen] = useState(false)
  const openScanner = () => setScannerOpen(true)

  useEffect(() => {
    const onOpenTab = (event: Event) => {
      if ((event as CustomEvent).detail === 'script') useLumetraStore.getState().setScriptModalOpen(true)
    }
    window.addEventListener('lumetra:open-left-tab', onOpenTab)
    return () => window.removeEventListener('lumetra:open-left-tab', onOpenTab)
  }, [])

  const drawerProps = {
    drawer,
    onDrawer: (change: Partial<typeof drawer>) => setDrawer((now) => ({ ...now, ...change })),
  }
  return (
    <>
      {isCollapsed ? (
        <QueueRail count={jobs.length} mode={mode} onScan={openScanner} />
      ) : (
        <Panel side="left">
          <QueueHead jobs={jobs} mode={mode} />
          {mode === 'video' ? (
            <VideoIntake {...drawerProps} />
          ) : (
            <>
              <ScannerButton onOpen={openScanner} />
              <ArticleIntake
                draft={links}
                onChange={(change) => setLinks((now) => ({ ...now, ...change }))}
              />
            </>
          )}
          <PanelBody>
            {mode === 'video' && drawer.isOpen && <BulkDrawer {...drawerProps} />}
            <QueueList jobs={jobs} mode={mode} onScan={openScanner} />
          </PanelBody>
        </Panel>
      )}
      {/* In both forms of the panel: scans and what they found outlive its folding. */}
      <WebNewsScannerModal isOpen={isScannerOpen} onClose={() => setScannerOpen(false)} />
    </>
  )
}
