import { useLayoutEffect, useState } from 'react'
import { openProjectId, useLumetraStore } from '../store/index.ts'
import { ArticleScriptWindow } from './article/article-window.tsx'
import { useFirstFetches } from './first-fetches.ts'
import { VideoScriptWindow } from './video/video-window.tsx'

/**
 * Shows the script window of the mode on screen. What was typed there and not used yet outlives the window, item by
 * item.
 */
export function ScriptEditorModal() {
  const isOpen = useLumetraStore((studio) => studio.isScriptModalOpen)
  const isVideo = useLumetraStore((studio) => studio.inputSourceMode === 'video')
  const project = useLumetraStore(openProjectId)
  const [drafts, setDrafts] = useState<Readonly<Record<string, string | undefined>>>({})
  useFirstFetches()
  useLayoutEffect(() => {
    // A project that is no item yet needs a name of its own, by which its draft is found again.
    if (isOpen && !project) useLumetraStore.getState().holdProject()
  }, [isOpen, project])

  if (!isOpen || !project) return null
  if (!isVideo) return <ArticleScriptWindow project={project} />
  return (
    <VideoScriptWindow
      project={project}
      draft={drafts[project]}
      onDraft={(text) => setDrafts((now) => ({ ...now, [project]: text }))}
    />
  )
}
