import { clamp } from '../../shared/index.ts'
import type { Change } from './action-row.ts'
import type { InspectorTab, StageTarget, StudioState } from './state.ts'

/** An action that stores what it is given in one field. */
export const into =
  <Field extends keyof StudioState>(field: Field) =>
  (_state: StudioState, value: StudioState[Field]): Change =>
    ({ [field]: value }) as Partial<StudioState>

/** An action that turns a flag over. */
export const turnOver =
  (field: 'sourcePanelCollapsed' | 'inspectorCollapsed' | 'isPlaying') =>
  (state: StudioState): Change => ({ [field]: !state[field] })

/** A zoom in whole steps within its limits. */
export const zoomWithin = (value: number, min: number, max: number): number =>
  clamp(Math.round(Number(value) || 0), min, max)

/** Where the inspector holds the fields of what was clicked on the stage. */
function resolveInspectorTabForStageTarget(target: StageTarget): InspectorTab {
  return target === 'background' || target === 'scene_media' ? 'template' : 'graphics'
}

/** Selects something on the stage and opens the inspector where it can be changed. */
export function selectStageTarget(state: StudioState, target: StageTarget | null): Change {
  const selection = { selectedStageTarget: target, stageSelectionTick: state.stageSelectionTick + 1 }
  if (!target) return selection
  return {
    ...selection,
    activeInspectorTab: resolveInspectorTabForStageTarget(target),
    inspectorCollapsed: false,
  }
}
