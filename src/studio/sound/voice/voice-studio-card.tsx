import { useEffect, useMemo } from 'react'
import {
  extractCleanVoiceBaseName,
  isEdgeVoiceId,
  normalizeTtsEngine,
  type TtsEngineId,
} from '../../../shared/index.ts'
import { getPublicTtsEngineLabel, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Badge, Button, Card, Note, Picker, Section, Slider } from '../../ui/index.ts'
import '../sound.css'
import {
  canSpeak,
  describeVoice,
  TTS_ENGINES,
  voicesForLanguage,
  voicesOfEngine,
  whySilent,
} from './voice-lists.ts'

function chooseEngine(engine: TtsEngineId): void {
  const { targetLanguage, setTargetLanguage, setTtsEngine } = useLumetraStore.getState()
  // The CPU engine speaks Vietnamese only and would be refused for any other language.
  if (engine === 'vieneu' && targetLanguage !== 'vi-VN') setTargetLanguage('vi-VN')
  setTtsEngine(engine)
}

function EngineCard({ engine }: { engine: TtsEngineId }) {
  const { t, language } = useUiLang()
  const isChosen = useLumetraStore((studio) => normalizeTtsEngine(studio.ttsEngine) === engine)
  const isReady = useLumetraStore((studio) => canSpeak(engine, studio))
  const count = useLumetraStore((studio) => voicesOfEngine(engine, studio).length)
  const facts = {
    edge: t('20 ngôn ngữ · Nhanh', '20 langs · Fast'),
    vieneu: t(`Việt Offline · ${count} giọng`, `Offline VN · ${count}`),
    omnivoice: t(`20 ngôn ngữ · ${count} giọng`, `20 langs · ${count}`),
  }
  return (
    <Card className="engine" pressed={isChosen} disabled={!isReady} onClick={() => chooseEngine(engine)}>
      <span className="line">
        <b>{getPublicTtsEngineLabel(engine, language)}</b>
        {isReady && <span className="hint push num">{count}</span>}
      </span>
      <span className="hint">{isReady ? facts[engine] : whySilent(engine, t)}</span>
    </Card>
  )
}

/** A project from elsewhere may ask for an engine that cannot speak here. */
function SilentEngineNote({ engine }: { engine: TtsEngineId }) {
  const { t, language } = useUiLang()
  return (
    <Note tone="warn">
      <span>
        {getPublicTtsEngineLabel(engine, language)}: {whySilent(engine, t)}
      </span>
      {engine !== 'vieneu' && (
        <Button size="sm" className="push" onClick={() => chooseEngine('vieneu')}>
          {t('Dùng giọng CPU', 'Use CPU Voice')}
        </Button>
      )}
    </Note>
  )
}

function ReadingSpeed() {
  const { t } = useUiLang()
  const speed = useLumetraStore((studio) => studio.voiceSpeed)
  const { setVoiceSpeed } = useLumetraStore.getState()
  const label = t('Tốc độ đọc:', 'Speed:')
  return (
    <div className="line">
      <span className="field-label">{label}</span>
      <Slider label={label} min={0.75} max={1.5} step={0.05} value={speed} onChange={setVoiceSpeed} />
      <Button
        kind="ghost"
        size="sm"
        className="num"
        title={t('Bấm để đặt về mặc định 1.00x', 'Click to reset to 1.00x')}
        onClick={() => setVoiceSpeed(1)}
      >
        {speed.toFixed(2)}x
      </Button>
    </div>
  )
}

/** Who reads the narration, and how fast. */
export function VoiceStudioCard() {
  const { t, language: uiLanguage } = useUiLang()
  const engine = useLumetraStore((studio) => normalizeTtsEngine(studio.ttsEngine))
  const language = useLumetraStore((studio) => studio.targetLanguage)
  const voiceId = useLumetraStore((studio) => studio.voiceId)
  const voiceCatalogBundle = useLumetraStore((studio) => studio.voiceCatalogBundle)
  const voices = useLumetraStore((studio) => studio.voices)
  const liveEdgeVoices = useLumetraStore((studio) => studio.liveEdgeVoices)
  const isReady = canSpeak(engine, { voiceCatalogBundle })
  const { setVoiceId } = useLumetraStore.getState()
  const offered = useMemo(
    () => voicesForLanguage(voicesOfEngine(engine, { voiceCatalogBundle, voices, liveEdgeVoices }), language),
    [engine, language, voiceCatalogBundle, voices, liveEdgeVoices],
  )

  const [first] = offered
  const isListed = offered.some((voice) => voice.id === voiceId)
  // The service may know an online voice before its list has come, or while there is no network.
  const isUnlistedEdgeVoice = !isListed && engine === 'edge' && isEdgeVoiceId(voiceId)
  const isUnknown = first !== undefined && !isListed && !isUnlistedEdgeVoice
  useEffect(() => {
    // A voice that left the catalogue would be read by whichever the engine falls back to.
    if (isUnknown && voiceCatalogBundle && isReady) setVoiceId(first.id, engine)
  }, [isUnknown, voiceCatalogBundle, isReady, first, engine, setVoiceId])

  const options = offered.map((voice) => ({ value: voice.id, text: describeVoice(voice, uiLanguage) }))
  if (isUnlistedEdgeVoice) options.push({ value: voiceId, text: extractCleanVoiceBaseName(null, voiceId) })

  return (
    <Section className="stack">
      <div className="line">
        <h3 className="card-title">{t('Ngôn Ngữ & Giọng Đọc Studio', 'Language & Voice Studio')}</h3>
        <Badge className="push">{t(`${offered.length} giọng`, `${offered.length} voices`)}</Badge>
      </div>
      <div className="thirds">
        {TTS_ENGINES.map((one) => (
          <EngineCard key={one} engine={one} />
        ))}
      </div>
      <Picker
        label={t('Giọng đọc', 'Voice')}
        value={voiceId}
        disabled={!isReady || !offered.length}
        options={options}
        search={t(`Tìm nhanh trong ${offered.length} giọng...`, `Search ${offered.length} voices...`)}
        nothing={t('Không tìm thấy giọng khớp bộ lọc', 'No voices match this filter')}
        onChange={(id) => setVoiceId(id, engine)}
      />
      {!isReady && <SilentEngineNote engine={engine} />}
      <ReadingSpeed />
    </Section>
  )
}
