import { useEffect, useMemo, useRef, useState } from 'react'
import { resolveJobWorkspaceMode } from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { Panel, PanelBody } from '../ui/index.ts'
import { ArticleIntake, emptyLinkDraft } from './article/article-intake.tsx'
import { QueueHead } from './queue/queue-head.tsx'
import { QueueList } from './queue/queue-list.tsx'
import { QueueRail } from './queue/queue-rail.tsx'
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
  const linkBox = useRef<HTMLTextAreaElement>(null)

  useEffect(() => {
    const onOpenTab = (event: Event) => {
      if ((event as CustomEvent).detail === 'script') useLumetraStore.getState().setScriptModalOpen(true)
    }
    window.addEventListener('lumetra:open-left-tab', onOpenTab)
    return () => window.removeEventListener('lumetra:open-left-tab', onOpenTab)
  }, [])

  if (isCollapsed) return <QueueRail count={jobs.length} mode={mode} />
  const drawerProps = {
    drawer,
    onDrawer: (change: Partial<typeof drawer>) => setDrawer((now) => ({ ...now, ...change })),
  }
  return (
    <Panel side="left">
      <QueueHead jobs={jobs} mode={mode} />
      {mode === 'video' ? (
        <VideoIntake {...drawerProps} />
      ) : (
        <ArticleIntake
          draft={links}
          onChange={(change) => setLinks((now) => ({ ...now, ...change }))}
          box={linkBox}
        />
      )}
      <PanelBody>
        {mode === 'video' && drawer.isOpen && <BulkDrawer {...drawerProps} />}
        <QueueList jobs={jobs} mode={mode} onPasteLinks={() => linkBox.current?.focus()} />
      </PanelBody>
    </Panel>
  )
}
