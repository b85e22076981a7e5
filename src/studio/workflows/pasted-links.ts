import { useLumetraStore } from '../store/index.ts'

/** Carried by the event; the source panel answers by fetching the links in its box. */
export interface SourceWanted {
  /** Whether the links became articles. */
  fetching?: Promise<boolean>
}

export const SOURCE_WANTED = 'lumetra:source-wanted'

/**
 * A link that was pasted but not added yet is fetched first when nothing else is there to make a video from.
 * Answers false when that failed, which the panel has then told.
 */
export async function fetchPastedLinks(): Promise<boolean> {
  const studio = useLumetraStore.getState()
  const { inputSourceMode, sourceUrl, topicPrompt, assets, activeQueueJobId, videoLinkDraft } = studio
  if (sourceUrl.trim() || topicPrompt.trim() || assets.length) return true
  if (inputSourceMode !== 'article') {
    if (activeQueueJobId === null && videoLinkDraft.trim()) {
      studio.setSourceUrl(videoLinkDraft.trim())
      studio.setVideoLinkDraft('')
    }
    return true
  }
  const wanted: SourceWanted = {}
  window.dispatchEvent(new CustomEvent(SOURCE_WANTED, { detail: wanted }))
  return (await wanted.fetching) ?? true
}
