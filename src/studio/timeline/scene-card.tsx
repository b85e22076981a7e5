import { Mic, Volume2 } from 'lucide-react'
import { memo, useCallback, useEffect, useRef } from 'react'
import { clamp, type MediaAsset } from '../../shared/index.ts'
import { type SceneMetric, usePlayTime } from '../stage/index.ts'
import { useLumetraStore, useUiLang } from '../store/index.ts'
import { Badge, classes, Icon } from '../ui/index.ts'
import { nameScene, resolveMediumKind, speaksForItself } from './scene-facts.ts'
import { SceneThumbnail } from './scene-thumbnail.tsx'
import { seekTimelineToSec } from './seek.ts'

/** How much of a scene has been played, along the foot of its card. */
const CardPlayProgressBar = memo(function CardPlayProgressBar({
  startSec,
  durationSec,
}: {
  startSec: number
  durationSec: number
}) {
  const bar = useRef<HTMLSpanElement>(null)
  const show = useCallback(
    (playTimeSec: number) => {
      const played = playTimeSec - startSec
      const isShown = played >= 0 && played <= durationSec
      // Untouched, the other cards cost nothing while the video plays.
      if (!bar.current || (!isShown && bar.current.hidden)) return
      bar.current.hidden = !isShown
      bar.current.style.setProperty('--value', `${clamp((played / durationSec) * 100, 0, 100)}%`)
    },
    [startSec, durationSec],
  )
  usePlayTime(show)
  return <span ref={bar} className="scene-played" />
})

/** What is heard with a scene. */
function SceneVoice({ scene, durationSec }: Pick<SceneMetric, 'scene' | 'durationSec'>) {
  const { t } = useUiLang()
  const isOriginal = useLumetraStore((studio) => speaksForItself(scene, studio.inputSourceMode))
  const seconds = (scene.measuredAudioSec || durationSec).toFixed(1)
  if (isOriginal || scene.audioWavPath) {
    return (
      <span className="scene-voice">
        <Icon icon={Volume2} />
        {isOriginal
          ? t('Tiếng gốc video', 'Original audio')
          : t(`Giọng AI · ${seconds}s`, `AI Voice · ${seconds}s`)}
      </span>
    )
  }
  return (
    <span className="scene-voice is-warn">
      <Icon icon={Mic} /> {t('Chưa giọng', 'No voice')}
    </span>
  )
}

/** One scene of the timeline; a click selects it and moves the playhead to its start. */
export const SceneCard = memo(function SceneCard({
  scene,
  index,
  startSec,
  durationSec,
  asset,
  isSelected,
}: Omit<SceneMetric, 'endSec' | 'transitionSec'> & {
  asset: MediaAsset | undefined
  isSelected: boolean
}) {
  const { t } = useUiLang()
  const card = useRef<HTMLElement>(null)
  const mode = useLumetraStore((studio) => studio.inputSourceMode)
  const name = nameScene(scene, asset) || t(`Phân cảnh #${index + 1}`, `Scene #${index + 1}`)
  const phase = speaksForItself(scene, mode)
    ? t('GỐC', 'ORIG')
    : scene.phase === 'hook'
      ? t('MỞ ĐẦU', 'HOOK')
      : t('THÂN', 'BODY')
  const kind = resolveMediumKind(scene)
  const medium = { none: t('TRỐNG', 'EMPTY'), video: 'VID', picture: t('ẢNH', 'IMG') }[kind]

  useEffect(() => {
    if (isSelected) card.current?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  }, [isSelected])

  return (
    <article ref={card} className={classes('scene', isSelected && 'is-selected')}>
      <button
        type="button"
        className="scene-pick"
        aria-label={`#${index + 1} ${name}`}
        title={name}
        aria-pressed={isSelected}
        onClick={() => {
          useLumetraStore.getState().selectScene(scene.id)
          seekTimelineToSec(startSec)
        }}
      />
      <div className="thumb">
        <SceneThumbnail scene={scene} />
        <span className={classes('thumb-tag', kind === 'none' && 'is-wide')}>{medium}</span>
      </div>
      <div className="scene-text">
        <div className="line num">
          <b className="scene-no">#{index + 1}</b>
          <Badge tone={scene.phase === 'hook' ? 'accent' : undefined}>{phase}</Badge>
          <span className="hint push">{durationSec.toFixed(1)}s</span>
        </div>
        <p className="scene-title">{name}</p>
      </div>
      <div className="scene-foot">
        <SceneVoice scene={scene} durationSec={durationSec} />
      </div>
      <CardPlayProgressBar startSec={startSec} durationSec={durationSec} />
    </article>
  )
})
