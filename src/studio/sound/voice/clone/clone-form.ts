import { useSyncExternalStore } from 'react'
import {
  errorText,
  type Gender,
  type TtsEngineId,
  toShortLangCode,
  type VoiceRecord,
} from '../../../../shared/index.ts'
import { fileName, isSameProject, tell, useLumetraStore } from '../../../store/index.ts'

const LONGEST_GIVEN_NAME = 32
const USUAL_SEC = 7

/** What she has filled in to clone a voice. */
export interface CloneForm {
  isOpen: boolean
  name: string
  gender: Gender
  /** The recording that she chose, and the clean sample that was made of it. */
  sourcePath: string
  samplePath: string
  durationSec: number | undefined
  refText: string
  isProcessing: boolean
  isSaving: boolean
}

const EMPTY: CloneForm = {
  isOpen: false,
  name: '',
  gender: 'female',
  sourcePath: '',
  samplePath: '',
  durationSec: undefined,
  refText: '',
  isProcessing: false,
  isSaving: false,
}

/** The name that a recording suggests for its voice. */
export function suggestCloneName(path: string): string {
  return fileName(path)
    .replace(/\.[^.]*$/, '')
    .replace(/[_-]+/g, ' ')
    .trim()
    .slice(0, LONGEST_GIVEN_NAME)
}

/** Tells what an operation answered when it failed, or the given words when it gave none. */
const tellFailure = (reason: string | undefined, vi: string, en: string) =>
  reason ? tell('error', reason) : tell('error', vi, en)

/** Puts a voice into the catalogue on screen, or takes one out. */
function changeClones(change: (voices: VoiceRecord[]) => VoiceRecord[]): void {
  const { voiceCatalogBundle, setVoiceCatalogBundle } = useLumetraStore.getState()
  if (!voiceCatalogBundle) return
  setVoiceCatalogBundle({ ...voiceCatalogBundle, omniVoices: change(voiceCatalogBundle.omniVoices) })
}

/** The form of the clone builder. It lasts as long as the window, whichever tab is on screen. */
class CloneBuilderForm {
  #form = EMPTY
  /** What the recording itself filled in; it goes with the recording. */
  #given = { name: '', refText: '' }
  readonly #listeners = new Set<() => void>()

