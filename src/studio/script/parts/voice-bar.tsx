import { Globe, Square, Volume2 } from 'lucide-react'
import { useEffect, useMemo } from 'react'
import {
  EDGE_LANGUAGES,
  extractCleanVoiceBaseName,
  getEdgeVoicesForLanguage,
  normalizeTtsEngine,
  type TtsEngineId,
} from '../../../shared/index.ts'
import {
  buildVoiceAuditionKey,
  canSpeak,
  isAnyVoiceAuditionPlaying,
  prefetchAuditionVoice,
  prefetchLanguageVoiceBatch,
  setAuditionPlaybackRate,
  TTS_ENGINES,
  toggleAuditionVoice,
  useAuditionPlayerState,
  voicePool,
  whySilent,
} from '../../sound/index.ts'
import { getPublicTtsEngineLabel, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Icon, Picker, Segments, Select, Slider, Spinner } from '../../ui/index.ts'

/** The voice of the project on screen, as samples are asked for. */
function useChosenVoice() {
  const voiceId = useLumetraStore((studio) => studio.voiceId)
  const ttsEngine = useLumetraStore((studio) => studio.ttsEngine)
  const targetLanguage = useLumetraStore((studio) => studio.targetLanguage)
  const recording = useLumetraStore((studio) => studio.customVoiceWavPath)
  return useMemo(() => {
    const customRefWavPath = (ttsEngine === 'vieneu' && recording) || undefined
    return { voiceId, ttsEngine, targetLanguage, ...(customRefWavPath && { customRefWavPath }) }
  }, [voiceId, ttsEngine, targetLanguage, recording])
}

/** The voices that the chosen engine offers for the chosen language. */
function useOfferedVoices() {
  const engine = useLumetraStore((studio) => normalizeTtsEngine(studio.ttsEngine))
  const language = useLumetraStore((studio) => studio.targetLanguage)
  const voiceCatalogBundle = useLumetraStore((studio) => studio.voiceCatalogBundle)
  const voices = useLumetraStore((studio) => studio.voices)
  const liveEdgeVoices = useLumetraStore((studio) => studio.liveEdgeVoices)
  return useMemo(() => {
    const offered = voicePool(engine, language, { voiceCatalogBundle, voices, liveEdgeVoices })
    // Before the catalogue has come, the online voices are those that the studio knows.
    return offered.length || engine !== 'edge' ? offered : getEdgeVoicesForLanguage(language, liveEdgeVoices)
  }, [engine, language, voiceCatalogBundle, voices, liveEdgeVoices])
}

/** Fetches the samples of the chosen voice and of a few others, so that listening starts without a wait. */
export function useVoiceSamplesAhead(): void {
  const voice = useChosenVoice()
  const offered = useOfferedVoices()
  const isReady = useLumetraStore(
    (studio) => studio.ttsEngine !== 'omnivoice' && canSpeak(studio.ttsEngine, studio),
  )
  useEffect(() => {
    if (isReady) void prefetchAuditionVoice(voice)
  }, [isReady, voice])
  const { ttsEngine, targetLanguage } = voice
  useEffect(() => {
    if (!isReady || !offered.length) return
    const { voiceId } = useLumetraStore.getState()
    const voiceIds = [voiceId, ...offered.map(({ id }) => id)]
    prefetchLanguageVoiceBatch({ voiceIds, ttsEngine, targetLanguage, limit: 8 })
  }, [isReady, offered, ttsEngine, targetLanguage])
}

function LanguageChoice({ withCounts }: { withCounts?: boolean }) {
  const { t } = useUiLang()
  const language = useLumetraStore((studio) => studio.targetLanguage)
  const live = useLumetraStore((studio) => studio.liveEdgeVoices)
  const { setTargetLanguage } = useLumetraStore.getState()
  const label = t('Ngôn ngữ giọng đọc', 'Voice language')
  const isListed = EDGE_LANGUAGES.some(({ code }) => code === language)
  return (
    <Select
      size="sm"
      className="voice-language"
      aria-label={label}
      title={label}
      value={isListed ? language : ''}
      onChange={(event) => setTargetLanguage(event.target.value)}
    >
      {!isListed && <option value="" hidden />}
      {EDGE_LANGUAGES.map(({ code, flagCode, nameVi, englishName }, index) => (
        <option key={code} value={code}>
          {index + 1}. {flagCode} · {t(nameVi, englishName)}
          {withCounts && ` (${getEdgeVoicesForLanguage(code, live).length})`}
        </option>
      ))}
    </Select>
  )
}

