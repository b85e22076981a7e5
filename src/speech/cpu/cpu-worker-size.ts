import { availableParallelism, cpus, freemem, totalmem } from 'node:os'
import { clamp } from '../../shared/index.ts'

const GIB = 1024 ** 3

interface MachineSize {
  processors: number
  totalBytes: number
  freeBytes: number
}

function thisMachine(): MachineSize {
  const processors = cpus().length || availableParallelism() || 4
  return { processors, totalBytes: totalmem(), freeBytes: freemem() }
}

/** Free memory that a second scene at the same time needs. Each natural voice is a copy of the model. */
const SECOND_SLOT_GIB = { simple: 1.35, natural: 4 }

/** How many scenes the CPU worker speaks at once: 1 to 4. */
export function calculateRamSafeVieNeuSlots(
  speaker: keyof typeof SECOND_SLOT_GIB = 'simple',
  machine = thisMachine(),
  env = process.env,
): number {
  const wanted = Number(env.VIENEU_SLOTS || env.LUMETRA_VIENEU_SLOTS)
  if (Number.isFinite(wanted) && wanted >= 1) return Math.min(4, Math.floor(wanted))
  const needed = SECOND_SLOT_GIB[speaker] * GIB
  const roomy = machine.processors >= 4 && machine.totalBytes >= 10 * GIB && machine.freeBytes >= needed
  return roomy ? 2 : 1
}

/** How many threads each of the worker's slots may use. */
export function calculateRamSafeVieNeuThreads(slots: number, processors = thisMachine().processors): number {
  if (slots <= 1) return processors > 4 ? clamp(Math.floor(processors / 2), 2, 8) : processors
  if (slots === 2 && processors <= 8) return processors <= 6 ? 2 : 3
  return clamp(Math.floor((processors - 2) / slots), slots === 2 ? 3 : 2, 4)
}
