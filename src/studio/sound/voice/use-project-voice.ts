import { useEffect, useMemo } from 'react'
import { extractCleanVoiceBaseName, isEdgeVoiceId, normalizeTtsEngine } from '../../../shared/index.ts'
import { tell, useLumetraStore } from '../../store/index.ts'
import { canSpeak, findVoice, type ListedVoice, nameOf, voicePool, voicesOfEngine } from './voice-lists.ts'

/** The online service may know a voice before its list has come, or while there is no network. */
function unlistedVoice(voiceId: string): ListedVoice | undefined {
  if (!isEdgeVoiceId(voiceId)) return undefined
  return {
    id: voiceId,
    name: extractCleanVoiceBaseName(null, voiceId),
    region: '',
  }
}

/**
 * Who speaks for the project, and who could. A voice that is gone gives way to the first one that isn't somebody's
 * clone; else the engine would choose for her.
 */
export function useProjectVoice() {
  const engine = useLumetraStore((studio) => normalizeTtsEngine(studio.ttsEngine))
  const language = useLumetraStore((studio) => studio.targetLanguage)
  const voiceId = useLumetraStore((studio) => studio.voiceId)
  const voiceCatalogBundle = useLumetraStore((studio) => studio.voiceCatalogBundle)
  const voices = useLumetraStore((studio) => studio.voices)
  const liveEdgeVoices = useLumetraStore((studio) => studio.liveEdgeVoices)
  const isReady = canSpeak(engine, { voiceCatalogBundle })
  const { setVoiceId, replaceLostVoice } = useLumetraStore.getState()
  const { pool, everybody } = useMemo(() => {
    const facts = { voiceCatalogBundle, voices, liveEdgeVoices }
    return { pool: voicePool(engine, language, facts), everybody: voicesOfEngine(engine, facts) }
  }, [engine, language, voiceCatalogBundle, voices, liveEdgeVoices])

  const selected = findVoice(pool, voiceId) ?? (engine === 'edge' ? unlistedVoice(voiceId) : undefined)
  const isMissing = !selected && voiceCatalogBundle !== null && isReady
  useEffect(() => {
    const next = isMissing ? pool.find(({ scope }) => scope !== 'user') : undefined
    if (!next) return
    // One that speaks another language isn't gone: she has just left that language.
    if (findVoice(everybody, voiceId)) return setVoiceId(next.id, engine)
    replaceLostVoice(voiceId, next.id, engine)
    const name = nameOf(next)
    tell(
      'info',
      `Giọng cũ không còn nên dự án chuyển sang ${name}. Hãy lồng tiếng lại.`,
      `The former voice is gone, so the project now uses ${name}. Voice the scenes again.`,
    )
  }, [isMissing, pool, everybody, voiceId, engine, setVoiceId, replaceLostVoice])

  return { engine, language, pool, everybody, selected, isReady }
}
