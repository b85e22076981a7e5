import type { DragEvent } from 'react'
import type { MediaAsset } from '../../../shared/index.ts'

/** Marks a picture of the bin among everything else that may be dragged over the window. */
const ASSET_TYPE = 'application/x-lumetra-asset'

export type DraggedPicture = Pick<MediaAsset, 'id' | 'path' | 'name'>

export function startPictureDrag(event: DragEvent, { id, path, name }: DraggedPicture): void {
  event.dataTransfer.setData(ASSET_TYPE, JSON.stringify({ id, path, name }))
  event.dataTransfer.effectAllowed = 'copy'
}

/** Welcomes a picture of the bin, and nothing else. */
export function takesPicture(event: DragEvent): boolean {
  if (!event.dataTransfer.types.includes(ASSET_TYPE)) return false
  event.preventDefault()
  // The frame below would refuse it.
  event.stopPropagation()
  event.dataTransfer.dropEffect = 'copy'
  return true
}

/** The picture that was dropped; none when its text is no picture of the bin. */
export function readDroppedPicture(event: DragEvent): DraggedPicture | null {
  try {
    const { id = '', path, name } = JSON.parse(event.dataTransfer.getData(ASSET_TYPE))
    return path ? { id, path, name: name || 'Ảnh đã chọn' } : null
  } catch {
    return null
  }
}
