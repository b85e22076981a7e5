import { useLayoutEffect } from 'react'
import { openProjectId, useLumetraStore } from '../store/index.ts'
import { ArticleScriptWindow } from './article/article-window.tsx'
import { useFirstFetches } from './first-fetches.ts'
import { VideoScriptWindow } from './video/video-window.tsx'

/** Shows the script window of the mode on screen. */
export function ScriptEditorModal() {
  const isOpen = useLumetraStore((studio) => studio.isScriptModalOpen)
  const isVideo = useLumetraStore((studio) => studio.inputSourceMode === 'video')
  const project = useLumetraStore(openProjectId)
  useFirstFetches()
  useLayoutEffect(() => {
    // A project that is no item yet needs a name of its own, by which its late results find it again.
    if (isOpen && !project) useLumetraStore.getState().holdProject()
  }, [isOpen, project])

  if (!isOpen || !project) return null
  return isVideo ? <VideoScriptWindow project={project} /> : <ArticleScriptWindow project={project} />
}
