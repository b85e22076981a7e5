/*
 * Sets the writing style of the next script and, for a video source, its way of narrating and its
 * length. StyleSection decides what is shown: the stored narration mode leads either to a note
 * that the original plays in full or to the controls for a length. The controls share the store,
 * so a change in one shows in the others.
 */
import { WandSparkles } from 'lucide-react'
import { getLanguageSpec, type VideoNarrationMode } from '../../../shared/index.ts'
import { StyleChoice } from '../../script/index.ts'
import { AutoLength, chooseOutputLength, OutputLength } from '../../sources/index.ts'
import { lengthOfNextScript, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Icon, Note, NumberField, Section, Segments, Slider } from '../../ui/index.ts'
import {
  effectiveTargetSec,
  LONGEST_SEC,
  OFFERED_SECONDS,
  readUnusualLength,
  SHORTEST_SEC,
} from './target-length.ts'

/**
 * The two values decide more than the script: 'hook_then_original' also replaces the length
 * controls with OriginalNote and brings up the music hint in ScriptVoiceTab.
 */
function NarrationMode() {
  const { t } = useUiLang()
  const mode = useLumetraStore((studio) => studio.videoNarrationMode)
  const { setVideoNarrationMode } = useLumetraStore.getState()
  return (
    <Segments<VideoNarrationMode>
      label={t('Cách dẫn chuyện', 'Narration')}
      value={mode}
      choices={[
        {
          value: 'full_commentary',
          label: t('1. Bình luận xuyên suốt', '1. Full Commentary'),
          title: t(
            'AI đọc lời bình xuyên suốt theo thời lượng đã chọn',
            'AI narrates continuously across the target duration',
          ),
        },
        {
          value: 'hook_then_original',
          label: t('2. Dẫn 1 câu + Phát gốc', '2. 1-Line Hook + Orig'),
          title: t(
            'Đọc 1 câu mở đầu thu hút rồi phát trọn vẹn âm thanh & video gốc',
            'Speak a short AI hook then play full original video & audio',
          ),
        },
      ]}
      onChange={setVideoNarrationMode}
    />
  )
}

/**
 * Takes the place of the length controls, since the length then follows the original video and
 * there is no number to choose.
 */
function OriginalNote() {
  const { t } = useUiLang()
  // The note names the language of the narration, which is set apart from the language of the
  // interface; t then picks the name that suits the reader.
  const { nameVi, englishName } = getLanguageSpec(useLumetraStore((studio) => studio.targetLanguage))
  return (
    <Note tone="ok">
      <span>
        {t(
          `Mở đầu 1 câu dẫn AI (${nameVi}) + phát trọn vẹn 100% âm thanh & thời lượng video gốc.`,
          `Opens with a 1-line AI hook (${englishName}) + plays 100% original video & audio.`,
        )}
      </span>
      <AutoLength />
    </Note>
  )
}

function CommentaryLength() {
  const { t } = useUiLang()
  // One number feeds the offered lengths, the slider and the field, so they cannot show different
  // lengths. It is worked out from the store and not kept here.
  const seconds = useLumetraStore((studio) => effectiveTargetSec(lengthOfNextScript(studio)))
  // The number field stores its value as 'custom' together with the seconds, while the slider goes
  // through chooseOutputLength. Text that is not a plain number is left to readUnusualLength.
  const { setTargetDurationPreset } = useLumetraStore.getState()
  const label = t('Thời lượng', 'Duration')
  return (
    <>
      <div className="line">
        <OutputLength label={label} fullLabel="Full" offered={OFFERED_SECONDS} seconds={seconds} />
        <AutoLength />
      </div>
      <div className="line">
        <span className="field-label">{label}:</span>
        <Slider
          label={label}
          min={SHORTEST_SEC}
          max={LONGEST_SEC}
          step={5}
          value={seconds}
          onChange={chooseOutputLength}
        />
        <NumberField
          label={t('Số giây', 'Seconds')}
          live
          value={seconds}
          min={SHORTEST_SEC}
          max={LONGEST_SEC}
          step={5}
          unit="s"
          readOther={readUnusualLength}
          onCommit={(typed) => setTargetDurationPreset('custom', typed)}
        />
      </div>
    </>
  )
}

/** In which tone the script speaks, and for a video also how much and how long. */
export function StyleSection() {
  const { t } = useUiLang()
  const isVideo = useLumetraStore((studio) => studio.inputSourceMode === 'video')
  // The mode stays in the store when the source is no video, so it is looked at below only
  // together with isVideo.
  const playsOriginal = useLumetraStore((studio) => studio.videoNarrationMode === 'hook_then_original')
  // Serves as the heading and also as the accessible name of the style choice, which has no
  // visible label of its own.
  const title = isVideo ? t('Văn Phong & Dựng', 'Style & Format') : t('Văn Phong', 'Editorial Style')
  return (
    <Section className="stack">
      <div className="line">
        <h3 className="card-title">
          <Icon icon={WandSparkles} /> {title}
        </h3>
        <StyleChoice className="push style-choice" aria-label={title} />
      </div>
      {isVideo && <NarrationMode />}
      {isVideo && (playsOriginal ? <OriginalNote /> : <CommentaryLength />)}
    </Section>
  )
}
