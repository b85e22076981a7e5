import { expect, test } from 'vitest'
import { getOmniVoiceGpuProfile, type HardwareInfo, PRIMARY_MODEL } from '../../shared/index.ts'
import {
  type BatchPlanOptions,
  computeBatchExecutionPlan,
  computeRecommendedWorkersByVram,
} from './batch-plan.ts'

test.each([
  ['h264_nvenc', 8192, 4000, 8, 16_384, { recommended: 4, maxSafe: 5, performanceTier: 'high' }],
  ['h264_nvenc', 24_564, 22_100, 32, 65_536, { recommended: 6, maxSafe: 6, performanceTier: 'ultra' }],
  // 1000 MB free don't count as measured, so the whole 2400 MB do.
  ['h264_qsv', 2400, 1000, 16, 32_768, { recommended: 1, maxSafe: 2, performanceTier: 'basic' }],
  ['h264_amf', 8192, 8000, 16, 4096, { recommended: 2, maxSafe: 2, performanceTier: 'medium' }],
  ['libx264', 0, 0, 8, 16_000, { recommended: 2, maxSafe: 4, performanceTier: 'balanced' }],
  ['libx264', 0, 0, 2, 4096, { recommended: 1, maxSafe: 1, performanceTier: 'cpu' }],
] as const)('%s with %i MB (%i free), %i cores and %i MB', (encoder, total, free, cores, ram, workers) => {
  expect(computeRecommendedWorkersByVram(encoder, total, free, cores, ram)).toEqual(workers)
})

const machine: HardwareInfo = {
  bestEncoder: 'h264_nvenc',
  gpuName: 'Card',
  vramTotalMB: 8192,
  vramFreeMB: 8000,
  ramTotalMB: 32_768,
  ramFreeMB: 16_000,
  recommendedWorkers: 4,
  maxSafeWorkers: 5,
  availableEncoders: ['h264_nvenc', 'libx264'],
  cpuCores: 12,
  performanceTier: 'high',
  hwDecodeSupported: true,
  recommendedTtsWorkers: 5,
}
const run: BatchPlanOptions = { apiKeyCount: 5, ttsEngine: 'edge', modelChoice: PRIMARY_MODEL }
const software = { bestEncoder: 'libx264', vramTotalMB: 0, vramFreeMB: 0 }

test.each<[string, Partial<HardwareInfo>, Partial<BatchPlanOptions>, object]>([
  [
    'a card and five keys',
    { recommendedWorkers: 3 },
    {},
    {
      renderConcurrency: 3,
      ttsConcurrency: 4,
      ffmpegThreadsPerJob: 4,
      summaryLabel: 'NVENC GPU ×3 · AI 5 Key',
    },
  ],
  [
    'no card and no keys',
    { ...software, recommendedWorkers: 2, cpuCores: 6 },
    { apiKeyCount: 0, ttsEngine: 'vieneu' },
    { gpuAccelerated: false, ttsConcurrency: 1, summaryLabel: 'CPU ×2 · AI offline ×6' },
  ],
  [
    'GPU voices beside the renders',
    {},
    { ttsEngine: 'omnivoice' },
    { renderConcurrency: 3, ttsConcurrency: 3 },
  ],
  [
    'a fixed number beyond the limit',
    { maxSafeWorkers: 3 },
    { concurrencyOverride: 10 },
    { renderConcurrency: 3 },
  ],
  [
    'a fixed number with GPU voices',
    {},
    { concurrencyOverride: 5, ttsEngine: 'omnivoice' },
    { renderConcurrency: 5, ffmpegThreadsPerJob: 2 },
  ],
  ['many keys', {}, { apiKeyCount: 20 }, { aiScriptConcurrency: 12 }],
  ['the director without AI', {}, { modelChoice: 'offline_local' }, { aiScriptConcurrency: 8 }],
  [
    'a record without figures for workers',
    { recommendedWorkers: 0, maxSafeWorkers: 0, performanceTier: '' },
    {},
    { renderConcurrency: 4, performanceTier: 'high' },
  ],
])('plans for %s', (_name, info, options, plan) => {
  expect(computeBatchExecutionPlan({ ...machine, ...info }, { ...run, ...options })).toMatchObject(plan)
})

test.each<[boolean, number, number | undefined, object]>([
  [true, 24_564, undefined, { workers: 1, maxBatch: 10, maxBatchLenChars: 1152 }],
  [true, 24_564, 64, { workers: 2, maxBatch: 10, maxBatchLenChars: 1216 }],
  [true, 30_000, 47.9, { workers: 2, maxBatch: 10 }],
  [true, 32_000, 16, { workers: 1, maxBatch: 10, maxBatchLenChars: 1152 }],
  [true, 7500, 16, { maxBatch: 6 }],
  [true, 7499, 16, { maxBatch: 4 }],
  [true, 3072, 16, { maxBatch: 1, maxBatchLenChars: 200 }],
  [false, 24_000, 64, { maxBatch: 1, keepWarmDuringNvenc: false }],
])('GPU voices with CUDA %s, %i MB and %s GB', (cudaAvailable, vramTotalMb, totalRamGb, profile) => {
  expect(getOmniVoiceGpuProfile({ cudaAvailable, vramTotalMb, totalRamGb })).toMatchObject(profile)
})
