const STEPS: Record<string, number> = { C: 0, D: 2, E: 4, F: 5, G: 7, A: 9, B: 11 }

const KINDS: Record<string, readonly number[]> = {
  '': [0, 4, 7],
  m: [0, 3, 7],
  '7': [0, 4, 7, 10],
  m7: [0, 3, 7, 10],
  maj7: [0, 4, 7, 11],
  add9: [0, 4, 7, 14],
  madd9: [0, 3, 7, 14],
  '6': [0, 4, 7, 9],
  '9': [0, 4, 10, 14],
  m9: [0, 3, 10, 14],
  sus2: [0, 2, 7],
  sus4: [0, 5, 7],
  '5': [0, 7, 12],
  dim: [0, 3, 6],
}

export interface Chord {
  /** 0 for C to 11 for B. */
  root: number
  steps: readonly number[]
}

/** Reads a chord name such as "F#m7"; a wrong name stops the maker. */
export function parseChord(name: string): Chord {
  const match = /^([A-G])([#b]?)(.*)$/.exec(name)
  const steps = match && KINDS[match[3] ?? '']
  if (!match || !steps) throw new Error(`Unknown chord: ${name}`)
  const shift = match[2] === '#' ? 1 : match[2] === 'b' ? -1 : 0
  return { root: ((STEPS[match[1]!] ?? 0) + shift + 12) % 12, steps }
}

/** The chord's tones as close as possible to the hand's last position, so that voices move by small steps. */
export function voice(chord: Chord, centre: number, previous: readonly number[] | undefined): number[] {
  const tones = chord.steps.map((step) => (chord.root + step) % 12)
  const goal = previous?.length ? previous.reduce((sum, pitch) => sum + pitch, 0) / previous.length : centre
  const pull = goal * 0.7 + centre * 0.3
  const pitches = tones.map((tone) => {
    const octave = Math.round((pull - tone) / 12)
    return tone + octave * 12
  })
  return [...new Set(pitches)].sort((a, b) => a - b)
}

/** The root in the octave that begins at `floor`. */
export function bassOf(chord: Chord, floor: number): number {
  return floor + ((chord.root - (floor % 12) + 12) % 12)
}
