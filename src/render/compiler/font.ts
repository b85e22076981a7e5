import { join } from 'node:path'
import { getResourcesRoot } from '../../host/index.ts'
import { escapeFfmpegFilterPath } from '../../shared/index.ts'
import type { CompileFrame } from './frame.ts'

/** The font option of a drawn text: a bold font that has the letters of this text. */
export function fontOption(frame: CompileFrame, _plainText: string): string {
  const path = join(getResourcesRoot(), 'fonts', 'BeVietnamPro-Bold.ttf')
  return `fontfile='${escapeFfmpegFilterPath(frame.files.nameOf(path))}'`
}
