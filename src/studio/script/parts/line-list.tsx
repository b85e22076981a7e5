import { Plus } from 'lucide-react'
import { type ComponentType, type MouseEvent, useEffect, useRef } from 'react'
import { useLumetraStore } from '../../store/index.ts'
import { Button, Icon } from '../../ui/index.ts'
import type { LineProps } from './line-parts.tsx'

const CONTROLS = 'button, input, textarea, select, label, a, [data-own-press]'

/** Selects a line that is pressed beside its controls. */
export function selectPressedLine(event: MouseEvent, sceneId: string): void {
  const { selectScene } = useLumetraStore.getState()
  if (event.target instanceof Element && !event.target.closest(CONTROLS)) selectScene(sceneId)
}

/** All lines of the script, from the selected one on, with a button for one more. */
export function LineList({
  Line,
  more,
  newId,
  canDelete,
  onAdd,
}: {
  Line: ComponentType<LineProps>
  more: string
  /** The line that was just added. */
  newId: string
  /** More than the last line is left. */
  canDelete: boolean
  onAdd: () => void
}) {
  const scenes = useLumetraStore((studio) => studio.scenes)
  const selectedId = useLumetraStore((studio) => studio.selectedSceneId)
  const list = useRef<HTMLOListElement>(null)
  useEffect(() => {
    list.current?.querySelector('.is-selected:not(:first-child)')?.scrollIntoView({ block: 'center' })
  }, [])
  return (
    <>
      <ol className="script-lines" ref={list}>
        {scenes.map((scene, place) => (
          <Line
            key={scene.id}
            scene={scene}
            place={place}
            isSelected={scene.id === selectedId}
            isNew={scene.id === newId}
            canDelete={canDelete}
          />
        ))}
      </ol>
      <Button kind="dashed" wide onClick={onAdd}>
        <Icon icon={Plus} /> {more}
      </Button>
    </>
  )
}
