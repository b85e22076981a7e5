import type { InputSourceMode, ScenePhase, SubtitleCue } from '../../../shared/index.ts'

/** Lines come a little early and stay a little longer than they are spoken, in seconds. */
const EARLY_SEC = 0.04
const LATE_SEC = 0.14

/** The line that shows at a moment of a demo film; where two overlap, the earlier one. */
export const findActiveDemoCue = (
  cues: readonly SubtitleCue[] | undefined,
  timeSec: number,
): SubtitleCue | undefined =>
  cues?.find((cue) => timeSec >= cue.startSec - EARLY_SEC && timeSec <= cue.endSec + LATE_SEC)

/** The phase of the scene that a line belongs to, which decides where it stands. */
export function resolveDemoPhase(
  mode: InputSourceMode,
  cue: Pick<SubtitleCue, 'sceneId'>,
  cues: readonly SubtitleCue[],
): ScenePhase {
  const isHook = mode === 'video' || cue.sceneId === 'demo-a-1' || cue.sceneId === cues[0]?.sceneId
  return isHook ? 'hook' : 'body'
}
