import { useEffect, useRef } from 'react'
import { buildLocalMediaUrl, dbToLinearGain } from '../../../shared/index.ts'
import { toPageAddress } from '../../platform/index.ts'
import { useLumetraStore } from '../../store/index.ts'
import type { SceneMetric } from '../scene-times.ts'
import { startPlayer, whenLengthIsKnown } from './players.ts'
import {
  findMusicPath,
  findNarrationPath,
  isMusicSilenced,
  resolveLoopSeek,
  resolveNarrationSeek,
} from './scene-sound.ts'

const addressOf = (path: string) => (path ? toPageAddress(buildLocalMediaUrl(path)) : undefined)

/** Speaks the narration of the scene under the playhead. */
export function NarrationPlayer({ metric }: { metric: SceneMetric | undefined }) {
  const audio = useRef<HTMLAudioElement>(null)
  const isPlaying = useLumetraStore((studio) => studio.isPlaying)
  const path = useLumetraStore((studio) => findNarrationPath(metric?.scene, studio.inputSourceMode))
  const sceneId = metric?.scene.id
  const startSec = metric?.startSec ?? 0

  // biome-ignore lint/correctness/useExhaustiveDependencies: another scene may have the same file
  useEffect(() => {
    const player = audio.current
    if (!player || !isPlaying || !path) return player?.pause()
    return whenLengthIsKnown(player, () => {
      const studio = useLumetraStore.getState()
      if (!studio.isPlaying) return
      player.currentTime = resolveNarrationSeek(Math.max(0, studio.playTimeSec - startSec), player.duration)
      startPlayer(player)
    })
  }, [isPlaying, path, sceneId, startSec])

  // biome-ignore lint/a11y/useMediaCaption: the stage shows the subtitles
  return <audio ref={audio} data-player="narration" src={addressOf(path)} preload="auto" />
}

/** Plays the project's music under the whole video. */
export function MusicPlayer({ metric }: { metric: SceneMetric | undefined }) {
  const audio = useRef<HTMLAudioElement>(null)
  /** The file that was brought to the play time; it goes on from where it stopped. */
  const begun = useRef('')
  const isPlaying = useLumetraStore((studio) => studio.isPlaying)
  const path = useLumetraStore((studio) => findMusicPath(studio, studio.bgms))
  const isSilenced = useLumetraStore((studio) => isMusicSilenced(metric?.scene, studio.inputSourceMode))
  const gain = useLumetraStore((studio) => dbToLinearGain(studio.bgmVolumeDb))

  useEffect(() => {
    if (audio.current) audio.current.volume = isSilenced ? 0 : gain
  }, [isSilenced, gain])

  useEffect(() => {
    const player = audio.current
    if (!player || !isPlaying || !path) return player?.pause()
    return whenLengthIsKnown(player, () => {
      const studio = useLumetraStore.getState()
      if (!studio.isPlaying) return
      if (begun.current !== path && player.duration > 1) {
        player.currentTime = resolveLoopSeek(studio.playTimeSec, player.duration)
      }
      begun.current = path
      startPlayer(player)
    })
  }, [isPlaying, path])

  return (
    <audio ref={audio} data-player="music" src={addressOf(path)} preload="metadata" loop muted={isSilenced} />
  )
}
