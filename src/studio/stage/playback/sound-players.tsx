import { useCallback, useEffect, useMemo, useRef } from 'react'
import {
  buildLocalMediaUrl,
  chooseMusic,
  dbToLinearGain,
  findBodyStart,
  getTemplateById,
  hasClipSound,
  isMusicSilenced,
  musicShareAt,
  planMusicSegments,
  planSoundEffects,
  resolveMusicLevel,
  type SoundEffect,
} from '../../../shared/index.ts'
import { toPageAddress } from '../../platform/index.ts'
import { useLumetraStore, usePageAddress } from '../../store/index.ts'
import { type SceneMetric, totalDurationOf } from '../scene-times.ts'
import type { Narrators } from './narrators.ts'
import { startPlayer, whenLengthIsKnown } from './players.ts'
import {
  findMusicTurn,
  findNarrationPath,
  isMusicAlone,
  resolveLoopSeek,
  resolveNarrationSeek,
} from './scene-sound.ts'
import { usePlayTime } from './use-play-time.ts'

/** A narration that begins so close to its place is in time. */
const BEGIN_SEC = 0.06
/** Music that is so close to its place goes on without a jump. */
const MUSIC_OFF_SEC = 0.25

const addressOf = (path: string) => (path ? toPageAddress(buildLocalMediaUrl(path)) : undefined)

/** Speaks the narration of the scene under the playhead; that of the next one is loaded ahead. */
export function NarrationPlayers({
  metric,
  next,
  narrators,
}: {
  metric: SceneMetric | undefined
  next: SceneMetric | undefined
  narrators: Narrators
}) {
  return [metric, next]
    .filter((one) => one !== undefined)
    .map((one) => (
      <NarrationPlayer key={one.scene.id} metric={one} isActive={one === metric} narrators={narrators} />
    ))
}

function NarrationPlayer({
  metric: { scene, startSec },
  isActive,
  narrators,
}: {
  metric: SceneMetric
  isActive: boolean
  narrators: Narrators
}) {
  const audio = useRef<HTMLAudioElement>(null)
  const isPlaying = useLumetraStore((studio) => studio.isPlaying) && isActive
  const path = findNarrationPath(scene)

  useEffect(() => (audio.current ? narrators.add(scene.id, audio.current) : undefined), [narrators, scene.id])

  useEffect(() => {
    const player = audio.current
    if (!player || !isPlaying || !path) return player?.pause()
    return whenLengthIsKnown(player, () => {
      const studio = useLumetraStore.getState()
      if (!studio.isPlaying) return
      const seekSec = resolveNarrationSeek(Math.max(0, studio.playTimeSec - startSec), player.duration)
      // A seek costs the first words; a loaded player that stands at its beginning starts at once.
      if (Math.abs(player.currentTime - seekSec) > BEGIN_SEC) player.currentTime = seekSec
      startPlayer(player, () => narrators.giveUp(player))
    })
  }, [isPlaying, path, startSec, narrators])

  return (
    // biome-ignore lint/a11y/useMediaCaption: the stage shows the subtitles
    <audio
      ref={audio}
      data-player={isActive ? 'narration' : 'next-narration'}
      src={addressOf(path)}
      preload="auto"
    />
  )
}

