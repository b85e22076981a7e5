import { getSfxFilePath } from '../../host/index.ts'
import { fmtDur } from '../filter-text.ts'
import type { CompileFrame } from './frame.ts'
import { exactLength, STEREO } from './scene-sound.ts'

/** The label of the finished sound. */
export const SOUND = 'aout'

/**
 * The loudness that platforms expect. The filter answers in 192 kHz and without a channel layout, and of less than 3 s
 * of silence newer versions make noise that no encoder takes.
 */
const EVEN_LOUDNESS = ['apad=whole_dur=4', 'loudnorm=I=-16:TP=-1.5:LRA=11', 'aresample=48000', STEREO]
const LIMIT = 'alimiter=limit=0.84:level=disabled'

/** Joins the sound of the scenes. */
export function addNarrationBus(frame: CompileFrame, sounds: readonly string[]): string {
  return frame.graph.apply(sounds, [`concat=n=${sounds.length}:v=0:a=1`], 'narration')
}

function addEffect(frame: CompileFrame, name: string, filters: readonly string[]): string[] {
  const path = getSfxFilePath(name)
  if (!path) return []
  const input = frame.graph.addInput('-i', frame.files.nameOf(path))
  const length = fmtDur(frame.timeline.totalSec)
  return [frame.graph.apply([`${input}:a`], [STEREO, ...filters, ...exactLength(length)], 'effect')]
}

/** The sting at the start and the sound where the opening gives way to the body. */
export function addSoundEffects(frame: CompileFrame): string[] {
  if (!frame.job.sfxEnabled) return []
  const { hookEndSec, totalSec } = frame.timeline
  const intro = frame.template.mode === 'sales' ? 'intro-sales' : 'intro-news'
  const effects = addEffect(frame, intro, ['volume=-8dB'])
  if (hookEndSec <= 0.5 || totalSec - hookEndSec <= 0.8) return effects
  const delay = Math.round(hookEndSec * 1000)
  return [...effects, ...addEffect(frame, 'transition', ['volume=-10dB', `adelay=${delay}|${delay}`])]
}

/**
 * Mixes everything into the finished sound. The loudness of the narration is set before the mixer: behind it,
 * the music would swell in every pause. Only where no scene has a sound is the music itself brought up.
 */
export function mixSound(
  frame: CompileFrame,
  narration: string,
  others: readonly string[],
  isNarrationSilent: boolean,
): void {
  const { graph, variation } = frame
  const end = [...exactLength(fmtDur(frame.timeline.totalSec)), ...(variation?.sound ?? [])]
  if (others.length === 0) {
    graph.chain([narration], [...EVEN_LOUDNESS, ...end], [SOUND])
    return
  }
  const voice = isNarrationSilent ? narration : graph.apply([narration], EVEN_LOUDNESS, 'voice')
  const inputs = [voice, ...others]
  const mixer = `amix=inputs=${inputs.length}:duration=first:dropout_transition=0:normalize=0`
  const level = isNarrationSilent ? EVEN_LOUDNESS : [LIMIT, STEREO]
  graph.chain(inputs, [mixer, ...level, ...end], [SOUND])
}
