import { fixed } from '../filter-text.ts'
import type { FilmStep } from './film.ts'
import type { CompileFrame } from './frame.ts'

/** Filters that make one render of a project slightly different from the next, too little to be noticed. */
export interface OutputVariation {
  picture: string[]
  sound: string[]
}

/** Draws the differences; once for a film, or its parts would differ from each other. */
export function drawVariation(): OutputVariation {
  const near = (start: number, range: number) => fixed(start + range * Math.random(), 4)
  const colors = [
    `contrast=${near(1.004, 0.004)}`,
    `saturation=${near(1.004, 0.005)}`,
    `brightness=${near(0.001, 0.001)}`,
    `gamma=${near(1.002, 0.003)}`,
  ]
  const frequency = Math.round(850 + 600 * Math.random())
  return {
    picture: [`eq=${colors.join(':')}`],
    sound: ['highpass=f=30', `equalizer=f=${frequency}:t=q:w=1:g=${fixed(0.35 + 0.3 * Math.random(), 2)}`],
  }
}

/** Lays the differences of the picture over the film. */
export function pictureVariationSteps({ variation, stage, graph }: CompileFrame): FilmStep[] {
  if (!variation) return []
  const filters = [
    'scale=iw+4:ih+4:flags=bicubic',
    `crop=${stage.width}:${stage.height}`,
    ...variation.picture,
    'format=yuv420p,setsar=1',
  ]
  return [(film, to) => graph.chain([film], filters, [to])]
}

/** Fresh notes in the file, and none of those that the sources carried. */
export function metadataVariationArguments(now = new Date()): string[] {
  const part = () =>
    Math.floor(Math.random() * 2 ** 32)
      .toString(16)
      .padStart(8, '0')
  const id = `${now.getTime().toString(16)}-${part()}-${part()}`.toUpperCase()
  return [
    ...['-map_metadata', '-1', '-map_chapters', '-1', '-write_tmcd', '0'],
    ...['-metadata', `comment=${id}`, '-metadata', `creation_time=${now.toISOString()}`],
  ]
}
