import type { CompileFrame } from './frame.ts'

/** One thing that lies over the whole film: reads the film under one label and writes it under another. */
export type FilmStep = (film: string, to: string) => void

/** The label of the finished film. */
export const FILM = 'vout'

/** Runs the steps in their order; the last one writes the finished film. */
export function layOverFilm(
  { graph }: CompileFrame,
  join: (to: string) => void,
  steps: readonly FilmStep[],
): void {
  const labels = steps.map(() => graph.newLabel('film'))
  join(labels[0] ?? FILM)
  steps.forEach((step, index) => {
    step(labels[index]!, labels[index + 1] ?? FILM)
  })
}
