import { parseChord } from './chords.ts'
import type { Bar } from './layers.ts'
import { type Part, QUARTER, writeMidi } from './midi.ts'
import type { TrackPlan } from './plan.ts'
import { seededRandom } from './random.ts'

/** How full each section is, from the first to the last. */
const ARCS: Record<TrackPlan['arc'], readonly number[]> = {
  build: [0.35, 0.6, 0.75, 0.5, 0.9, 1, 0.65],
  wave: [0.4, 0.7, 0.9, 0.45, 0.8, 1, 0.6],
  steady: [0.45, 0.75, 0.9, 0.8, 0.55, 0.95, 0.7],
}
const TARGET_SEC = 80

export interface Piece {
  /** One MIDI file a layer, so that the mixer can weigh them. */
  layers: { midi: Buffer; level: number }[]
  durationSec: number
}

function barsOf(plan: TrackPlan): Bar[] {
  const rows = [plan.chords, plan.answer].map((row) => row.split(' ').map(parseChord))
  const blocks = Math.max(5, Math.round((TARGET_SEC * plan.bpm) / 240 / 4))
  const arc = ARCS[plan.arc]
  const bars: Bar[] = []
  for (let block = 0; block < blocks; block += 1) {
    // The first and the last block are the way in and the way back to the start.
    const share = block / (blocks - 1)
    const energy = arc[Math.round(share * (arc.length - 1))]!
    const row = rows[block % 4 === 2 || block % 4 === 3 ? (block % 2 === 0 ? 1 : 0) : 0]!
    row.forEach((chord, position) => {
      bars.push({
        start: (block * 4 + position) * 4 * QUARTER,
        chord,
        next: row[position + 1] ?? rows[0]![0]!,
        energy,
        position,
        lastOfSection: position === 3,
        lastOfPiece: block === blocks - 1 && position === 3,
      })
    })
  }
  return bars
}

/** Writes a track's notes; the same plan always gives the same notes. */
export function compose(plan: TrackPlan): Piece {
  const bars = barsOf(plan)
  const layers = plan.layers.map((layer, index) => {
    const notes = layer.write(
      bars.map((bar) => (bar.energy >= layer.from ? bar : { ...bar, energy: 0 })),
      { random: seededRandom(`${plan.id}/${index}`), swing: plan.swing ?? 0.5 },
    )
    const silent = new Set(bars.filter((bar) => bar.energy < layer.from).map((bar) => bar.start))
    const heard = notes.filter((note) => {
      const bar = Math.floor((note.at + 40) / (4 * QUARTER)) * 4 * QUARTER
      return !silent.has(bar)
    })
    const part: Part = {
      channel: layer.drums ? 9 : 0,
      program: layer.program,
      volume: 100,
      pan: layer.pan,
      room: layer.room,
      notes: heard,
    }
    return { midi: writeMidi(plan.bpm, [part]), level: layer.level }
  })
  return { layers, durationSec: (bars.length * 240) / plan.bpm }
}