  readonly now = (): CloneForm => this.#form
  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener)
    return () => void this.#listeners.delete(listener)
  }
  readonly change = (fields: Partial<CloneForm>): void => {
    this.#form = { ...this.#form, ...fields }
    for (const listener of this.#listeners) listener()
  }

  /** Lets her choose a recording, and has it cleaned and written down. */
  readonly pickRecording = async (): Promise<void> => {
    try {
      const sourcePath = await window.lumetraApi.selectCloneAudioFile()
      if (!sourcePath) return
      const { name, refText } = this.#form
      const ownName = name === this.#given.name ? '' : name.trim()
      const ownText = refText === this.#given.refText ? '' : refText
      this.#given = { name: suggestCloneName(sourcePath), refText: '' }
      const begun = { sourcePath, samplePath: '', durationSec: undefined, isProcessing: true }
      this.change({ ...begun, name: ownName || this.#given.name, refText: ownText })
      await this.#process(sourcePath, ownText)
    } catch (error) {
      tellFailure(errorText(error), 'Lỗi xử lý audio mẫu.', 'Sample audio error.')
    } finally {
      this.change({ isProcessing: false })
    }
  }

  async #process(sourcePath: string, textBefore: string): Promise<void> {
    const sample = await window.lumetraApi.processCloneAudio(sourcePath)
    if (!sample.ok) {
      const [vi, en] = ['Không thể chuẩn hóa file âm thanh mẫu.', 'Failed to normalize sample audio file.']
      return tellFailure(sample.errorMessage, vi, en)
    }
    this.change({ samplePath: sample.tempAudioPath, durationSec: sample.duration })
    const sec = sample.duration || USUAL_SEC
    if (!sample.text) {
      tell(
        'info',
        `Đã chuẩn hóa ${sec}s giọng mẫu. Vui lòng nhập chính xác lời nói trong đoạn mẫu.`,
        `Normalized ${sec}s voice sample. Please enter the exact transcript.`,
      )
      return
    }
    // What she has typed meanwhile is newer.
    if (this.#form.refText === textBefore) {
      this.#given.refText = sample.text
      this.change({ refText: sample.text })
    }
    tell(
      'success',
      `Đã lọc sạch ${sec}s giọng mẫu & tự động nhận diện văn bản.`,
      `Cleaned ${sec}s voice sample and auto-transcribed text.`,
    )
  }

  /** Stores the voice and chooses it for the project that is open. */
  readonly save = async (engine: TtsEngineId): Promise<void> => {
    const { gender, samplePath, sourcePath } = this.#form
    const [name, refText] = [this.#form.name.trim(), this.#form.refText.trim()]
    const sourceAudioPath = samplePath || sourcePath
    if (!name)
      return tell('error', 'Vui lòng nhập tên giọng nhân bản.', 'Please enter a name for the cloned voice.')
    if (!sourceAudioPath)
      return tell(
        'error',
        'Vui lòng chọn file âm thanh mẫu (6–10 giây).',
        'Please choose a reference audio file (6–10 seconds).',
      )
    if (!refText && engine !== 'vieneu')
      return tell(
        'error',
        'Vui lòng nhập văn bản khớp nội dung đoạn âm thanh mẫu.',
        'Please enter the transcript matching your reference audio.',
      )
    const before = useLumetraStore.getState()
    const language = toShortLangCode(engine === 'vieneu' ? 'vi-VN' : before.targetLanguage)
    this.change({ isSaving: true })
    try {
      const draft = { name, refText, language, gender, sourceAudioPath, engine }
      const answer = await window.lumetraApi.saveCloneVoice(draft)
      if (!answer.ok || !answer.voice) {
        const reason = answer.ok ? undefined : answer.errorMessage
        return tellFailure(reason, 'Không thể lưu giọng nhân bản.', 'Unable to save cloned voice.')
      }
      const { voice } = answer
      changeClones((voices) => [voice, ...voices.filter(({ id }) => id !== voice.id)])
      const now = useLumetraStore.getState()
      // Meanwhile she may have gone on to another project, whose voice is its own.
      if (isSameProject(before, now)) now.setVoiceId(voice.id, engine)
      this.#given = { name: '', refText: '' }
      this.change({ ...EMPTY, gender })
      const where =
        engine === 'vieneu'
          ? ['dùng ngay trên Giọng CPU', 'ready for CPU & GPU']
          : ['thư viện Giọng GPU', 'GPU library']
      tell(
        'success',
        `Đã lưu giọng nhân bản "${voice.name}" (${where[0]})!`,
        `Saved cloned voice "${voice.name}" (${where[1]})!`,
      )
    } catch (error) {
      tellFailure(errorText(error), 'Lỗi lưu giọng nhân bản.', 'Failed to save clone.')
    } finally {
      this.change({ isSaving: false })
    }
  }
}

export const cloneForm = new CloneBuilderForm()

export const useCloneForm = (): CloneForm => useSyncExternalStore(cloneForm.subscribe, cloneForm.now)

/** Removes a cloned voice and its recording for good. */
export async function deleteClone({ id, name }: Pick<VoiceRecord, 'id' | 'name'>): Promise<void> {
  try {
    const answer = await window.lumetraApi.deleteCloneVoice(id)
    if (!answer.ok)
      return tellFailure(answer.errorMessage, 'Không thể xóa giọng clone.', 'Unable to delete cloned voice.')
    tell('info', `Đã xóa giọng nhân bản "${name}".`, `Deleted cloned voice "${name}".`)
    // Afterwards: a project that loses its voice has more to say.
    changeClones((voices) => voices.filter((voice) => voice.id !== id))
  } catch (error) {
    tellFailure(errorText(error), 'Lỗi xóa giọng clone.', 'Delete failed.')
  }
}
