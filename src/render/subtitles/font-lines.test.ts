import { join } from 'node:path'
import { expect, it } from 'vitest'
import { SUBTITLE_FONT_FAMILIES, SUBTITLE_FONT_LINES } from '../../shared/index.ts'
import { readFontLineHeight } from './font-lines.ts'

const resources = join(import.meta.dirname, '../../../resources')

it.each([
  ...[...SUBTITLE_FONT_FAMILIES].map(([file, family]): [string, number] => {
    const { above, below } = SUBTITLE_FONT_LINES[family]!
    return [`fonts/${file}`, above + below]
  }),
  ['audio/bgm.json', 1],
])('the lines of %s are %d letter sizes high', async (file, height) => {
  expect(await readFontLineHeight(join(resources, file))).toBeCloseTo(height, 2)
})
