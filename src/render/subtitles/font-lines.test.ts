import { join } from 'node:path'
import { expect, it } from 'vitest'
import { readFontLineHeight } from './font-lines.ts'

const resources = join(import.meta.dirname, '../../../resources')

it.each([
  ['fonts/Montserrat-Bold.ttf', 1.562],
  ['fonts/Roboto-Bold.ttf', 1.2],
  ['audio/bgm.json', 1],
])('the lines of %s are %d letter sizes high', async (file, height) => {
  expect(await readFontLineHeight(join(resources, file))).toBeCloseTo(height, 3)
})
