import { Trash2 } from 'lucide-react'
import { toShortLangCode } from '../../../shared/index.ts'
import { useIsFileGone, VOICES_COMMAND } from '../../platform/index.ts'
import { fileName, useLumetraStore, useUiLang } from '../../store/index.ts'
import { ArmedButton, Button, Icon, Note, Segments } from '../../ui/index.ts'
import { PlayButton } from '../playing/play-button.tsx'
import { stopAuditionPlayback } from '../playing/voice-audition.ts'
import { deleteClone } from './clone/clone-form.ts'
import { VoicePickerDropdown } from './picker/voice-picker-dropdown.tsx'
import type { useProjectVoice } from './use-project-voice.ts'
import { useVoicePreview } from './use-voice-preview.ts'
import type { ListedVoice } from './voice-lists.ts'

/** A recording that the CPU engine imitates counts more than the chosen voice. */
function ImitatedRecording() {
  const { t } = useUiLang()
  const recording = useLumetraStore((studio) => studio.customVoiceWavPath)
  const isGone = useIsFileGone(recording)
  if (!recording) return null
  const name = fileName(recording)
  return (
    <Note tone="warn">
      <span>
        {isGone
          ? t(
              `Không tìm thấy giọng mẫu “${name}”. Giọng đang chọn sẽ đọc thay.`,
              `The sample “${name}” is missing. The chosen voice reads in its place.`,
            )
          : t(`Video được đọc theo giọng mẫu “${name}”.`, `The video is read in the voice of “${name}”.`)}
      </span>
      <Button size="sm" className="push" onClick={() => useLumetraStore.getState().setCustomVoiceWavPath('')}>
        {t('Bỏ giọng mẫu', 'Remove the sample')}
      </Button>
    </Note>
  )
}

export type VoiceGender = 'all' | 'female' | 'male'

/** Chooses among the voices of the engine and language, and lets each be heard. */
export function VoiceChoice({
  engine,
  language,
  pool,
  selected,
  isReady,
  offered,
  gender,
  onGender,
}: ReturnType<typeof useProjectVoice> & {
  /** Those of the pool that are left for the chosen sex. */
  offered: readonly ListedVoice[]
  gender: VoiceGender
  onGender: (gender: VoiceGender) => void
}) {
  const { t } = useUiLang()
  const preview = useVoicePreview(engine, language)
  const isImitated = useLumetraStore(
    ({ voiceCatalogBundle }) => engine !== 'vieneu' || voiceCatalogBundle?.status.vieneuNatural,
  )
  const { setVoiceId } = useLumetraStore.getState()
  const count = (wanted: string) => pool.filter((voice) => voice.gender === wanted).length
  const short = toShortLangCode(language)
  const isClone = selected?.scope === 'user'
  const isHeard = selected !== undefined && preview.isPlaying(selected)
  return (
    <>
      <div className="line">
        <Segments
          label={t('Giới tính', 'Gender')}
          className="grow"
          value={gender}
          choices={[
            { value: 'all', label: t(`Tất cả (${pool.length})`, `All (${pool.length})`) },
            { value: 'female', label: t(`♀ Nữ (${count('female')})`, `♀ Female (${count('female')})`) },
            { value: 'male', label: t(`♂ Nam (${count('male')})`, `♂ Male (${count('male')})`) },
          ]}
          onChange={onGender}
        />
        {isClone && (
          <ArmedButton
            key={selected.id}
            kind="ghost"
            size="sm"
            aria-label={t('Xóa giọng nhân bản này khỏi thư viện', 'Remove this cloned voice from library')}
            title={t('Xóa giọng nhân bản này khỏi thư viện', 'Remove this cloned voice from library')}
            armed={t('Xóa hẳn?', 'Delete for good?')}
            onConfirm={() => {
              stopAuditionPlayback()
              void deleteClone(selected)
            }}
          >
            <Icon icon={Trash2} />
          </ArmedButton>
        )}
      </div>
      <div className="line">
        <VoicePickerDropdown
          // Another engine or language has other voices: its filters begin anew.
          key={`${engine}:${short}`}
          voices={offered}
          selected={selected}
          disabled={!isReady || !pool.length}
          isPlaying={preview.isPlaying}
          isLoading={preview.isLoading}
          onPreviewVoice={preview.play}
          showCategoryFilter={engine === 'omnivoice' ? short === 'vi' || short === 'en' : engine === 'vieneu'}
          showClonedFilter={engine !== 'edge'}
          emptyLabel={t('Không tìm thấy giọng khớp bộ lọc', 'No voices match this filter')}
          onChange={(voiceId) => {
            stopAuditionPlayback()
            setVoiceId(voiceId, engine)
          }}
        />
        <PlayButton
          disabled={!selected || !isReady}
          isPlaying={isHeard}
          isLoading={selected !== undefined && preview.isLoading(selected)}
          label={t('Nghe thử giọng này', 'Play selected voice')}
          aria-label={
            isHeard
              ? t('Dừng nghe thử giọng đang chọn', 'Stop selected voice preview')
              : t('Nghe thử giọng đang chọn', 'Play selected voice preview')
          }
          onClick={() => selected && preview.play(selected)}
        />
      </div>
      {engine === 'vieneu' && isImitated && <ImitatedRecording />}
      {isClone && !isImitated && (
        <Note tone="warn">
          {t(
            `Giọng máy đơn giản chưa nhại được giọng này. Chạy ${VOICES_COMMAND} để dùng.`,
            `The simple voice can't imitate this one. Run ${VOICES_COMMAND} to use it.`,
          )}
        </Note>
      )}
    </>
  )
}
