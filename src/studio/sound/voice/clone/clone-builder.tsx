/*
 * Lets the user pick a recording, hear it, name the voice, give its gender and transcript, and
 * save it. All fields live in the shared clone form: the components read it through `useCloneForm`
 * and write through `cloneForm`, so `Recording` and `Form` need no props for them. Picking a
 * recording and saving are also left to `cloneForm`, whose `isProcessing` and `isSaving` come back
 * as busy buttons. `CloneBuilder` shows the form only if the engine can clone, and otherwise the
 * command to run first.
 */
import { AudioLines, Play } from 'lucide-react'
import type { TtsEngineId } from '../../../../shared/index.ts'
import { VOICES_COMMAND } from '../../../platform/index.ts'
import { fileName, tell, useLumetraStore, useUiLang } from '../../../store/index.ts'
import { Button, Fold, Icon, IconButton, Input, Note, Segments, TextArea } from '../../../ui/index.ts'
import { playRecording } from '../../playing/voice-audition.ts'
import { cloneForm, useCloneForm } from './clone-form.ts'

/**
 * Starts the recording from its beginning at each click; unlike a voice's sample, a second click
 * doesn't stop it. `playRecording` rejects without telling the user, so the message has to come
 * from here.
 */
function listen(path: string): void {
  // The 'voice:' prefix matters: the speed slider and `stopVoiceSample` act only on keys that
  // begin with it. The speed is read at the click, so this needs no subscription to the store, and
  // the player clamps it to 0.65–1.6.
  playRecording('voice:clone_preview_tmp', path, useLumetraStore.getState().voiceSpeed).catch(() =>
    tell('error', 'Không thể phát mẫu giọng này.', 'Unable to play this voice sample.'),
  )
}

function Recording() {
  const { t } = useUiLang()
  // `sourcePath` decides whether there is something to play, and `samplePath` is preferred once it
  // is filled. `durationSec` is compared with undefined, so a length of 0 would still show the
  // line below.
  const { sourcePath, samplePath, durationSec, isProcessing } = useCloneForm()
  // The file's name without its folders, or the invitation to choose one. While `isProcessing`
  // holds, the button shows the progress text in its place.
  const chosen = sourcePath
    ? fileName(sourcePath)
    : t('Chọn file mẫu (WAV / MP3 / MP4)', 'Choose sample (WAV / MP3 / MP4)')
  return (
    <>
      <div className="line">
        <Button
          kind="dashed"
          wide
          busy={isProcessing}
          title={sourcePath ? fileName(sourcePath) : undefined}
          onClick={cloneForm.pickRecording}
        >
          <Icon icon={AudioLines} />
          <span className="cut">
            {isProcessing ? t('Đang lọc sạch & nhận diện...', 'Cleaning & transcribing...') : chosen}
          </span>
        </Button>
        {sourcePath && (
          <IconButton
            label={t('Nghe lại đoạn mẫu đã làm sạch', 'Play cleaned voice sample')}
            onClick={() => listen(samplePath || sourcePath)}
          >
            <Icon icon={Play} solid />
          </IconButton>
        )}
      </div>
      {durationSec !== undefined && (
        <p className="hint is-ok">
          {t(
            `✓ Đã chuẩn hóa mẫu giọng sạch (${durationSec}s · 24kHz mono WAV)`,
            `✓ Clean sample ready (${durationSec}s · 24kHz mono WAV)`,
          )}
        </p>
      )}
    </>
  )
}

/**
 * The engine picks the wording of the transcript hint and is handed to `save`; the fields are the
 * same for each engine.
 */
function Form({ engine }: { engine: TtsEngineId }) {
  const { t } = useUiLang()
  // `isProcessing` locks the save button, so a voice can't be saved from here while its recording
  // is still being prepared. The text fields stay open meanwhile.
  const { name, gender, refText, isProcessing, isSaving } = useCloneForm()
  // Serves as both placeholder and accessible name, since the field has no visible label. It only
  // tells the user whether the text is optional; nothing in this component checks it.
  const transcript =
    engine === 'vieneu'
      ? t(
          'Văn bản mẫu (không bắt buộc với Giọng CPU · tự điền nếu có API Key)...',
          'Sample transcript (optional for CPU Voice · auto-filled if API key set)...',
        )
      : t(
          'Văn bản chính xác của đoạn audio mẫu (Gemini tự điền nếu đã có API Key)...',
          'Exact spoken text of your sample audio (auto-filled when Gemini API key is set)...',
        )
  const nameHint = t('Tên giọng (VD: Giọng Kênh A)', 'Voice name (e.g. Channel Host)')
  return (
    <>
      <p className="hint">
        {t(
          'Chọn 1 file âm thanh hoặc video rõ giọng (6–10 giây). Hệ thống tự cắt đoạn đẹp nhất, lọc tạp âm và dùng Gemini tự gõ lại văn bản mẫu.',
          'Choose a clear 6–10s audio or video clip. Lumetra automatically trims the cleanest segment, removes noise, and transcribes it with Gemini.',
        )}
      </p>
      <Recording />
      <div className="line">
        <Input
          aria-label={nameHint}
          placeholder={nameHint}
          value={name}
          onChange={(event) => cloneForm.change({ name: event.target.value })}
        />
        <Segments
          label={t('Giới tính', 'Gender')}
          value={gender}
          choices={[
            { value: 'female', label: t('♀ Nữ', '♀ Female') },
            { value: 'male', label: t('♂ Nam', '♂ Male') },
          ]}
          onChange={(value) => cloneForm.change({ gender: value })}
        />
      </div>
      <TextArea
        rows={2}
        aria-label={transcript}
        placeholder={transcript}
        value={refText}
        onChange={(event) => cloneForm.change({ refText: event.target.value })}
      />
      <Button wide busy={isSaving} disabled={isProcessing} onClick={() => cloneForm.save(engine)}>
        {isSaving
          ? t('Đang lưu...', 'Saving...')
          : t('Lưu Giọng Clone Vào Thư Viện', 'Save Cloned Voice to Library')}
      </Button>
    </>
  )
}

/** Whether an engine can imitate a recording here. */
export const useCanClone = (engine: TtsEngineId): boolean =>
  useLumetraStore(
    ({ voiceCatalogBundle: catalogue }) =>
      engine !== 'vieneu' || Boolean(catalogue?.status.vieneuNatural || catalogue?.status.omniVoiceReady),
  )

/** Makes a voice of the user's own from a short recording. */
export function CloneBuilder({ engine }: { engine: TtsEngineId }) {
  const { t } = useUiLang()
  // Open or closed is part of the shared form too, so whatever changes the form can unfold this
  // section. Typed values outlive a closed fold or a switch to the note, because no component here
  // holds them.
  const { isOpen } = useCloneForm()
  // For 'vieneu' this is false until a catalogue has arrived that reports `vieneuNatural` or
  // `omniVoiceReady`, so the note can stand here while the catalogue is absent. Any other engine
  // gets the form at once.
  const canClone = useCanClone(engine)
  return (
    <div className="stack">
      <Fold
        heading={t('Nhân Bản Giọng Nói Mới (Clone 6–10s)', 'Clone New Voice (6–10s audio)')}
        open={isOpen}
        onToggle={(open) => cloneForm.change({ isOpen: open })}
      >
        {canClone ? (
          <Form engine={engine} />
        ) : (
          <Note>
            {t(
              `Muốn nhân bản giọng, hãy chạy ${VOICES_COMMAND} trước.`,
              `Run ${VOICES_COMMAND} first to clone a voice.`,
            )}
          </Note>
        )}
      </Fold>
    </div>
  )
}
