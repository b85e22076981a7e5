/*
 * Turns bars of chords into the timed notes of one instrument layer. Each exported function takes
 * the settings of a style and returns a writer, which later gets all the bars and a context. A
 * writer places its notes from the bar's start, on a swung grid of sixteenths where it has a
 * pattern, and shifts time and loudness a little by chance. The chance comes from one sequence in
 * the context, so an added or moved draw changes the notes after it. Energy decides how full, how
 * loud or whether a bar is played.
 */
import { bassOf, type Chord, voice } from './chords.ts'
import { type Note, QUARTER } from './midi.ts'

/** One bar as a layer sees it. */
export interface Bar {
  /**
   * In ticks from the start of the piece; a bar lasts four quarters.
   */
  start: number
  chord: Chord
  /**
   * Read by the bass, which leads towards it. At the end of a row of chords `compose` puts the
   * plan's first chord here.
   */
  next: Chord
  /** 0 to 1: how full the arrangement is here. */
  energy: number
  /** Counts from 0 within the section. */
  position: number
  lastOfSection: boolean
  lastOfPiece: boolean
}

export interface LayerContext {
  /**
   * Must stay below 1, as `echo` multiplies it by a length to pick an index.
   */
  random: () => number
  /** 0.5 is straight; up to 0.62 the second sixteenth comes late. */
  swing: number
}

export type LayerWriter = (bars: readonly Bar[], context: LayerContext) => Note[]

const SIXTEENTH = QUARTER / 4

function stepTime(step: number, swing: number): number {
  // Only odd steps move. A swing of 0.62 delays them by 0.24 of a sixteenth, so step 3 falls at
  // 3.24.
  return step * SIXTEENTH + (step % 2 === 1 ? (swing - 0.5) * 2 * SIXTEENTH : 0)
}

function human(
  context: LayerContext,
  at: number,
  velocity: number,
  spread = 8,
): { at: number; velocity: number } {
  // Time moves by at most `spread` ticks either way, loudness by 8 percent. `compose` counts a
  // note up to 40 ticks early to the bar that follows, so a spread must stay below that.
  return {
    at: at + (context.random() - 0.5) * spread * 2,
    velocity: velocity * (0.92 + context.random() * 0.16),
  }
}

/** Long chords, a new one each bar; tied over when the chord stays. */
export function pad(centre: number, loudness: number): LayerWriter {
  return (bars, context) => {
    const notes: Note[] = []
    let hand: number[] | undefined
    bars.forEach((bar, index) => {
      if (index > 0 && bar.position > 0 && bars[index - 1]!.chord === bar.chord) return
      let length = 1
      while (bars[index + length]?.chord === bar.chord && bars[index + length]!.position > 0) length += 1
      hand = voice(bar.chord, centre, hand)
      const last = index + length >= bars.length
      for (const pitch of hand) {
        const played = human(context, bar.start, loudness * (0.7 + 0.3 * bar.energy), 14)
        // The 30 ticks keep chords apart: this one may start 14 late and the next 14 early, which
        // still leaves 2. The last chord stops a whole quarter early.
        notes.push({ ...played, pitch, length: length * 4 * QUARTER - (last ? QUARTER : 30) })
      }
    })
    return notes
  }
}

/**
 * A rhythm over the chord. In the pattern of sixteenths "." rests, "1" to "9" plays that tone of the chord
 * counted from below, going on into the next octaves, and "x" strikes the whole chord.
 */
export function figure(patterns: readonly string[], centre: number, loudness: number, hold = 1): LayerWriter {
  return (bars, context) => {
    const notes: Note[] = []
    let hand: number[] | undefined
    for (const bar of bars) {
      hand = voice(bar.chord, centre, hand)
      // Very full bars take the following pattern: of two patterns, position 0 plays the first at
      // an energy of 0.8 and the second at 0.9.
      const pattern = patterns[(bar.position + (bar.energy > 0.85 ? 1 : 0)) % patterns.length]!
      for (let step = 0; step < 16; step += 1) {
        const sign = pattern[step % pattern.length]!
        if (sign === '.') continue
        // The piece's last bar leaves its final two sixteenths free.
        if (bar.lastOfPiece && step > 13) continue
        const accent = step % 4 === 0 ? 1 : step % 2 === 0 ? 0.9 : 0.8
        // With three pitches in the hand, "5" is index 4: the second pitch, one octave up.
        const tones =
          sign === 'x'
            ? hand
            : [hand[(Number(sign) - 1) % hand.length]! + 12 * Math.floor((Number(sign) - 1) / hand.length)]
        // The hand is sorted, so a chord is rolled from below, each tone 6 ticks after the one
        // before.
        tones.forEach((pitch, order) => {
          const played = human(
            context,
            bar.start + stepTime(step, context.swing) + order * 6,
            loudness * accent,
          )
          notes.push({
            at: played.at,
            velocity: played.velocity * (0.75 + 0.25 * bar.energy),
            pitch,
            length: hold * SIXTEENTH * 0.92,
          })
        })
      }
    }
    return notes
  }
}

