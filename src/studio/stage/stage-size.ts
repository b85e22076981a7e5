/** A size in screen pixels. */
export interface PixelSize {
  width: number
  height: number
}

/** Room between the stage and the edges around it, on both sides together. */
const MARGIN = 20

/** How large the stage stands in the room that it has; above 100 % it reaches beyond. */
export function fitStage(room: PixelSize, aspect: number, zoomPercent: number): PixelSize {
  const width = Math.max(240, room.width - MARGIN)
  const height = Math.max(180, room.height - MARGIN)
  const fit = Math.max(140, Math.min(height, width / aspect))
  const stageHeight = Math.max(120, Math.round((fit * zoomPercent) / 100))
  return { width: Math.max(120, Math.round(stageHeight * aspect)), height: stageHeight }
}

/** Where the stage stands in its room, in whole pixels; a larger one reaches beyond on both sides. */
export const centreStage = (stage: PixelSize, room: PixelSize): { left: number; top: number } => ({
  left: Math.floor((room.width - stage.width) / 2),
  top: Math.floor((room.height - stage.height) / 2),
})
