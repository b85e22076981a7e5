import type { Scene, VideoTemplate } from '../records/index.ts'

/** The sound effects that come with the program. */
export const SOUND_EFFECTS = ['intro-news', 'intro-sales', 'transition'] as const

export type SoundEffectName = (typeof SOUND_EFFECTS)[number]

/** Where the files of the effects lie; a missing one is not heard. */
export type SoundEffectPaths = Partial<Record<SoundEffectName, string>>

export interface SoundEffect {
  name: SoundEffectName
  levelDb: number
  startSec: number
}

/** The index of the scene with which the body of a two-phase template begins; 0 without an opening before it. */
export function findBodyStart(
  { phases }: Pick<VideoTemplate, 'phases'>,
  scenes: readonly Pick<Scene, 'phase'>[],
): number {
  if (phases !== 2) return 0
  const follows = (index: number) => scenes[index - 1]?.phase === 'hook'
  return Math.max(
    0,
    scenes.findIndex(({ phase }, index) => phase === 'body' && follows(index)),
  )
}

/** The sting at the start and the sound where the opening gives way to the body. */
export function planSoundEffects(
  { mode }: Pick<VideoTemplate, 'mode'>,
  hookEndSec: number,
  totalSec: number,
): SoundEffect[] {
  const intro: SoundEffect = {
    name: mode === 'sales' ? 'intro-sales' : 'intro-news',
    levelDb: -8,
    startSec: 0,
  }
  if (hookEndSec <= 0.5 || totalSec - hookEndSec <= 0.8) return [intro]
  return [intro, { name: 'transition', levelDb: -10, startSec: hookEndSec }]
}
