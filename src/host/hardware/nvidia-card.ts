import { totalmem } from 'node:os'
import { getOmniVoiceGpuProfile, type OmniVoiceGpuProfile } from '../../shared/index.ts'
import { runChild } from '../programs/child-runner.ts'
import { usuallyFree } from './gpu-queries.ts'

/** The first NVIDIA card, in MB. */
export interface NvidiaGpuProbe {
  cudaAvailable: boolean
  gpuName: string
  vramTotalMb: number
  vramFreeMb: number
}

const NO_CARD: NvidiaGpuProbe = { cudaAvailable: false, gpuName: '', vramTotalMb: 0, vramFreeMb: 0 }
/** Smaller cards can't hold a speech model. */
const SMALLEST_CARD_MB = 3500
const FIRST_QUERY_MS = 3000
const SHORT_QUERY_MS = 1500
const FRESH_MS = 15_000

/** The first line of what the card's own tool answers; a missing or failing tool says nothing. */
async function ask(fields: string, timeoutMs: number): Promise<string> {
  const args = [`--query-gpu=${fields}`, '--format=csv,noheader,nounits']
  const { code, stdout } = await runChild('nvidia-smi', args, { timeoutMs })
  return code === 0 ? stdout.toString('utf8').trim().split(/\r?\n/)[0]! : ''
}

const megabytes = (field = '') => Number.parseInt(field, 10) || 0

function readCard(line: string): NvidiaGpuProbe {
  const [gpuName = '', total, free] = line.split(',').map((field) => field.trim())
  const vramTotalMb = megabytes(total)
  if (!gpuName || vramTotalMb < SMALLEST_CARD_MB) return NO_CARD
  return {
    cudaAvailable: true,
    gpuName,
    vramTotalMb,
    vramFreeMb: megabytes(free) || usuallyFree(vramTotalMb),
  }
}

/**
 * What speech needs to know about the graphics card. The tool that tells it can take seconds, so it runs beside the
 * program: who can't wait gets the last figures.
 */
export class NvidiaCard {
  #figures = NO_CARD
  #freeAt = 0
  #found: Promise<void> | undefined
  #refreshing: Promise<void> | undefined

  /** The last figures; old ones are renewed meanwhile. */
  get figures(): NvidiaGpuProbe {
    if (!this.#found || performance.now() - this.#freeAt > FRESH_MS) void this.#renew()
    return this.#figures
  }

  /** The figures as soon as the card is known; a computer without one isn't asked again. */
  async whenKnown(): Promise<NvidiaGpuProbe> {
    this.#found ??= this.#find()
    await this.#found
    return this.#figures
  }

  /** The figures with the memory that is free now. */
  async refreshed(): Promise<NvidiaGpuProbe> {
    await this.#renew()
    return this.#figures
  }

  /** How hard the GPU voices may drive this computer, by the last figures. */
  get profile(): OmniVoiceGpuProfile {
    return getOmniVoiceGpuProfile({ ...this.figures, totalRamGb: totalmem() / 1024 ** 3 })
  }

  async #find(): Promise<void> {
    this.#figures = readCard(await ask('name,memory.total,memory.free', FIRST_QUERY_MS))
    this.#freeAt = performance.now()
  }

  async #renew(): Promise<void> {
    if (!this.#found) return void (await this.whenKnown())
    await this.#found
    if (!this.#figures.cudaAvailable) return
    this.#refreshing ??= this.#measureFree().finally(() => {
      this.#refreshing = undefined
    })
    await this.#refreshing
  }

  async #measureFree(): Promise<void> {
    const vramFreeMb = megabytes(await ask('memory.free', SHORT_QUERY_MS))
    if (vramFreeMb <= 0) return
    this.#figures = { ...this.#figures, vramFreeMb }
    this.#freeAt = performance.now()
  }
}
