import { openProjectId, useLumetraStore } from '../store/index.ts'

/** Carried by the event; the source panel answers by fetching the links in its box. */
export interface SourceWanted {
  /** Whether the links became articles. */
  fetching?: Promise<boolean>
}

export const SOURCE_WANTED = 'lumetra:source-wanted'

/**
 * The project for which the user asks now. A link that was pasted but not added yet is fetched first when nothing
 * else is there to make a video from, and its article is meant, also when she has gone to the videos by then.
 * Answers null when the fetching failed, which the panel has then told.
 */
export async function findWantedProject(): Promise<string | null> {
  const studio = useLumetraStore.getState()
  const { inputSourceMode, sourceUrl, topicPrompt, assets, activeQueueJobId, videoLinkDraft } = studio
  if (sourceUrl.trim() || topicPrompt.trim() || assets.length) return studio.holdProject()
  if (inputSourceMode !== 'article') {
    if (activeQueueJobId === null && videoLinkDraft.trim()) {
      studio.setSourceUrl(videoLinkDraft.trim())
      studio.setVideoLinkDraft('')
    }
    return studio.holdProject()
  }
  const wanted: SourceWanted = {}
  window.dispatchEvent(new CustomEvent(SOURCE_WANTED, { detail: wanted }))
  if ((await wanted.fetching) === false) return null
  const now = useLumetraStore.getState()
  const waiting = now.inputSourceMode === 'article' ? '' : openProjectId(now.modeWorkspaces.article)
  return waiting || now.holdProject()
}