function EngineChoice() {
  const { t } = useUiLang()
  const engine = useLumetraStore((studio) => normalizeTtsEngine(studio.ttsEngine))
  const language = useLumetraStore((studio) => studio.targetLanguage)
  const voiceCatalogBundle = useLumetraStore((studio) => studio.voiceCatalogBundle)
  const { setTtsEngine } = useLumetraStore.getState()
  const choices = TTS_ENGINES.map((value) => {
    const isForeign = value === 'vieneu' && language !== 'vi-VN' && canSpeak('edge', { voiceCatalogBundle })
    const isSilent = !canSpeak(value, { voiceCatalogBundle })
    return {
      value,
      label: getPublicTtsEngineLabel(value, undefined, 'short'),
      disabled: isForeign || isSilent,
      title: isForeign
        ? t('Chỉ đọc tiếng Việt', 'Speaks Vietnamese only')
        : isSilent
          ? whySilent(value, t)
          : undefined,
    }
  })
  return (
    <Segments<TtsEngineId>
      label={t('Bộ đọc', 'Voice engine')}
      value={engine}
      choices={choices}
      onChange={setTtsEngine}
    />
  )
}

function VoiceChoice() {
  const { t } = useUiLang()
  const voice = useChosenVoice()
  const offered = useOfferedVoices()
  const choose = (voiceId: string) => {
    const { setVoiceId, voiceSpeed } = useLumetraStore.getState()
    setVoiceId(voiceId, normalizeTtsEngine(voice.ttsEngine))
    const chosen = { ...voice, voiceId }
    if (isAnyVoiceAuditionPlaying()) {
      void toggleAuditionVoice({ ...chosen, speed: voiceSpeed, forcePlay: true })
    } else void prefetchAuditionVoice(chosen)
  }
  const label = t('Chọn giọng đọc', 'Select voice')
  const isListed = offered.some(({ id }) => id === voice.voiceId)
  return (
    <Picker
      className="voice-choice"
      label={label}
      title={label}
      value={voice.voiceId}
      options={offered.map(({ id, name }) => ({ value: id, text: name }))}
      search={
        offered.length > 8
          ? [t('Tìm giọng...', 'Search voices...'), t('Xóa tìm kiếm', 'Clear search')]
          : undefined
      }
      nothing={t('Không tìm thấy giọng khớp bộ lọc', 'No voices match this filter')}
      onChange={choose}
    >
      {isListed ? undefined : <span className="cut">{extractCleanVoiceBaseName(null, voice.voiceId)}</span>}
    </Picker>
  )
}

function SpeedChoice() {
  const { t } = useUiLang()
  const speed = useLumetraStore((studio) => studio.voiceSpeed)
  const label = t('Tốc độ', 'Speed')
  const change = (next: number) => {
    useLumetraStore.getState().setVoiceSpeed(next)
    setAuditionPlaybackRate(next)
  }
  return (
    <span className="line voice-speed">
      <span className="hint">{label}</span>
      <Slider label={label} min={0.75} max={1.5} step={0.05} value={speed} onChange={change} />
      <span className="hint num">{speed.toFixed(2)}x</span>
    </span>
  )
}

function SampleButton() {
  const { t } = useUiLang()
  const voice = useChosenVoice()
  const { activeKey, loadingKey } = useAuditionPlayerState()
  const isReady = useLumetraStore((studio) => canSpeak(studio.ttsEngine, studio))
  const key = buildVoiceAuditionKey(voice)
  const isPlaying = activeKey === key
  const toggle = () => {
    void toggleAuditionVoice({ ...voice, speed: useLumetraStore.getState().voiceSpeed })
  }
  return (
    <Button size="sm" kind={isPlaying ? 'danger' : undefined} disabled={!isReady} onClick={toggle}>
      {loadingKey === key ? <Spinner /> : <Icon icon={isPlaying ? Square : Volume2} />}
      {isPlaying ? t('Dừng', 'Stop') : t('Nghe thử', 'Preview')}
    </Button>
  )
}

/** Who reads the script: language, engine, voice and speed on one line. */
export function VoiceBar({ withCounts }: { withCounts?: boolean }) {
  return (
    <div className="line voice-bar">
      <Icon icon={Globe} />
      <LanguageChoice withCounts={withCounts} />
      <EngineChoice />
      <VoiceChoice />
      <SpeedChoice />
      <SampleButton />
    </div>
  )
}
