import { randomInt } from 'node:crypto'

/** Random letters and digits that keep ids and files of one moment apart. */
export const randomText = (length: number) =>
  Array.from({ length }, () => randomInt(36).toString(36)).join('')
