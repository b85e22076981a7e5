import { type DragEvent, useState } from 'react'
import { useLumetraStore } from '../store/index.ts'

/** A type of its own: dropped into a text field, plain text would be written there. */
const SCENE_TYPE = 'application/x-lumetra-scene'

interface CardDrag {
  from: number
  /** The card under the pointer. */
  over: number | null
}

/** Lets cards be dragged to another place; answers what a card needs for it. */
export function useCardOrder() {
  const [drag, setDrag] = useState<CardDrag | null>(null)
  // The same functions at every drawing, or each step would draw all cards anew.
  const [handlers] = useState(() => ({
    onDragStart(event: DragEvent, index: number) {
      event.dataTransfer.setData(SCENE_TYPE, String(index))
      event.dataTransfer.effectAllowed = 'move'
      setDrag({ from: index, over: null })
    },
    onDragOver(event: DragEvent, index: number) {
      if (!event.dataTransfer.types.includes(SCENE_TYPE)) return
      event.preventDefault()
      // The window around takes files only.
      event.stopPropagation()
      event.dataTransfer.dropEffect = 'move'
      setDrag((now) => (now && now.over !== index ? { ...now, over: index } : now))
    },
    onDragLeave: (index: number) => setDrag((now) => (now?.over === index ? { ...now, over: null } : now)),
    onDrop(event: DragEvent, index: number) {
      if (!event.dataTransfer.types.includes(SCENE_TYPE)) return
      event.preventDefault()
      event.stopPropagation()
      useLumetraStore.getState().reorderScene(Number(event.dataTransfer.getData(SCENE_TYPE)), index)
      setDrag(null)
    },
    onDragEnd: () => setDrag(null),
  }))
  return { handlers, targetIndex: drag && drag.over !== drag.from ? drag.over : null }
}

export type CardOrder = ReturnType<typeof useCardOrder>['handlers']
