/** Ticks of one quarter note. */
export const QUARTER = 480

export interface Note {
  /** Ticks from the start of the piece. */
  at: number
  length: number
  pitch: number
  velocity: number
}

export interface Part {
  channel: number
  program: number
  /** 0 to 127: loudness, place from left to right, share of the room's echo. */
  volume: number
  pan: number
  room: number
  notes: Note[]
}

function variableLength(value: number): number[] {
  const bytes = [value & 0x7f]
  for (let rest = value >> 7; rest > 0; rest >>= 7) bytes.unshift((rest & 0x7f) | 0x80)
  return bytes
}

function chunk(kind: string, body: number[]): Buffer {
  const head = Buffer.alloc(8)
  head.write(kind, 'latin1')
  head.writeUInt32BE(body.length, 4)
  return Buffer.concat([head, Buffer.from(body)])
}

function trackOf(part: Part): number[] {
  const { channel, program, volume, pan, room } = part
  const events: { at: number; order: number; bytes: number[] }[] = [
    { at: 0, order: 0, bytes: [0xc0 | channel, program] },
    { at: 0, order: 0, bytes: [0xb0 | channel, 7, volume] },
    { at: 0, order: 0, bytes: [0xb0 | channel, 10, pan] },
    { at: 0, order: 0, bytes: [0xb0 | channel, 91, room] },
  ]
  for (const note of part.notes) {
    const at = Math.max(0, Math.round(note.at))
    const velocity = Math.max(1, Math.min(127, Math.round(note.velocity)))
    events.push({ at, order: 2, bytes: [0x90 | channel, note.pitch, velocity] })
    events.push({
      at: at + Math.max(20, Math.round(note.length)),
      order: 1,
      bytes: [0x80 | channel, note.pitch, 0],
    })
  }
  events.sort((a, b) => a.at - b.at || a.order - b.order)
  const body: number[] = []
  let now = 0
  for (const event of events) {
    body.push(...variableLength(event.at - now), ...event.bytes)
    now = event.at
  }
  body.push(0, 0xff, 0x2f, 0)
  return body
}

/** The piece as a standard MIDI file. */
export function writeMidi(bpm: number, parts: readonly Part[]): Buffer {
  const tempo = Math.round(60_000_000 / bpm)
  const head = chunk('MThd', [0, 1, 0, parts.length + 1, QUARTER >> 8, QUARTER & 0xff])
  const tempoTrack = chunk('MTrk', [
    0,
    0xff,
    0x51,
    3,
    tempo >> 16,
    (tempo >> 8) & 0xff,
    tempo & 0xff,
    0,
    0xff,
    0x2f,
    0,
  ])
  return Buffer.concat([head, tempoTrack, ...parts.map((part) => chunk('MTrk', trackOf(part)))])
}
