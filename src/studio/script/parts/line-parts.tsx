import { Check, Mic, Play, Square, Trash2 } from 'lucide-react'
import { type ComponentProps, type ReactNode, useEffect, useRef } from 'react'
import { computeScenePlaybackDurationSec, type Scene } from '../../../shared/index.ts'
import { sceneAudioKey, togglePlaySceneAudio, useAuditionPlayerState } from '../../sound/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Badge, Button, Icon, IconButton, Input, TextArea } from '../../ui/index.ts'
import { isVoicing, useIsVoicing, voiceOneScene } from '../../workflows/index.ts'
import { editScene } from '../edit-script.ts'
import { countWords } from '../script-counts.ts'

export interface LineProps {
  scene: Scene
  /** Its place in the script, counted from 0. */
  place: number
  isSelected: boolean
  /** It was just added and waits for its text. */
  isNew: boolean
  canDelete: boolean
}

/** Which line it is, and how long it speaks. */
function LineFacts({ scene, place, body }: { scene: Scene; place: number; body: string }) {
  const { t } = useUiLang()
  const isHook = scene.phase === 'hook'
  const seconds = computeScenePlaybackDurationSec(scene).toFixed(1)
  const words = countWords(scene.ttsSpokenText ?? '')
  return (
    <>
      <span className="scene-no num">{t(`Câu #${place + 1}`, `Line #${place + 1}`)}</span>
      <Badge>{isHook ? t('MỞ ĐẦU', 'HOOK') : body}</Badge>
      <span className="hint num">{t(`${seconds}s · ${words} từ`, `${seconds}s · ${words} words`)}</span>
    </>
  )
}

function PlayButton({ scene }: { scene: Scene }) {
  const { t } = useUiLang()
  const isPlaying = useAuditionPlayerState().activeKey === sceneAudioKey(scene.id)
  return (
    <Button
      size="sm"
      kind={isPlaying ? 'danger' : 'ghost'}
      onClick={() => togglePlaySceneAudio(scene.id, scene.audioWavPath)}
    >
      <Icon icon={isPlaying ? Square : Play} /> {isPlaying ? t('Dừng', 'Stop') : t('Nghe', 'Play')}
    </Button>
  )
}

/** Whether a line is voiced, and the buttons to hear it or to voice it by itself. */
function LineVoice({ scene }: { scene: Scene }) {
  const { t } = useUiLang()
  const isRunning = useIsVoicing(scene.id)
  const isBusy = useLumetraStore(isVoicing)
  return (
    <>
      {scene.audioWavPath ? (
        <Badge tone="ok">
          <Icon icon={Check} /> {t('Có giọng', 'Voiced')}
        </Badge>
      ) : (
        <Badge tone="warn">{t('Chưa giọng', 'No voice')}</Badge>
      )}
      {scene.audioWavPath && <PlayButton scene={scene} />}
      <Button
        size="sm"
        kind="ghost"
        busy={isRunning}
        disabled={isBusy}
        title={t('Tạo lại giọng đọc riêng cho câu này', 'Regenerate voice for this line')}
        onClick={() => voiceOneScene(scene.id, 'script')}
      >
        {!isRunning && <Icon icon={Mic} />} {t('Tạo giọng', 'Voice')}
      </Button>
    </>
  )
}

function DeleteLine({ sceneId }: { sceneId: string }) {
  const { t } = useUiLang()
  return (
    <IconButton
      size="sm"
      danger
      label={t('Xóa câu này khỏi kịch bản', 'Remove line from script')}
      onClick={() => useLumetraStore.getState().removeScene(sceneId, { isOfWords: true })}
    >
      <Icon icon={Trash2} />
    </IconButton>
  )
}

/** The first row of a line: what it is, its voice, and what can be done with it. */
export function LineHead({
  scene,
  place,
  canDelete,
  body,
  children,
}: Pick<LineProps, 'scene' | 'place' | 'canDelete'> & {
  /** What a line is called that isn't the opening. */
  body: string
  children?: ReactNode
}) {
  return (
    <div className="line line-head">
      <LineFacts scene={scene} place={place} body={body} />
      <span className="line push">
        {!scene.isSoundbite && <LineVoice scene={scene} />}
        {children}
        {canDelete && <DeleteLine sceneId={scene.id} />}
      </span>
    </div>
  )
}

/** What is said. A new line is shown with its text marked, so that typing replaces it. */
export function NarrationField({
  scene,
  isNew,
  placeholder,
}: {
  scene: Scene
  isNew: boolean
  placeholder: string
}) {
  const { t } = useUiLang()
  const field = useRef<HTMLTextAreaElement>(null)
  useEffect(() => {
    if (!isNew || !field.current) return
    field.current.focus({ preventScroll: true })
    field.current.select()
    field.current.closest('li')?.scrollIntoView({ block: 'nearest' })
  }, [isNew])
  return (
    <TextArea
      ref={field}
      rows={2}
      className="narration"
      aria-label={t('Lời đọc', 'Narration')}
      placeholder={placeholder}
      value={scene.ttsSpokenText ?? ''}
      onChange={(event) => editScene(scene.id, { ttsSpokenText: event.target.value })}
    />
  )
}

/** A short text of a line that is changed as it is typed. */
export function LineField({
  scene,
  field,
  ...rest
}: Omit<ComponentProps<typeof Input>, 'value' | 'onChange'> & {
  scene: Scene
  field: 'displayHeadline' | 'imageSearchQuery'
}) {
  return (
    <Input
      {...rest}
      value={scene[field] ?? ''}
      onChange={(event) => editScene(scene.id, { [field]: event.target.value })}
    />
  )
}
