import { getSfxFilePath } from '../../host/index.ts'
import { planSoundEffects, type SoundEffect } from '../../shared/index.ts'
import { fmtDur } from '../filter-text.ts'
import type { CompileFrame } from './frame.ts'
import { exactLength, STEREO } from './scene-sound.ts'

/** The label of the finished sound. */
export const SOUND = 'aout'

const LIMIT = 'alimiter=limit=0.84:level=disabled'

/** Joins the sound of the scenes. */
export function addNarrationBus(frame: CompileFrame, sounds: readonly string[]): string {
  return frame.graph.apply(sounds, [`concat=n=${sounds.length}:v=0:a=1`], 'narration')
}

function addEffect(frame: CompileFrame, { name, levelDb, startSec }: SoundEffect): string[] {
  const path = getSfxFilePath(name)
  if (!path) return []
  const input = frame.graph.addInput('-i', frame.files.nameOf(path))
  const delay = Math.round(startSec * 1000)
  const filters = [`volume=${levelDb}dB`, ...(delay > 0 ? [`adelay=${delay}|${delay}`] : [])]
  const length = exactLength(fmtDur(frame.timeline.totalSec))
  return [frame.graph.apply([`${input}:a`], [STEREO, ...filters, ...length], 'effect')]
}

/** Adds the sound effects where the user wants them. */
export function addSoundEffects(frame: CompileFrame): string[] {
  if (!frame.job.sfxEnabled) return []
  const { hookEndSec, totalSec } = frame.timeline
  return planSoundEffects(frame.template, hookEndSec, totalSec).flatMap((effect) => addEffect(frame, effect))
}

/** Mixes everything into the finished sound. The narrations have their loudness already. */
export function mixSound(frame: CompileFrame, narration: string, others: readonly string[]): void {
  const { graph, variation } = frame
  const inputs = [narration, ...others]
  const mixer = `amix=inputs=${inputs.length}:duration=first:dropout_transition=0:normalize=0`
  const end = [...exactLength(fmtDur(frame.timeline.totalSec)), ...(variation?.sound ?? [])]
  graph.chain(inputs, [...(others.length > 0 ? [mixer] : []), LIMIT, STEREO, ...end], [SOUND])
}
