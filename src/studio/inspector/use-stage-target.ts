import { type RefObject, useEffect, useState } from 'react'
import { type StageTarget, useLumetraStore } from '../store/index.ts'
import { type InspectorSection, SECTION_OF_TARGET } from './stage-targets.ts'

/** How long a picked section stays marked, in milliseconds. */
const MARKED_FOR = 1600

/**
 * Leads the user from a click on the stage to the field that changes what she clicked: its section opens, scrolls
 * into view and stays marked for a moment, and the cursor stands there. Answers the target to be marked.
 */
export function useStageTarget(
  body: RefObject<HTMLElement | null>,
  openSection: (section: InspectorSection) => void,
): StageTarget | null {
  const target = useLumetraStore((studio) => studio.selectedStageTarget)
  const tick = useLumetraStore((studio) => studio.stageSelectionTick)
  const [marked, setMarked] = useState<{ target: StageTarget } | null>(null)

  // biome-ignore lint/correctness/useExhaustiveDependencies: each pick counts, also of the same target
  useEffect(() => {
    if (!target) return
    const section = SECTION_OF_TARGET[target]
    if (section) openSection(section)
    setMarked({ target })
  }, [target, tick])

  useEffect(() => {
    if (!marked) return
    // The section was opened and marked in one update, so its fields are there by now.
    body.current
      ?.querySelector(`[data-stage-section~="${marked.target}"]`)
      ?.scrollIntoView({ behavior: 'smooth', block: 'nearest' })
    // A press may become a drag, after which the keys belong to the stage; only its click leads into the field.
    if (!document.querySelector('.stage [data-stage-target]:active')) {
      body.current
        ?.querySelector<HTMLElement>(`[data-stage-field="${marked.target}"]`)
        ?.focus({ preventScroll: true })
    }
    const timer = setTimeout(() => setMarked(null), MARKED_FOR)
    return () => clearTimeout(timer)
  }, [marked, body])
  return marked?.target ?? null
}
