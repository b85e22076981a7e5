/*
 * Draws one scene as a card that can be picked, dragged to another place or moved by one with the
 * arrows. Its facts come in as props from the timeline, while drag events go out through the
 * shared handlers in order, together with the card's index. The progress bar at its foot follows
 * the play time by writing to its own element, so neither it nor the card is drawn anew as the
 * video plays.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { memo, useCallback, useEffect, useRef } from 'react'
import { clamp, type MediaAsset } from '../../shared/index.ts'
import { type SceneMetric, usePlayTime } from '../stage/index.ts'
import { useLumetraStore, useUiLang } from '../store/index.ts'
import { Badge, classes, Icon, IconButton } from '../ui/index.ts'
import type { CardOrder } from './card-order.ts'
import { nameScene, resolveMediumKind, speaksForItself } from './scene-facts.ts'
import { SceneThumbnail } from './scene-thumbnail.tsx'
import { SceneVoice } from './scene-voice.tsx'
import { pickScene } from './seek.ts'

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
      // A scene that starts at 4 s and lasts 2 s is half played at second 5, so the bar gets 50%.
      const played = playTimeSec - startSec
      // Both ends count, so at the moment where two scenes meet one bar is full and the next
      // stands at zero.
      const isShown = played >= 0 && played <= durationSec
      // Untouched, the other cards cost nothing while the video plays.
      if (!bar.current || (!isShown && bar.current.hidden)) return
      // Also runs once on leaving the scene, to hide the bar; after that the check above returns
      // early until the playhead comes back.
      bar.current.hidden = !isShown
      bar.current.style.setProperty('--value', `${clamp((played / durationSec) * 100, 0, 100)}%`)
    },
    [startSec, durationSec],
  )
  usePlayTime(show)
  return <span ref={bar} className="scene-played" />
})

/** One scene of the timeline; a click selects it and moves the playhead to its start. */
export const SceneCard = memo(function SceneCard({
  scene,
  index,
  startSec,
  durationSec,
  asset,
  isSelected,
  isLast,
  isDropTarget,
  order,
}: Omit<SceneMetric, 'endSec' | 'transitionSec'> & {
  asset: MediaAsset | undefined
  isSelected: boolean
  isLast: boolean
  /**
   * A flag instead of the target's index: as the pointer moves on, only the cards whose flag
   * changes are redrawn.
   */
  isDropTarget: boolean
  /**
   * Has to be the same object at every drawing, or memo would redraw all cards at each step of a
   * drag.
   */
  order: CardOrder
}) {
  const { t } = useUiLang()
  const card = useRef<HTMLElement>(null)
  // Read without subscribing, since the card only calls it and shows nothing that depends on it.
  const { reorderScene } = useLumetraStore.getState()
  const mode = useLumetraStore((studio) => studio.inputSourceMode)
  const name = nameScene(scene, asset) || t(`Phân cảnh #${index + 1}`, `Scene #${index + 1}`)
  // The original sound is asked about first, so an opening scene that speaks for itself is
  // labelled ORIG; its badge still has the accent tone, which goes by the phase alone.
  const phase = speaksForItself(scene, mode)
    ? t('GỐC', 'ORIG')
    : scene.phase === 'hook'
      ? t('MỞ ĐẦU', 'HOOK')
      : t('THÂN', 'BODY')
  const kind = resolveMediumKind(scene)
  // The keys must cover every kind that resolveMediumKind can return, or the tag would be blank.
  const medium = { none: t('TRỐNG', 'EMPTY'), video: 'VID', picture: t('ẢNH', 'IMG') }[kind]

  // Runs when the card appears already selected and when it becomes selected, not at other
  // redraws, so it doesn't pull back a list that has been scrolled away. With nearest, a card in
  // full view causes no scrolling.
  useEffect(() => {
    if (isSelected) card.current?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  }, [isSelected])

  return (
    <article
      ref={card}
      className={classes('scene', isSelected && 'is-selected', isDropTarget && 'is-drop-target')}
      draggable
      onDragStart={(event) => order.onDragStart(event, index)}
      onDragOver={(event) => order.onDragOver(event, index)}
      onDragLeave={() => order.onDragLeave(index)}
      onDrop={(event) => order.onDrop(event, index)}
      onDragEnd={order.onDragEnd}
    >
      <button
        type="button"
        className="scene-pick"
        aria-label={`#${index + 1} ${name}`}
        title={name}
        aria-pressed={isSelected}
        onClick={() => pickScene(scene.id)}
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
        <IconButton
          size="sm"
          className="push"
          label={t('Chuyển cảnh sang trái', 'Move scene left')}
          disabled={index === 0}
          onClick={() => reorderScene(index, index - 1)}
        >
          <Icon icon={ChevronLeft} />
        </IconButton>
        <IconButton
          size="sm"
          label={t('Chuyển cảnh sang phải', 'Move scene right')}
          disabled={isLast}
          onClick={() => reorderScene(index, index + 1)}
        >
          <Icon icon={ChevronRight} />
        </IconButton>
      </div>
      <CardPlayProgressBar startSec={startSec} durationSec={durationSec} />
    </article>
  )
})
