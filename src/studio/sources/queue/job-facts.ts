import {
  buildLocalMediaUrl,
  buildRemoteThumbUrl,
  type InputSourceMode,
  isVideoPath,
  type QueueJob,
  type QueueJobStatus,
  resolveJobWorkspaceMode,
} from '../../../shared/index.ts'
import { CHANGED_SINCE_FILM, LAST_FILM_IS_SMALL } from '../../store/index.ts'
import type { BadgeProps } from '../../ui/index.ts'

/** A text in Vietnamese and English. */
export type Words = readonly [vi: string, en: string]

export interface JobFact {
  words: Words
  tone?: 'ok' | 'warn'
}

const badges: Record<QueueJobStatus, { words: Words; tone?: BadgeProps['tone'] }> = {
  idle: { words: ['CHỜ', 'QUEUED'] },
  analyzing: { words: ['VIẾT KB', 'SCRIPT'], tone: 'accent' },
  synthesizing: { words: ['LỒNG TIẾNG', 'VOICE'], tone: 'info' },
  rendering: { words: ['RENDER', 'RENDER'], tone: 'warn' },
  done: { words: ['XONG', 'DONE'], tone: 'ok' },
  error: { words: ['LỖI', 'ERROR'], tone: 'error' },
}

const IN_ENGLISH: Readonly<Record<string, string>> = {
  [CHANGED_SINCE_FILM]: 'Edited since the last export — ready to export again',
  [LAST_FILM_IS_SMALL]: 'The last film is 720P — tick to export again',
}

/** What a job's message says; those of the back end have one language. */
export const progressWords = (message: string): Words => [message, IN_ENGLISH[message] ?? message]

/** Word and colour of a job's state. */
export const statusBadgeMeta = (status: QueueJobStatus) => badges[status] ?? badges.idle

/** From this many characters on, a text counts as an article. */
const articleLength = 80

/** What is known of a job's source. */
export function describeSource(job: QueueJob): JobFact {
  if (job.mediaDurationSec) {
    const length = `${job.mediaDurationSec.toFixed(1)}s`
    return { words: [length, length] }
  }
  const bundle = job.harvestedBundle?.ok ? job.harvestedBundle : undefined
  if (bundle?.assets.length) {
    const count = bundle.assets.length
    return { words: [`Đã tải · ${count} ảnh`, `Fetched · ${count} photos`], tone: 'ok' }
  }
  const characters = (bundle ? bundle.cleanBodyText : (job.topicOrOffer ?? '')).length
  const isArticle = resolveJobWorkspaceMode(job) === 'article'
  // Of a text that she pasted, however short, there is nothing to fetch.
  if (characters >= articleLength || (isArticle && job.sourceType === 'topic')) {
    return { words: [`Bài gốc · ${characters} kt`, `Source · ${characters} ch`], tone: 'ok' }
  }
  if (isArticle) return { words: ['CHƯA TẢI', 'NOT FETCHED'] }
  const { sourceType, addedAssets = [] } = job
  const isOfPhotos =
    sourceType !== 'url' && addedAssets.length > 0 && addedAssets.every(({ kind }) => kind === 'image')
  return { words: isOfPhotos ? ['ẢNH', 'PHOTOS'] : ['VIDEO', 'VIDEO'] }
}

/** How far a job's script is. */
export function describeScript(job: QueueJob): JobFact {
  const scenes = job.snapshot?.scenes ?? []
  const isVideo = resolveJobWorkspaceMode(job) === 'video'
  const hasOriginal = isVideo && scenes.some((scene) => scene.isSoundbite)
  if (!hasOriginal && !scenes.some((scene) => scene.ttsSpokenText.trim())) {
    return { words: ['Chưa viết KB', 'No script yet'], tone: 'warn' }
  }
  if (hasOriginal) return { words: ['KB: Mở đầu + Video gốc', 'Script: Hook + Original'], tone: 'ok' }
  const lines = scenes.length
  if (isVideo) return { words: [`KB: ${lines} câu`, `Script: ${lines} lines`], tone: 'ok' }
  const pictures = scenes.filter((scene) => scene.mediaPath?.trim()).length
  return {
    words: [
      `KB: ${lines} câu (${pictures}/${lines} ảnh)`,
      `Script: ${lines} lines (${pictures}/${lines} img)`,
    ],
    tone: 'ok',
  }
}

/** The address of a job's small picture, and whether it is a clip; null when there is none. */
export function findThumbnail(
  job: QueueJob,
  mode: InputSourceMode,
): { address: string; isVideo: boolean } | null {
  if (mode === 'video' && job.sourceType === 'files' && job.sourceInput) {
    return { address: buildLocalMediaUrl(job.sourceInput), isVideo: job.mediaKind !== 'image' }
  }
  const path =
    job.snapshot?.scenes.find((scene) => scene.mediaPath)?.mediaPath ??
    job.harvestedBundle?.assets.find((asset) => asset.kind === 'image')?.path
  const address = path ? buildLocalMediaUrl(path) : buildRemoteThumbUrl(job.thumbnailUrl)
  return address ? { address, isVideo: isVideoPath(path) } : null
}
