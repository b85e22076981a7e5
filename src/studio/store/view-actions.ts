import { clamp } from '../../shared/index.ts'
import type { Change } from './action-row.ts'
import type { InspectorTab, SideColumn, StageTarget, StudioState } from './state.ts'

/** An action that stores what it is given in one field. */
export const into =
  <Field extends keyof StudioState>(field: Field) =>
  (_state: StudioState, value: StudioState[Field]): Change =>
    ({ [field]: value }) as Partial<StudioState>

const FOLDED = { sources: 'sourcePanelCollapsed', inspector: 'inspectorCollapsed' } as const

/** Whether a side column shows only its rail. */
export const isFolded = (state: StudioState, column: SideColumn): boolean =>
  state.windowFit.isNarrow ? state.loneColumn !== column : state[FOLDED[column]]

/** Folds or opens a side column. A narrow window leaves alone how she likes a wide one. */
function foldColumn(state: StudioState, column: SideColumn, folds: boolean): Change {
  const { isNarrow } = state.windowFit
  const change = isNarrow ? {} : { [FOLDED[column]]: folds }
  if (!folds) return { ...change, loneColumn: column }
  return isNarrow && state.loneColumn === column ? { loneColumn: null } : change
}

/** An action that folds a side column or opens it. */
export const fold =
  (column: SideColumn) =>
  (state: StudioState, folds: boolean): Change =>
    foldColumn(state, column, folds)

/** An action that opens a folded side column and folds an open one. */
export const turnOver =
  (column: SideColumn) =>
  (state: StudioState): Change =>
    foldColumn(state, column, !isFolded(state, column))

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
    ...foldColumn(state, 'inspector', false),
  }
}
