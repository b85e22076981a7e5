import { useEffect, useRef } from 'react'
import { findOpenJob, useLumetraStore } from '../store/index.ts'
import { executeHarvestOnlyPreview, isWriting } from '../workflows/index.ts'
import { hasArticleScript, isUnread } from './article/article-script.ts'

/**
 * Reads an article that waits as a mere link as soon as its script is looked at, one after the other. One that
 * can't be read is tried again at the next opening of the window.
 */
export function useFirstFetches(): void {
  const isOpen = useLumetraStore((studio) => studio.isScriptModalOpen)
  const isArticle = useLumetraStore((studio) => studio.inputSourceMode === 'article')
  const isBusy = useLumetraStore(isWriting)
  const jobId = useLumetraStore((studio) => studio.activeQueueJobId)
  const seen = useRef(new Set<string>())
  const waiting = useRef(new Set<string>())
  useEffect(() => {
    const studio = useLumetraStore.getState()
    if (!isOpen) seen.current.clear()
    else if (isArticle && jobId && !seen.current.has(jobId)) {
      seen.current.add(jobId)
      if (isUnread(findOpenJob(studio)) && !hasArticleScript(studio)) waiting.current.add(jobId)
    }
    if (isBusy || !isArticle) return
    for (const id of waiting.current) {
      waiting.current.delete(id)
      const job = studio.queue.find((one) => one.id === id)
      // She may have typed the text herself meanwhile.
      if (!isUnread(job)) continue
      void executeHarvestOnlyPreview({ targetJobId: id, urlOverride: job.sourceInput })
      return
    }
  }, [isOpen, isArticle, isBusy, jobId])
}
