import { getEscapedWindowsFontPath, resolveMultilingualFontForText } from '../../host/index.ts'
import type { CompileFrame } from './frame.ts'

/** The font option of a drawn text: a bold font that has the letters of this text. */
export function fontOption(frame: CompileFrame, plainText: string): string {
  const { fontPath } = resolveMultilingualFontForText(plainText, true)
  const name = frame.job.workDir ? frame.files.nameOf(fontPath) : fontPath
  // A short link needs no escaping; a full path may hold letters that a filter can't read.
  return `fontfile='${name === fontPath ? getEscapedWindowsFontPath(true, plainText) : name}'`
}
