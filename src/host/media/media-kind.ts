import type { MediaKind } from '../../shared/index.ts'

export const IMAGE_EXT_REGEX = /\.(png|jpe?g|webp|gif|bmp)$/i
export const AUDIO_EXT_REGEX = /\.(mp3|wav|m4a|aac|ogg|flac)$/i

/** What a file seems to be by its name alone. */
export function inferMediaKind(file: string): MediaKind {
  if (IMAGE_EXT_REGEX.test(file)) return 'image'
  return AUDIO_EXT_REGEX.test(file) ? 'audio' : 'video'
}
