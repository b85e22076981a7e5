import type { InputSourceMode, Scene } from '../records/index.ts'
import { DUAL_STACK_ZOOM_FACTOR } from './aspect-ratios.ts'

/** How closely the two halves of a two-panel template show their pictures. */
export interface DualStackSpec {
  mode: 'equal' | 'top_zoom' | 'bottom_zoom'
  topZoom: number
  bottomZoom: number
}

/** Templates whose own panels leave no room for a fade over the picture. */
const TEMPLATES_WITHOUT_FADE_DECK = new Set([
  'news_headline_top',
  'news_vtv_broadcast',
  'news_editorial_card',
])

/** The two-panel layout of a template, or null for a template with one picture. */
export function getDualStackSpecForTemplate(templateId: string): DualStackSpec | null {
  switch (templateId) {
    case 'news_dual_stack_equal':
      return { mode: 'equal', topZoom: 1, bottomZoom: 1 }
    case 'news_dual_stack_top_zoom':
      return { mode: 'top_zoom', topZoom: DUAL_STACK_ZOOM_FACTOR, bottomZoom: 1 }
    case 'news_dual_stack_bottom_zoom':
      return { mode: 'bottom_zoom', topZoom: 1, bottomZoom: DUAL_STACK_ZOOM_FACTOR }
    default:
      return null
  }
}

/** Whether a template shows two pictures at once. */
export function isDualStackTemplate(templateId: string): boolean {
  return getDualStackSpecForTemplate(templateId) !== null
}

/** Whether a bottom fade deck may lie over a scene; phase 1 means that it is drawn in the hook look. */
export function shouldOverlayBottomFadeDeckForTemplate(templateId: string, isPhase1: boolean): boolean {
  if (TEMPLATES_WITHOUT_FADE_DECK.has(templateId) || isDualStackTemplate(templateId)) return false
  return templateId !== 'news_dantri' || isPhase1
}

/** Whether an article project still shows nothing but the automatic previews of its pictures. */
export function isPureArticleMediaPreviewScenes(state: {
  isDemoProject: boolean
  inputSourceMode: InputSourceMode
  scenes: readonly Pick<Scene, 'id' | 'ttsSpokenText' | 'isSoundbite'>[]
}): boolean {
  return (
    !state.isDemoProject &&
    state.inputSourceMode === 'article' &&
    state.scenes.length > 0 &&
    state.scenes.every(
      (scene) => scene.id.startsWith('art-prev-') && !scene.ttsSpokenText?.trim() && !scene.isSoundbite,
    )
  )
}
