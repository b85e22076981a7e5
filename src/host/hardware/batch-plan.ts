import { cpus, totalmem } from 'node:os'
import { type BatchExecutionPlan, getOmniVoiceGpuProfile, type HardwareInfo } from '../../shared/index.ts'

/** How many jobs a computer carries at once. */
export interface WorkerRecommendation {
  recommended: number
  maxSafe: number
  performanceTier: string
}

export interface BatchPlanOptions {
  apiKeyCount: number
  ttsEngine: string
  modelChoice: string
  /** The user's fixed number of renders; 0 or nothing leaves the choice to the plan. */
  concurrencyOverride?: number
}

interface MachineClass {
  /** What the class needs at least. */
  needs: [vramMB: number, cores: number, ramMB: number]
  workers: number
  cap: number
  tier: string
}

const SOFTWARE_ENCODER = 'libx264'

const GPU_CLASSES: readonly MachineClass[] = [
  { needs: [22_000, 24, 48_000], workers: 6, cap: 6, tier: 'ultra' },
  { needs: [15_000, 12, 24_000], workers: 5, cap: 6, tier: 'ultra' },
  { needs: [10_000, 8, 16_000], workers: 4, cap: 6, tier: 'high' },
  { needs: [7500, 6, 14_000], workers: 4, cap: 5, tier: 'high' },
  { needs: [5500, 6, 12_000], workers: 3, cap: 4, tier: 'balanced' },
  { needs: [3500, 4, 0], workers: 2, cap: 3, tier: 'medium' },
  { needs: [0, 0, 0], workers: 1, cap: 2, tier: 'basic' },
]
/** The cap of these follows from the number of processors. */
const CPU_CLASSES: readonly MachineClass[] = [
  { needs: [0, 16, 24_000], workers: 4, cap: 0, tier: 'high' },
  { needs: [0, 12, 16_000], workers: 3, cap: 0, tier: 'balanced' },
  { needs: [0, 6, 12_000], workers: 2, cap: 0, tier: 'balanced' },
  { needs: [0, 0, 0], workers: 1, cap: 0, tier: 'cpu' },
]

const ENCODER_LABELS: ReadonlyMap<string, string> = new Map([
  ['h264_nvenc', 'NVENC GPU'],
  ['h264_videotoolbox', 'Apple GPU'],
  ['h264_qsv', 'QSV GPU'],
  ['h264_amf', 'AMF GPU'],
])

const within = (value: number, min: number, max: number) => Math.max(min, Math.min(max, value))

/** How many renders a computer carries, from its encoder, video memory, processors and memory. */
export function computeRecommendedWorkersByVram(
  encoder: string,
  vramTotalMB: number,
  vramFreeMB: number,
  cpuCores: number,
  ramTotalMB: number,
): WorkerRecommendation {
  const software = encoder === SOFTWARE_ENCODER
  const classes = software ? CPU_CLASSES : GPU_CLASSES
  const machine = classes.find(
    ({ needs: [vram, cores, ram] }) => vramTotalMB >= vram && cpuCores >= cores && ramTotalMB >= ram,
  )!
  const byMemory = Math.max(1, Math.floor(Math.max(1536, ramTotalMB - 2600) / 700))
  const performanceTier = machine.tier
  if (software) {
    const byCores = Math.max(machine.workers, Math.min(6, Math.floor(cpuCores * 0.5)))
    return {
      recommended: Math.min(byMemory, machine.workers),
      maxSafe: Math.min(byMemory, byCores),
      performanceTier,
    }
  }
  const usable = vramFreeMB > 1000 ? Math.max(vramFreeMB, Math.round(vramTotalMB * 0.7)) : vramTotalMB
  const byVideoMemory = Math.floor(Math.max(1200, usable) / 1150)
  const byCores = Math.floor(Math.max(2, cpuCores) / 2)
  const recommended = Math.min(byMemory, byVideoMemory, byCores, machine.workers)
  const maxSafe = Math.max(recommended, Math.min(byMemory, byVideoMemory + 1, machine.cap))
  return { recommended, maxSafe, performanceTier }
}

/** The plan of a batch run on this computer. */
export function computeBatchExecutionPlan(info: HardwareInfo, options: BatchPlanOptions): BatchExecutionPlan {
  const encoder = info.bestEncoder
  const vramTotalMB = info.vramTotalMB || 0
  const ramTotalMB = info.ramTotalMB || Math.round(totalmem() / 1_048_576)
  const cores = Math.max(2, info.cpuCores || cpus().length || 4)
  const computed = computeRecommendedWorkersByVram(
    encoder,
    vramTotalMB,
    info.vramFreeMB || vramTotalMB,
    cores,
    ramTotalMB,
  )
  const gpuVoices = getOmniVoiceGpuProfile({
    cudaAvailable: encoder === 'h264_nvenc' && vramTotalMB >= 3500,
    vramTotalMb: vramTotalMB,
    totalRamGb: ramTotalMB / 1024,
  })
  const override = Number(options.concurrencyOverride) || 0
  let renderConcurrency =
    override >= 1
      ? within(Math.round(override), 1, info.maxSafeWorkers || computed.maxSafe)
      : Math.max(1, info.recommendedWorkers || computed.recommended)
  if (!override && options.ttsEngine === 'omnivoice' && gpuVoices.keepWarmDuringNvenc)
    renderConcurrency = Math.min(renderConcurrency, gpuVoices.nvencCapWhileWarm)

  const offline = options.modelChoice === 'offline_local' || options.apiKeyCount <= 0
  const aiScriptConcurrency = offline ? within(cores, 2, 8) : within(Math.round(options.apiKeyCount), 1, 12)
  const label = ENCODER_LABELS.get(encoder) ?? 'CPU'
  const aiLabel = offline ? `AI offline ×${aiScriptConcurrency}` : `AI ${aiScriptConcurrency} Key`
  const ttsConcurrency = new Map([
    ['edge', within(renderConcurrency + 1, 2, 6)],
    ['omnivoice', gpuVoices.gpuVideoConcurrency],
  ])
  return {
    encoder,
    gpuAccelerated: encoder !== SOFTWARE_ENCODER,
    renderConcurrency,
    aiScriptConcurrency,
    ttsConcurrency: ttsConcurrency.get(options.ttsEngine) ?? 1,
    ffmpegThreadsPerJob: within(Math.floor(cores / renderConcurrency), 2, 8),
    performanceTier: info.performanceTier || computed.performanceTier,
    summaryLabel: `${label} ×${renderConcurrency} · ${aiLabel}`,
  }
}
