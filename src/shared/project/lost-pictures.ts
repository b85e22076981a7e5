import { hasAnyVisualBackgroundSource } from '../backdrop/custom-overlay.ts'
import type { DirectorResult, Project } from '../records/index.ts'
import { withoutStudioChoices } from './studio-choices.ts'

/** What the user reads when nobody answered the searches for pictures. */
export const PICTURES_UNREACHABLE = {
  vi: 'Không tìm được ảnh vì mất kết nối mạng.',
  en: "No pictures: the network can't be reached.",
} as const

/** Whether a new script shows nothing only because the network was gone. Over a backdrop of her own it needs no pictures. */
export function lostPictures(
  { isNetworkLost, scenes }: Pick<DirectorResult, 'isNetworkLost' | 'scenes'>,
  project: Partial<Project>,
): boolean {
  const hers = { ...project, ...withoutStudioChoices(project, ['customOverlay.background']) }
  return (
    isNetworkLost === true &&
    !scenes.some(({ mediaPath }) => mediaPath?.trim()) &&
    !hasAnyVisualBackgroundSource(hers.customOverlay)
  )
}
