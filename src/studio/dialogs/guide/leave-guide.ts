/*
 * Gives the guide's buttons one way out: each method changes the store so that the target shows
 * and the guide's flag is cleared.
 */
import type { InputSourceMode } from '../../../shared/index.ts'
import { type InspectorTab, useLumetraStore } from '../../store/index.ts'

/** Closes the guide and goes to the place that it speaks of. */
export const leaveFor = {
  mode(mode: InputSourceMode) {
    // Read through getState and not through the hook, so that click handlers can call this outside
    // of rendering.
    const studio = useLumetraStore.getState()
    studio.setInputSourceMode(mode)
    studio.setSourcePanelCollapsed(false)
    studio.setGuideModalOpen(false)
  },
  inspectorTab(tab: InspectorTab) {
    const studio = useLumetraStore.getState()
    studio.setInspectorCollapsed(false)
    studio.setActiveInspectorTab(tab)
    studio.setGuideModalOpen(false)
  },
  dialog(dialog: 'keys' | 'dictionary' | 'terms') {
    const studio = useLumetraStore.getState()
    studio.setGuideModalOpen(false)
    if (dialog === 'keys') studio.setApiModalOpen(true)
    if (dialog === 'dictionary') studio.setPronunciationDictOpen(true)
    if (dialog === 'terms') studio.setLegalModalOpen(true)
  },
}