/** Plays the project's music under the whole video. */
export function MusicPlayer({ metrics }: { metrics: readonly SceneMetric[] }) {
  const audio = useRef<HTMLAudioElement>(null)
  const isPlaying = useLumetraStore((studio) => studio.isPlaying)
  const bgmId = useLumetraStore((studio) => studio.bgmId)
  const bgmIds = useLumetraStore((studio) => studio.bgmIds)
  const bgmPlayMode = useLumetraStore((studio) => studio.bgmPlayMode)
  const customBgmPath = useLumetraStore((studio) => studio.customBgmPath)
  const defaultBgmId = useLumetraStore((studio) => getTemplateById(studio.selectedTemplateId).defaultBgmId)
  const bgms = useLumetraStore((studio) => studio.bgms)
  const music = useMemo(() => {
    const scenes = metrics.map(({ scene }) => scene)
    const choice = { bgmId, bgmIds, bgmPlayMode, customBgmPath, defaultBgmId, scenes }
    return chooseMusic(choice, bgms, totalDurationOf(metrics))
  }, [bgmId, bgmIds, bgmPlayMode, customBgmPath, defaultBgmId, bgms, metrics])
  const turn = useLumetraStore(({ playTimeSec }) => findMusicTurn(music, playTimeSec).turn)
  const address = usePageAddress(buildLocalMediaUrl(music[turn]?.path))
  const gain = useLumetraStore((studio) =>
    dbToLinearGain(resolveMusicLevel(studio.bgmVolumeDb, isMusicAlone(studio.scenes, studio.assets))),
  )

  const assets = useLumetraStore((studio) => studio.assets)
  const segments = useMemo(() => {
    const times = metrics.map(({ scene, startSec, durationSec: durSec }) => {
      return { startSec, durSec, muteBgm: isMusicSilenced(scene, hasClipSound(scene, assets)) }
    })
    return planMusicSegments(times, totalDurationOf(metrics))
  }, [metrics, assets])
  const setVolume = useCallback(
    (playTimeSec: number) => {
      if (audio.current) audio.current.volume = gain * musicShareAt(segments, playTimeSec)
    },
    [gain, segments],
  )
  usePlayTime(setVolume)

  useEffect(() => {
    const player = audio.current
    if (!player || !isPlaying || !address) return player?.pause()
    return whenLengthIsKnown(player, () => {
      const studio = useLumetraStore.getState()
      if (!studio.isPlaying) return
      const { startSec } = findMusicTurn(music, studio.playTimeSec)
      const seekSec = resolveLoopSeek(studio.playTimeSec - startSec, player.duration)
      if (Math.abs(player.currentTime - seekSec) > MUSIC_OFF_SEC) player.currentTime = seekSec
      startPlayer(player)
    })
  }, [isPlaying, address, music])

  // biome-ignore lint/a11y/useMediaCaption: nothing is said in it
  return <audio ref={audio} data-player="music" src={address || undefined} preload="metadata" loop />
}

/** Plays the sound effects where the film has them. */
export function EffectPlayers({ metrics }: { metrics: readonly SceneMetric[] }) {
  const isWanted = useLumetraStore((studio) => studio.sfxEnabled)
  const templateId = useLumetraStore((studio) => studio.selectedTemplateId)
  const paths = useLumetraStore((studio) => studio.soundEffectPaths)
  const effects = useMemo(() => {
    const template = getTemplateById(templateId)
    const scenes = metrics.map(({ scene }) => scene)
    const hookEndSec = metrics[findBodyStart(template, scenes)]?.startSec ?? 0
    return planSoundEffects(template, hookEndSec, totalDurationOf(metrics))
  }, [templateId, metrics])
  if (!isWanted) return null
  return effects.map((effect) => (
    <EffectPlayer key={effect.name} effect={effect} path={paths[effect.name] ?? ''} />
  ))
}

function EffectPlayer({ effect: { levelDb, startSec }, path }: { effect: SoundEffect; path: string }) {
  const audio = useRef<HTMLAudioElement>(null)
  const isDue = useLumetraStore(({ isPlaying, playTimeSec }) => isPlaying && playTimeSec >= startSec)

  useEffect(() => {
    const player = audio.current
    if (!player || !isDue || !path) return player?.pause()
    player.volume = dbToLinearGain(levelDb)
    return whenLengthIsKnown(player, () => {
      const { isPlaying, playTimeSec } = useLumetraStore.getState()
      const offsetSec = playTimeSec - startSec
      if (!isPlaying || offsetSec >= player.duration) return
      if (Math.abs(player.currentTime - offsetSec) > BEGIN_SEC) player.currentTime = offsetSec
      startPlayer(player)
    })
  }, [isDue, path, startSec, levelDb])

  // biome-ignore lint/a11y/useMediaCaption: nothing is said in it
  return <audio ref={audio} data-player="effect" src={addressOf(path)} preload="auto" />
}
