import { hasAnyVisualBackgroundSource } from '../backdrop/custom-overlay.ts'
import type { DirectorResult, Project } from '../records/index.ts'
import { withoutStudioChoices } from './studio-choices.ts'

/** What the user reads when nobody answered the searches for pictures. */
export const PICTURES_UNREACHABLE = {
  vi: 'Không tìm được ảnh vì mất kết nối mạng.',
  en: "No pictures: the network can't be reached.",
} as const

/** Why a new script shows nothing, when the searches failed. Over a backdrop of her own it needs no pictures. */
export function lostPictures(
  { searchFailure, scenes }: Pick<DirectorResult, 'searchFailure' | 'scenes'>,
  project: Partial<Project>,
): string | undefined {
  const hers = { ...project, ...withoutStudioChoices(project, ['customOverlay.background']) }
  const showsSomething =
    scenes.some(({ mediaPath }) => mediaPath?.trim()) || hasAnyVisualBackgroundSource(hers.customOverlay)
  return showsSomething ? undefined : searchFailure
}
