import {
  getDefaultHookLayoutForTemplate,
  getDualStackSpecForTemplate,
  layOutMedia,
  type MediaKind,
  resolveSceneMediaParams,
} from '../../shared/index.ts'
import { customBackdrop } from './backdrop-pictures.ts'
import { playsStraight } from './clip-reading.ts'
import { isImageAsset } from './image-motion.ts'
import { composeMedia } from './media-layout.ts'
import type { Picture } from './pictures.ts'
import { addOverlayInput, allowsFadeDeck, finishPicture } from './scene-finish.ts'
import { addPrimaryMedium, type SceneSource } from './scene-source.ts'
import type { Shot } from './shot.ts'
import { composeSoundbiteFrame } from './soundbite-frame.ts'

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

/** Composes a scene from its medium, as the stage shows it. */
function compose(shot: Shot, source: SceneSource): Picture {
  const { template, stage, scene, input, job, look } = shot
  if (source.isMissing && !shot.files.exists(scene.secondaryMediaPath)) {
    return composeWithoutMedium(shot, source)
  }
  const isDualStack = getDualStackSpecForTemplate(template.id) !== null
  if (look === 'clean_soundbite' && !isDualStack && !SPLIT_STYLES.has(scene.motionStyle)) {
    return composeSoundbiteFrame(shot, source.picture)
  }
  const wantsBackdrop = replacesLook(shot) && !isDualStack
  const { foreground, backdrop } = wantsBackdrop
    ? customBackdrop(shot, source.picture)
    : { foreground: source.picture, backdrop: undefined }
  const params = resolveSceneMediaParams(scene, {
    aspectRatio: stage.aspectRatio,
    templateId: template.id,
    hookLayout: job.newsVisualConfig?.hookLayout ?? getDefaultHookLayoutForTemplate(template.id),
    // A backdrop whose file is gone changes nothing.
    customOverlay: wantsBackdrop && !backdrop ? undefined : job.customOverlay,
  })
  const secondary = {
    width: 0,
    height: 0,
    isVideo: scene.secondaryMediaPath
      ? !isImageAsset(scene.secondaryMediaPath, input.secondaryKind)
      : source.picture.kind === 'clip',
  }
  const layout = layOutMedia(
    {
      stage,
      primary: { width: source.width, height: source.height, isVideo: source.picture.kind === 'clip' },
      secondary,
      motionStyle: scene.motionStyle,
      sceneIndex: shot.index,
      hasBackdrop: backdrop !== undefined,
    },
    params,
  )
  return composeMedia(shot, foreground, layout, backdrop)
}

/** Builds the picture of one scene; answers its label, and the input that has the sound of its clip too. */
export function composeScene(shot: Shot): { picture: string; soundInput: number | undefined } {
  const source = addPrimaryMedium(shot)
  const overlayInput = addOverlayInput(shot)
  const picture = finishPicture(shot, compose(shot, source), overlayInput)
  return { picture, soundInput: source.soundInput }
}