/** A bass line: "r" root, "o" octave, "f" fifth, "a" leads to the next root, "." rests, "-" holds. */
export function bass(patterns: readonly string[], floor: number, loudness: number): LayerWriter {
  return (bars, context) => {
    const notes: Note[] = []
    for (const bar of bars) {
      const root = bassOf(bar.chord, floor)
      const next = bassOf(bar.next, floor)
      const pattern = patterns[bar.position % patterns.length]!
      for (let step = 0; step < 16; step += 1) {
        // Patterns are not repeated here as in `figure`: each needs 16 signs, since a missing or
        // unknown one plays the root.
        const sign = pattern[step]!
        if (sign === '.' || sign === '-') continue
        let held = 1
        // Holds end with the bar. "r--." lasts three sixteenths, sounding for 2.7.
        while (pattern[step + held] === '-') held += 1
        // "a" lands a semitone from the next root: from 36 to 41 it plays 40, and when the root
        // stays at 36 it plays 37.
        const pitch =
          { r: root, o: root + 12, f: root + 7, a: next > root ? next - 1 : next + 1 }[sign] ?? root
        const played = human(
          context,
          bar.start + stepTime(step, context.swing),
          loudness * (step % 8 === 0 ? 1 : 0.88),
          5,
        )
        notes.push({ ...played, pitch, length: held * SIXTEENTH * 0.9 })
      }
    }
    return notes
  }
}

/** A slow answer in long notes, in the second half of each section only: colour, not a melody. */
export function echo(centre: number, loudness: number): LayerWriter {
  return (bars, context) =>
    bars
      .filter((bar) => bar.position % 4 === 2 && bar.energy > 0.5 && !bar.lastOfPiece)
      .flatMap((bar) => {
        const tones = voice(bar.chord, centre, undefined)
        const first = tones[Math.floor(context.random() * tones.length)]!
        const second = tones[Math.floor(context.random() * tones.length)]!
        // The first note ends before the second begins on the fourth beat; the second rings 2.4
        // quarters into the next bar.
        return [
          { ...human(context, bar.start, loudness, 12), pitch: first, length: QUARTER * 2.6 },
          {
            ...human(context, bar.start + QUARTER * 3, loudness * 0.85, 12),
            pitch: second,
            length: QUARTER * 3.4,
          },
        ]
      })
}

/** One chord at the start of each full section. */
export function accent(centre: number, loudness: number): LayerWriter {
  return (bars, context) =>
    bars
      .filter((bar) => bar.position === 0 && bar.energy > 0.6)
      .flatMap((bar) =>
        voice(bar.chord, centre, undefined).map((pitch) => ({
          ...human(context, bar.start, loudness),
          pitch,
          length: QUARTER * 1.5,
        })),
      )
}

/** General MIDI percussion keys. */
const DRUMS: Record<string, number> = {
  kick: 36,
  kick2: 35,
  snare: 38,
  snare2: 40,
  clap: 39,
  stick: 37,
  hat: 42,
  pedal: 44,
  open: 46,
  ride: 51,
  crash: 49,
  lowTom: 41,
  midTom: 45,
  highTom: 48,
  shaker: 70,
  tambourine: 54,
  conga: 64,
  congaHigh: 63,
  cabasa: 69,
  block: 77,
  triangle: 81,
}

export type DrumPattern = Readonly<Record<string, string>>

/** Drums in sixteenths: "x" plays, "o" softly. Quiet bars keep only the light instruments. */
export function drums(pattern: DrumPattern, loudness: number, fill: string | undefined): LayerWriter {
  return (bars, context) => {
    const notes: Note[] = []
    const strike = (name: string, at: number, velocity: number) => {
      const pitch = DRUMS[name]
      // Thrown when the drum is struck, so a wrong name in bars that are skipped goes unnoticed.
      if (pitch === undefined) throw new Error(`Unknown drum: ${name}`)
      notes.push({ ...human(context, at, velocity, 4), pitch, length: SIXTEENTH })
    }
    for (const bar of bars) {
      // Below 0.3 nothing plays, which also covers bars that `compose` has set to 0 for this
      // layer. Up to 0.5 the heavy drums rest, and a fill needs more than 0.55.
      if (bar.energy < 0.3) continue
      const filling = fill !== undefined && bar.lastOfSection && bar.energy > 0.55
      for (const [name, steps] of Object.entries(pattern)) {
        const heavy = /kick|snare|clap|Tom/.test(name)
        if (heavy && bar.energy < 0.5) continue
        for (let step = 0; step < 16; step += 1) {
          const sign = steps[step % steps.length]
          if (sign === '.' || sign === undefined) continue
          // The heavy drums leave the last four sixteenths to the fill, while the light ones play
          // on.
          if (filling && heavy && step >= 12) continue
          const soft = sign === 'o' ? 0.55 : 1
          const push = step % 4 === 0 ? 1 : 0.88
          strike(
            name,
            bar.start + stepTime(step, context.swing),
            loudness * soft * push * (0.75 + 0.25 * bar.energy),
          )
        }
      }
      if (filling) {
        ;[12, 13, 14, 15].forEach((step, index) => {
          // The fill grows through 0.5, 0.62, 0.74 and 0.86 of the loudness towards the next
          // section.
          strike(fill, bar.start + stepTime(step, context.swing), loudness * (0.5 + index * 0.12))
        })
      }
    }
    return notes
  }
}
