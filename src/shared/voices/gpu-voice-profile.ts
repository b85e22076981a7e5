/** How hard the GPU voices may drive a graphics card. */
export interface OmniVoiceGpuProfile {
  tier: string
  /** Worker processes. */
  workers: number
  /** Texts that one command may carry, and their length together. */
  maxBatch: number
  maxBatchLenChars: number
  gpuVideoConcurrency: number
  /** Idle workers may stay loaded while the card encodes video. */
  keepWarmDuringNvenc: boolean
  /** Videos that the card may encode at once meanwhile. */
  nvencCapWhileWarm: number
}

interface GpuClass {
  vramMb: number
  ramGb: number
  profile: OmniVoiceGpuProfile
}

/** The first class counts whose video memory and system memory the computer has. */
const GPU_CLASSES: readonly GpuClass[] = [
  {
    vramMb: 30000,
    ramGb: 48,
    profile: {
      tier: 'ultra',
      workers: 2,
      maxBatch: 12,
      maxBatchLenChars: 1536,
      gpuVideoConcurrency: 8,
      keepWarmDuringNvenc: true,
      nvencCapWhileWarm: 6,
    },
  },
  {
    vramMb: 22000,
    ramGb: 28,
    profile: {
      tier: 'extreme',
      workers: 2,
      maxBatch: 10,
      maxBatchLenChars: 1216,
      gpuVideoConcurrency: 6,
      keepWarmDuringNvenc: true,
      nvencCapWhileWarm: 5,
    },
  },
  {
    vramMb: 15000,
    ramGb: 0,
    profile: {
      tier: 'high',
      workers: 1,
      maxBatch: 10,
      maxBatchLenChars: 1152,
      gpuVideoConcurrency: 5,
      keepWarmDuringNvenc: true,
      nvencCapWhileWarm: 4,
    },
  },
  {
    vramMb: 11000,
    ramGb: 0,
    profile: {
      tier: 'upper',
      workers: 1,
      maxBatch: 8,
      maxBatchLenChars: 896,
      gpuVideoConcurrency: 4,
      keepWarmDuringNvenc: true,
      nvencCapWhileWarm: 4,
    },
  },
  {
    vramMb: 7500,
    ramGb: 0,
    profile: {
      tier: 'medium',
      workers: 1,
      maxBatch: 6,
      maxBatchLenChars: 640,
      gpuVideoConcurrency: 3,
      keepWarmDuringNvenc: true,
      nvencCapWhileWarm: 3,
    },
  },
  {
    vramMb: 5500,
    ramGb: 0,
    profile: {
      tier: 'entry',
      workers: 1,
      maxBatch: 4,
      maxBatchLenChars: 448,
      gpuVideoConcurrency: 2,
      keepWarmDuringNvenc: true,
      nvencCapWhileWarm: 2,
    },
  },
  {
    vramMb: 3500,
    ramGb: 0,
    profile: {
      tier: 'small',
      workers: 1,
      maxBatch: 2,
      maxBatchLenChars: 256,
      gpuVideoConcurrency: 1,
      keepWarmDuringNvenc: false,
      nvencCapWhileWarm: 2,
    },
  },
  {
    vramMb: 0,
    ramGb: 0,
    profile: {
      tier: 'none',
      workers: 1,
      maxBatch: 1,
      maxBatchLenChars: 200,
      gpuVideoConcurrency: 1,
      keepWarmDuringNvenc: false,
      nvencCapWhileWarm: 2,
    },
  },
]

const USUAL_RAM_GB = 16

/** The profile of a computer with this graphics card and memory. */
export function getOmniVoiceGpuProfile(machine: {
  cudaAvailable: boolean
  vramTotalMb: number
  totalRamGb?: number
}): OmniVoiceGpuProfile {
  const vram = machine.cudaAvailable ? Number(machine.vramTotalMb) || 0 : 0
  const ram = machine.totalRamGb || USUAL_RAM_GB
  const found = GPU_CLASSES.find(({ vramMb, ramGb }) => vram >= vramMb && ram >= ramGb)
  return { ...(found ?? GPU_CLASSES.at(-1)!).profile }
}
