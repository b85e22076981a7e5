import { accent, bass, type DrumPattern, drums, echo, figure, type LayerWriter, pad } from './layers.ts'

export interface Layer {
  /** General MIDI program from 0; of a drum kit on channel 10. */
  program: number
  drums?: true
  /** Decibels against the leading layer; the mixer measures each layer and brings it there. */
  level: number
  pan: number
  room: number
  /** The layer plays where the arrangement is at least this full. */
  from: number
  write: LayerWriter
}

export interface TrackPlan {
  id: string
  name: string
  mood: string
  bpm: number
  swing?: number
  /** How the piece rises and falls. */
  arc: 'build' | 'wave' | 'steady'
  /** One chord a bar; the second row answers the first. */
  chords: string
  answer: string
  layers: Layer[]
}

/** `volume` is a fine tuning of the layer's usual level: 90 leaves it, every 5 less take away 1 dB. */
type Place = Partial<Pick<Layer, 'pan' | 'room' | 'from'>> & { volume?: number }

const layer = (
  program: number,
  write: LayerWriter,
  level: number,
  { volume = 90, ...place }: Place,
): Layer => ({
  program,
  write,
  level: level + (volume - 90) / 5,
  pan: 64,
  room: 40,
  from: 0,
  ...place,
})

/** Held chords of a pad or of strings. */
export const held = (program: number, centre: number, loudness: number, place: Place = {}) =>
  layer(program, pad(centre, loudness), -6, { room: 60, ...place })

/** A moving figure over the chord, one pattern a bar in turn. */
export const moving = (
  program: number,
  patterns: string,
  centre: number,
  loudness: number,
  place: Place = {},
  hold = 1,
) => layer(program, figure(patterns.split(' '), centre, loudness, hold), 0, place)

/** The bass; it stays in the middle and dry. */
export const low = (program: number, patterns: string, loudness: number, place: Place = {}, floor = 28) =>
  layer(program, bass(patterns.split(' '), floor, loudness), -5, { room: 8, ...place })

/** Long single notes behind everything else. */
export const far = (program: number, centre: number, loudness: number, place: Place = {}) =>
  layer(program, echo(centre, loudness), -8, { room: 90, from: 0.6, ...place })

/** A chord that marks each new section. */
export const mark = (program: number, centre: number, loudness: number, place: Place = {}) =>
  layer(program, accent(centre, loudness), -4, { room: 55, from: 0.6, ...place })

/** A drum kit: 0 standard, 8 room, 16 power, 24 electronic, 25 analogue, 32 jazz, 40 brushes, 48 orchestra. */
export const kit = (
  program: number,
  pattern: DrumPattern,
  loudness: number,
  fill?: string,
  place: Place = {},
): Layer => ({
  ...layer(program, drums(pattern, loudness, fill), -2, { room: 20, from: 0.3, ...place }),
  drums: true,
})
