import { type DirectorRequest, isDualStackTemplate, type MediaAsset } from '../../shared/index.ts'

/** A clip must be longer than this to carry a scene. */
const SHORTEST_USABLE_CLIP_SEC = 0.4

/** What a request's scenes may show: pictures and clips of a video source, only pictures of an article. */
export function sceneMediaOf(request: Partial<DirectorRequest>): MediaAsset[] {
  const isVideo = request.inputSourceMode === 'video'
  return (request.assets ?? []).filter(({ kind }) => kind === 'image' || (isVideo && kind === 'video'))
}

/** The media that are clips long enough for a scene, in their order. */
export function usableClips(media: readonly MediaAsset[]): MediaAsset[] {
  return media.filter(
    (medium) => medium.kind === 'video' && Number(medium.duration) > SHORTEST_USABLE_CLIP_SEC,
  )
}

/** The medium in the second frame of a template that shows two; positions go round the list. */
export function secondMediumShown(
  templateId: string,
  media: readonly MediaAsset[],
  position: number,
): MediaAsset | undefined {
  const showsTwo = templateId === 'sales_split_shin' || isDualStackTemplate(templateId)
  return showsTwo && media.length > 1 ? media[position % media.length] : undefined
}
