import { expect, test } from 'vitest'
import { getFfmpegPath, runChild } from '../host/index.ts'
import { translateForOldFilter } from './drawn-colors.ts'

test.each(['#EF4444', '#FACC15', '#2563EB'])('%s arrives in the film as it was chosen', async (color) => {
  const box = `drawbox=t=fill:color=${translateForOldFilter(color)}`
  const read = `color=black:s=16x16:d=0.1,format=yuv420p,${box},scale=in_color_matrix=bt709,format=rgb24`
  const args = ['-v', 'error', '-f', 'lavfi', '-i', read, '-frames:v', '1', '-f', 'rawvideo', '-']
  const { stdout } = await runChild(getFfmpegPath(), args)
  const chosen = color.match(/[0-9A-F]{2}/g)!.map((pair) => Number.parseInt(pair, 16))
  for (const [at, value] of chosen.entries()) expect(Math.abs(stdout[at]! - value)).toBeLessThan(7)
})
