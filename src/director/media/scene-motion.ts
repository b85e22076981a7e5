import {
  getTemplateById,
  type MediaAsset,
  type MotionStyle,
  type Scene,
  type ScenePhase,
} from '../../shared/index.ts'

/** What the model may ask for; "static_clean" is left to the user. */
export const DIRECTOR_MOTIONS: readonly MotionStyle[] = [
  'blur_3zone',
  'full_bleed_kenburns',
  'horizontal_pan',
  'split_vertical_collage',
  'split_horizontal_async',
  'punch_in',
]
const NEWS_CLIP_MOTIONS: readonly MotionStyle[] = ['blur_3zone', 'full_bleed_kenburns', 'horizontal_pan']
const SINGLE_PICTURE_CYCLE: readonly MotionStyle[] = ['full_bleed_kenburns', 'horizontal_pan', 'blur_3zone']

type Medium = Pick<MediaAsset, 'kind'> & Partial<Pick<MediaAsset, 'width' | 'height'>>

/** How a scene's medium moves; the wish counts only where template and medium allow it. */
export function resolveSceneMotion(
  primary: Medium | undefined,
  secondary: Medium | undefined,
  templateId: string,
  phase: ScenePhase,
  wish?: unknown,
): MotionStyle {
  if (templateId === 'sales_split_shin') return 'split_horizontal_async'
  if (templateId === 'sales_blue_map' && phase === 'hook') return 'punch_in'
  const template = getTemplateById(templateId)
  const wished = (allowed: readonly MotionStyle[]) => allowed.find((motion) => motion === wish)

  if (template.mode === 'news') {
    const fitting = isTall(primary) ? 'full_bleed_kenburns' : 'blur_3zone'
    return primary?.kind === 'image' ? fitting : (wished(NEWS_CLIP_MOTIONS) ?? fitting)
  }
  const motion = wished(DIRECTOR_MOTIONS)
  const needsSecond = motion === 'split_vertical_collage' || motion === 'split_horizontal_async'
  return motion && (secondary || !needsSecond) ? motion : template.defaultMotionStyle
}

/** A script on a single picture moves it differently from scene to scene. */
export function assignSingleAssetMotionVariety(
  scenes: readonly Scene[],
  assets: readonly MediaAsset[],
  templateId: string,
): Scene[] {
  const isSinglePicture = assets.length === 1 && assets[0]!.kind === 'image'
  if (templateId === 'sales_split_shin' || !isSinglePicture) return [...scenes]
  return scenes.map((scene, position) =>
    position === 0 || scene.phase === 'hook'
      ? scene
      : { ...scene, motionStyle: SINGLE_PICTURE_CYCLE[(position - 1) % SINGLE_PICTURE_CYCLE.length]! },
  )
}

function isTall(medium: Medium | undefined): boolean {
  const { width = 0, height = 0 } = medium ?? {}
  return width > 0 && height > 0 && height >= width * 1.15
}
