import { useEffect, useState } from 'react'
import { isFolded, useLumetraStore } from '../store/index.ts'
import { Panel, PanelBody } from '../ui/index.ts'
import { ArticleChoices, LinkCard } from './article/article-intake.tsx'
import { QueueHead } from './queue/queue-head.tsx'
import { QueueList } from './queue/queue-list.tsx'
import { QueueRail } from './queue/queue-rail.tsx'
import { ScannerButton } from './scanner/scanner-doors.tsx'
import { WebNewsScannerModal } from './scanner/web-news-scanner-modal.tsx'
import './sources.css'
import { BulkDrawer, VideoIntake } from './video/video-intake.tsx'

/** The left column: where sources come in, always in reach above the queue of the mode on screen. */
export function SourceQueuePanel() {
  const mode = useLumetraStore((studio) => studio.inputSourceMode)
  const isCollapsed = useLumetraStore((studio) => isFolded(studio, 'sources'))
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
        <QueueRail mode={mode} onScan={openScanner} />
      ) : (
        <Panel side="left">
          <QueueHead mode={mode} />
          {mode === 'video' ? (
            <>
              <VideoIntake {...drawerProps} />
              {drawer.isOpen && <BulkDrawer {...drawerProps} />}
            </>
          ) : (
            <>
              <ScannerButton onOpen={openScanner} />
              <LinkCard />
            </>
          )}
          <PanelBody>
            {mode === 'article' && <ArticleChoices />}
            <QueueList mode={mode} onScan={openScanner} />
          </PanelBody>
        </Panel>
      )}
      {/* In both forms of the panel: scans and what they found outlive its folding. */}
      <WebNewsScannerModal isOpen={isScannerOpen} onClose={() => setScannerOpen(false)} />
    </>
  )
}
