import { type ComponentProps, useContext, useEffect, useRef } from 'react'
import { buildLocalMediaUrl } from '../../../shared/index.ts'
import { useLumetraStore, usePageAddress } from '../../store/index.ts'
import { startPlayer, whenLengthIsKnown } from '../playback/players.ts'
import type { PictureFeed } from './picture-feed.ts'
import { ScenePresenceContext } from './use-scene-stack.ts'

/** Which moment of a clip belongs to a moment of the video, for a clip of any length. */
export interface ClipTiming {
  timeAt: (playTimeSec: number, clipSec: number) => number
  /** How the clip gets from one moment to the next by itself. */
  runOf: (clipSec: number) => { speed: number; loops: boolean }
  /** The stretch of the video in which the clip is seen. */
  startSec: number
  endSec: number
  /** It is held to its time while it plays. */
  isHeld: boolean
}

export type SyncedVideoProps = Omit<ComponentProps<'video'>, 'src' | 'ref' | 'muted' | 'loop'> & {
  path: string
  /** Must be the same record until it changes: each new one moves the clip. */
  timing: ClipTiming
  /** 0 to 1; a clip is silent while the preview stands still. */
  gain?: number
  /** Gets every frame that is shown. */
  feed?: PictureFeed
}

/** A clip that is off by more is brought back; less would be seeking all the time. */
const DRIFT_SEC = 0.35
/** A clip that plays on across a cut is left alone when it is this close. */
const CUT_SEC = 0.1
const STILL_SEC = 0.01
/** A browser refuses to play slower. What is slower in the film is held to its time here. */
const SLOWEST = 0.0625

function moveTo(player: HTMLVideoElement, timeSec: number, toleranceSec: number): void {
  const gapSec = Math.abs(player.currentTime - timeSec)
  // The last and the first moment of a repeated clip are neighbours.
  const isOff = Math.min(gapSec, player.loop ? player.duration - gapSec : gapSec) >= toleranceSec
  if (isOff) player.currentTime = timeSec
}

/** A clip of the stage that follows the play time: it plays with the video and shows the frame of every seek. */
export function SyncedVideo({ path, timing, gain = 0, feed, ...rest }: SyncedVideoProps) {
  const video = useRef<HTMLVideoElement>(null)
  const address = usePageAddress(buildLocalMediaUrl(path))
  const { isActive } = useContext(ScenePresenceContext)
  const isPlaying = useLumetraStore((studio) => studio.isPlaying) && isActive

  // biome-ignore lint/correctness/useExhaustiveDependencies: another file must find its place too
  useEffect(() => {
    const player = video.current
    if (!player) return
    const { timeAt, runOf, startSec, endSec, isHeld } = timing
    const follow = (toleranceSec: number) =>
      moveTo(player, timeAt(useLumetraStore.getState().playTimeSec, player.duration), toleranceSec)
    if (!isPlaying) player.pause()
    // A clip whose scene is over keeps its last frame until the next scene can be seen.
    if (!isActive && useLumetraStore.getState().playTimeSec > startSec) return
    const forgetWait = whenLengthIsKnown(player, () => {
      const { speed, loops } = runOf(player.duration)
      player.playbackRate = Math.max(SLOWEST, speed)
      player.loop = loops
      follow(isPlaying ? CUT_SEC : STILL_SEC)
      if (isPlaying) startPlayer(player)
    })
    if (!isActive) return forgetWait

    const unsubscribe = useLumetraStore.subscribe(({ playTimeSec }, before) => {
      if (playTimeSec === before.playTimeSec) return
      if (!isPlaying) {
        if (player.readyState >= HTMLMediaElement.HAVE_METADATA) follow(STILL_SEC)
      } else if (
        isHeld &&
        player.readyState >= HTMLMediaElement.HAVE_CURRENT_DATA &&
        playTimeSec >= startSec &&
        playTimeSec < endSec
      ) {
        follow(DRIFT_SEC)
      }
    })
    return () => {
      forgetWait()
      unsubscribe()
    }
  }, [isPlaying, isActive, address, timing])

  useEffect(() => {
    const player = video.current
    if (!player || !feed) return
    let request = player.requestVideoFrameCallback(function pass() {
      feed.show(player)
      request = player.requestVideoFrameCallback(pass)
    })
    return () => player.cancelVideoFrameCallback(request)
  }, [feed])

  useEffect(() => {
    if (video.current) video.current.volume = gain
  }, [gain])

  return (
    <video ref={video} src={address} muted={!isPlaying || gain <= 0} playsInline preload="auto" {...rest} />
  )
}
