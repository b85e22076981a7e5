import { clamp, type HardwareInfo } from '../../../shared/index.ts'

const ENCODER_LABELS: Readonly<Record<string, string>> = {
  h264_nvenc: 'NVENC',
  h264_qsv: 'QSV',
  h264_amf: 'AMF',
}

interface WorkersQuestion {
  hardware: HardwareInfo | null
  /** 0 leaves the number to the machine. */
  batchConcurrency: number
  geminiModel: string
  totalKeys: number
}

/** How many films this computer makes at once, and what the block says of it. */
export function describeWorkers({ hardware, batchConcurrency, geminiModel, totalKeys }: WorkersQuestion) {
  const automatic = hardware?.recommendedWorkers || 2
  const encoder = hardware?.bestEncoder ?? ''
  const isOffline = geminiModel === 'offline_local' || totalKeys <= 0
  return {
    automatic,
    /** The largest number that can be chosen. */
    most: Math.max(6, hardware?.maxSafeWorkers || 4),
    active: batchConcurrency >= 1 ? batchConcurrency : automatic,
    hasCard: encoder !== '' && encoder !== 'libx264',
    encoderLabel: ENCODER_LABELS[encoder] ?? 'CPU',
    aiTag: isOffline
      ? `AI Off ×${clamp(hardware?.cpuCores || 4, 2, 8)}`
      : `AI ×${clamp(totalKeys, 1, 12)} Key`,
  }
}
