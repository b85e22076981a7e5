import { BookA } from 'lucide-react'
import { useEffect, useMemo, useState } from 'react'
import { ALL_VOICE_LANGUAGES, toShortLangCode } from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Badge, Button, Icon, Section, SliderRow } from '../../ui/index.ts'
import '../sound.css'
import { setAuditionPlaybackRate, stopAuditionPlayback, stopVoiceSample } from '../playing/voice-audition.ts'
import { CloneBuilder } from './clone/clone-builder.tsx'
import { EngineCards } from './engine-cards.tsx'
import { LanguageFlagSelect } from './flags/language-flag-select.tsx'
import { useProjectVoice } from './use-project-voice.ts'
import { VoiceChoice, type VoiceGender } from './voice-choice.tsx'
import { countByLanguage, type ListedVoice, voicesOfGender } from './voice-lists.ts'

/** How many voices speak each language: without the online ones, the CPU voices read them all. */
function useVoiceCounts(isCpu: boolean, voices: ListedVoice[]): Record<string, number> {
  const bundle = useLumetraStore((studio) => studio.voiceCatalogBundle)
  return useMemo(() => {
    if (!isCpu) return countByLanguage(voices)
    const others = bundle?.status.edgeReady
      ? bundle.edgeVoices
      : ALL_VOICE_LANGUAGES.flatMap(readByAll(voices))
    return { ...countByLanguage(others), vi: voices.length }
  }, [isCpu, voices, bundle])
}

const readByAll =
  (voices: ListedVoice[]) =>
  ({ code }: { code: string }) =>
    voices.map((voice) => ({ ...voice, language: toShortLangCode(code) }))

function NarrationLanguage({ isCpu, voices }: { isCpu: boolean; voices: ListedVoice[] }) {
  const { t } = useUiLang()
  const language = useLumetraStore((studio) => studio.targetLanguage)
  const { setTargetLanguage } = useLumetraStore.getState()
  const counts = useVoiceCounts(isCpu, voices)
  const label = <span className="field-label">{t('Ngôn ngữ thuyết minh', 'Narration language')}</span>
  return (
    <div className="field">
      {label}
      <LanguageFlagSelect
        value={language}
        countsByShortLang={counts}
        onChange={(code) => {
          stopAuditionPlayback()
          setTargetLanguage(code)
        }}
      />
    </div>
  )
}

function ReadingSpeed() {
  const { t } = useUiLang()
  const speed = useLumetraStore((studio) => studio.voiceSpeed)
  const choose = (value: number) => {
    useLumetraStore.getState().setVoiceSpeed(value)
    setAuditionPlaybackRate(value)
  }
  return (
    <SliderRow
      label={t('Tốc độ đọc:', 'Speed:')}
      min={0.75}
      max={1.5}
      step={0.05}
      value={speed}
      onChange={choose}
      shown={
        <Button
          kind="ghost"
          size="sm"
          className="num"
          title={t('Bấm để đặt về mặc định 1.00x', 'Click to reset to 1.00x')}
          onClick={() => choose(1)}
        >
          {speed.toFixed(2)}x
        </Button>
      }
    />
  )
}

/** Who reads the narration, in which language, and how fast. */
export function VoiceStudioCard() {
  const { t } = useUiLang()
  const voice = useProjectVoice()
  const { engine, pool, everybody } = voice
  const [gender, setGender] = useState<VoiceGender>('all')
  const offered = useMemo(() => voicesOfGender(pool, gender), [pool, gender])
  const { setPronunciationDictOpen } = useLumetraStore.getState()
  useEffect(() => stopVoiceSample, [])
  return (
    <Section className="stack">
      <div className="line">
        <h3 className="card-title">{t('Ngôn Ngữ & Giọng Đọc Studio', 'Language & Voice Studio')}</h3>
        <Button
          kind="ghost"
          size="sm"
          className="push"
          title={t(
            'Từ điển phát âm & Đọc chuẩn Tiếng Việt (Áp dụng cả 3 chế độ giọng Edge · CPU · GPU)',
            'Pronunciation Dictionary & Smart VN Reading (Edge · CPU · GPU)',
          )}
          onClick={() => setPronunciationDictOpen(true)}
        >
          <Icon icon={BookA} /> {t('Từ điển', 'Dict')}
        </Button>
        <Badge>{t(`${offered.length} giọng`, `${offered.length} voices`)}</Badge>
      </div>
      <EngineCards engine={engine} />
      <NarrationLanguage isCpu={engine === 'vieneu'} voices={everybody} />
      <VoiceChoice {...voice} {...{ offered, gender }} onGender={setGender} />
      <ReadingSpeed />
      {engine !== 'edge' && <CloneBuilder engine={engine} />}
    </Section>
  )
}
