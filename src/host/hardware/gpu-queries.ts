import { runChild } from '../programs/child-runner.ts'

/* What the system's own tools say about the graphics card. A missing or failing tool says nothing. */

export interface GpuFigures {
  gpuName: string
  vramTotalMB: number
  vramFreeMB: number
}

const MB = 1_048_576
const CARD_WITHOUT_FIGURES_MB = 4096

/** Part of a card's memory that is usually free. */
export const usuallyFree = (totalMB: number) => Math.round(totalMB * 0.75)

async function ask(program: string, args: readonly string[], timeoutMs: number): Promise<string | undefined> {
  const result = await runChild(program, args, { timeoutMs })
  return result.code === 0 ? result.stdout.toString('utf8').trim() || undefined : undefined
}

/** Reads the first card of nvidia-smi's list. */
export function readNvidiaSmi(output: string): GpuFigures | undefined {
  const fields = output.trim().split(/\r?\n/)[0]!.split(',')
  if (fields.length < 2) return undefined
  const [name, total, free] = fields.map((field) => field.trim())
  const vramTotalMB = Number.parseInt(total ?? '', 10) || CARD_WITHOUT_FIGURES_MB
  return {
    gpuName: name || 'NVIDIA GPU',
    vramTotalMB,
    vramFreeMB: Number.parseInt(free ?? '', 10) || usuallyFree(vramTotalMB),
  }
}

/** The first NVIDIA card, as its own tool reports it. */
export async function queryNvidiaSmi(): Promise<GpuFigures | undefined> {
  const query = '--query-gpu=name,memory.total,memory.free'
  const output = await ask('nvidia-smi', [query, '--format=csv,noheader,nounits'], 2500)
  return output === undefined ? undefined : readNvidiaSmi(output)
}

/** Reads the best graphics card of Windows' list. */
export function readWindowsCim(output: string): GpuFigures | undefined {
  try {
    const answer: unknown = JSON.parse(output)
    const cards = (Array.isArray(answer) ? answer : [answer]) as { Name?: string; AdapterRAM?: number }[]
    const card = cards.find(({ Name }) => /nvidia|radeon|amd|arc|iris/i.test(Name ?? '')) ?? cards[0]
    if (!card?.Name) return undefined
    const vramTotalMB = Math.round((Number(card.AdapterRAM) || 0) / MB) || CARD_WITHOUT_FIGURES_MB
    return { gpuName: String(card.Name), vramTotalMB, vramFreeMB: usuallyFree(vramTotalMB) }
  } catch {
    return undefined
  }
}

/** The graphics card that Windows knows. */
export async function queryWindowsCimGpu(): Promise<GpuFigures | undefined> {
  const command = 'Get-CimInstance Win32_VideoController | Select-Object Name,AdapterRAM | ConvertTo-Json'
  const output = await ask('powershell', ['-NoProfile', '-NonInteractive', '-Command', command], 3000)
  return output === undefined ? undefined : readWindowsCim(output)
}

/** The name of an Apple computer's chip; empty elsewhere. */
export async function queryAppleCpuBrand(platform = process.platform): Promise<string> {
  if (platform !== 'darwin') return ''
  return (await ask('sysctl', ['-n', 'machdep.cpu.brand_string'], 1500)) ?? ''
}
