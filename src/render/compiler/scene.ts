import { getDualStackSpecForTemplate, type MediaKind } from '../../shared/index.ts'
import { customBackdrop } from './backdrop-pictures.ts'
import { composeByMotionStyle } from './body-layouts.ts'
import { playsStraight } from './clip-reading.ts'
import { composeDualStack } from './dual-stack.ts'
import { isImageAsset } from './image-motion.ts'
import { composeOpening, OPENING_TEMPLATES } from './opening-layouts.ts'
import type { Picture } from './pictures.ts'
import { addOverlayInput, allowsFadeDeck, finishPicture } from './scene-finish.ts'
import { addPrimaryMedium, type SceneSource } from './scene-source.ts'
import type { Shot } from './shot.ts'
import { composeSoundbiteFrame } from './soundbite-frame.ts'
import { TEMPLATE_LAYOUTS } from './template-layouts.ts'

/** The motion styles that show two pictures. */
const SPLIT_STYLES = new Set(['split_horizontal_async', 'split_vertical_collage'])

/** Shorter scenes are never cut inside. */
const LONG_SCENE_SEC = 10

/** Whether the picture of a scene may begin in its middle: no clip in it repeats, is slowed or runs beside another. */
export function canEnterLater(shot: Shot): boolean {
  const { scene, input, template, backdrop, files } = shot
  if (shot.durSec < LONG_SCENE_SEC || backdrop.medium?.isVideo) return false
  const isClip = (path: string | undefined, kind: MediaKind | undefined) =>
    files.exists(path) && !isImageAsset(path, kind)
  const showsTwo =
    SPLIT_STYLES.has(scene.motionStyle) ||
    template.id === 'sales_split_shin' ||
    getDualStackSpecForTemplate(template.id) !== null
  if (showsTwo && isClip(scene.secondaryMediaPath, input.secondaryKind)) return false
  return !isClip(scene.mediaPath, input.primaryKind) || (!showsTwo && playsStraight(shot))
}

/** Whether the project's backdrop takes the place of the template's own look in this scene. */
function replacesLook(shot: Shot): boolean {
  return shot.backdrop.isOverride || (shot.backdrop.isFadeDeck && !allowsFadeDeck(shot))
}

/** A scene with nothing to show: the backdrop alone, or the plain colour, but no empty window. */
function composeWithoutMedium(shot: Shot, source: SceneSource): Picture {
  const isBlur = shot.backdrop.background?.mode === 'blur'
  const { backdrop } = replacesLook(shot) && !isBlur ? customBackdrop(shot, source.picture) : {}
  if (!backdrop) return source.picture
  shot.graph.chain([source.picture.label], ['nullsink'], [])
  return backdrop
}

/** Chooses the one layout that composes a scene; the first that applies. */
function compose(shot: Shot, source: SceneSource): Picture {
  const { template, look } = shot
  if (source.isMissing && !shot.files.exists(shot.scene.secondaryMediaPath)) {
    return composeWithoutMedium(shot, source)
  }
  const dualStack = getDualStackSpecForTemplate(template.id)
  if (dualStack) return composeDualStack(shot, source.picture, dualStack)
  const isCleanSoundbite = look === 'clean_soundbite'
  if (isCleanSoundbite && !SPLIT_STYLES.has(shot.scene.motionStyle)) {
    return composeSoundbiteFrame(shot, source.picture)
  }

  const { foreground, backdrop } = replacesLook(shot)
    ? customBackdrop(shot, source.picture)
    : { foreground: source.picture, backdrop: undefined }
  const shown = { ...source, picture: foreground }
  const templateLayout = TEMPLATE_LAYOUTS.get(template.id)
  if (templateLayout && !isCleanSoundbite) return templateLayout(shot, shown, backdrop)
  if (OPENING_TEMPLATES.has(template.id) && look === 'hook') return composeOpening(shot, shown, backdrop)
  return composeByMotionStyle(shot, shown, backdrop)
}

/** Builds the picture of one scene; answers its label, and the input that has the sound of its clip too. */
export function composeScene(shot: Shot): { picture: string; soundInput: number | undefined } {
  const source = addPrimaryMedium(shot)
  const overlayInput = addOverlayInput(shot)
  const picture = finishPicture(shot, compose(shot, source), overlayInput)
  return { picture, soundInput: source.soundInput }
}
