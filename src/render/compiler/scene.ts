import { getDualStackSpecForTemplate } from '../../shared/index.ts'
import { customBackdrop } from './backdrop-pictures.ts'
import { composeByMotionStyle } from './body-layouts.ts'
import { composeDualStack } from './dual-stack.ts'
import { composeOpening, OPENING_TEMPLATES } from './opening-layouts.ts'
import type { Picture } from './pictures.ts'
import { addOverlayInput, allowsFadeDeck, finishPicture } from './scene-finish.ts'
import { addSceneSound, type SceneSound } from './scene-sound.ts'
import { addPrimaryMedium, type SceneSource } from './scene-source.ts'
import type { Shot } from './shot.ts'
import { composeSoundbiteFrame } from './soundbite-frame.ts'
import { TEMPLATE_LAYOUTS } from './template-layouts.ts'

/** The labels of a finished scene. */
export interface ComposedScene extends SceneSound {
  picture: string
}

const SPLIT_STYLES = new Set(['split_horizontal_async', 'split_vertical_collage'])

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
  if (source.input.isSynthetic && !shot.files.exists(shot.scene.secondaryMediaPath)) {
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

/** Builds the picture and the sound of one scene. */
export function composeScene(shot: Shot): ComposedScene {
  const source = addPrimaryMedium(shot)
  const overlayInput = addOverlayInput(shot)
  const picture = finishPicture(shot, compose(shot, source), overlayInput)
  return { picture, ...addSceneSound(shot, source) }
}
