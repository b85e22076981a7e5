import { useEffect, useMemo, useRef } from 'react'
import {
  buildLocalMediaUrl,
  dbToLinearGain,
  isMusicSilenced,
  isVideoPath,
  resolveMusicLevel,
} from '../../../shared/index.ts'
import { toPageAddress } from '../../platform/index.ts'
import { useLumetraStore } from '../../store/index.ts'
import type { SceneMetric } from '../scene-times.ts'
import { startPlayer, whenLengthIsKnown } from './players.ts'
import {
  findMusic,
  findMusicTurn,
  findNarrationPath,
  isMusicAlone,
  resolveLoopSeek,
  resolveNarrationSeek,
} from './scene-sound.ts'

/** A narration that begins so close to its place is in time. */
const BEGIN_SEC = 0.06

const addressOf = (path: string) => (path ? toPageAddress(buildLocalMediaUrl(path)) : undefined)

/** Speaks the narration of the scene under the playhead; that of the next one is loaded ahead. */
export function NarrationPlayers({
  metric,
  next,
}: {
  metric: SceneMetric | undefined
  next: SceneMetric | undefined
}) {
  return [metric, next]
    .filter((one) => one !== undefined)
    .map((one) => <NarrationPlayer key={one.scene.id} metric={one} isActive={one === metric} />)
}

function NarrationPlayer({
  metric: { scene, startSec },
  isActive,
}: {
  metric: SceneMetric
  isActive: boolean
}) {
  const audio = useRef<HTMLAudioElement>(null)
  const isPlaying = useLumetraStore((studio) => studio.isPlaying) && isActive
  const path = findNarrationPath(scene)

  useEffect(() => {
    const player = audio.current
    if (!player || !isPlaying || !path) return player?.pause()
    return whenLengthIsKnown(player, () => {
      const studio = useLumetraStore.getState()
      if (!studio.isPlaying) return
      const seekSec = resolveNarrationSeek(Math.max(0, studio.playTimeSec - startSec), player.duration)
      // A seek costs the first words; a loaded player that stands at its beginning starts at once.
      if (Math.abs(player.currentTime - seekSec) > BEGIN_SEC) player.currentTime = seekSec
      startPlayer(player)
    })
  }, [isPlaying, path, startSec])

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
export function MusicPlayer({ metric }: { metric: SceneMetric | undefined }) {
  const audio = useRef<HTMLAudioElement>(null)
  /** The file that was brought to the play time; it goes on from where it stopped. */
  const begun = useRef('')
  const isPlaying = useLumetraStore((studio) => studio.isPlaying)
  const bgmId = useLumetraStore((studio) => studio.bgmId)
  const bgmIds = useLumetraStore((studio) => studio.bgmIds)
  const customBgmPath = useLumetraStore((studio) => studio.customBgmPath)
  const bgms = useLumetraStore((studio) => studio.bgms)
  const music = useMemo(
    () => findMusic({ bgmId, bgmIds, customBgmPath }, bgms),
    [bgmId, bgmIds, customBgmPath, bgms],
  )
  const turn = useLumetraStore(({ playTimeSec }) => findMusicTurn(music, playTimeSec).turn)
  const path = music[turn % Math.max(1, music.length)]?.path ?? ''
  const isSilenced = metric ? isMusicSilenced(metric.scene, isVideoPath(metric.scene.mediaPath)) : false
  const gain = useLumetraStore((studio) =>
    dbToLinearGain(resolveMusicLevel(studio.bgmVolumeDb, isMusicAlone(studio.scenes))),
  )

  useEffect(() => {
    if (audio.current) audio.current.volume = isSilenced ? 0 : gain
  }, [isSilenced, gain])

  useEffect(() => {
    const player = audio.current
    if (!player || !isPlaying || !path) return player?.pause()
    return whenLengthIsKnown(player, () => {
      const studio = useLumetraStore.getState()
      if (!studio.isPlaying) return
      const key = `${turn} ${path}`
      if (begun.current !== key && player.duration > 1) {
        const { startSec } = findMusicTurn(music, studio.playTimeSec)
        player.currentTime = resolveLoopSeek(studio.playTimeSec - startSec, player.duration)
      }
      begun.current = key
      startPlayer(player)
    })
  }, [isPlaying, path, turn, music])

  return (
    <audio ref={audio} data-player="music" src={addressOf(path)} preload="metadata" loop muted={isSilenced} />
  )
}
