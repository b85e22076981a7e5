import type { HardwareInfo } from '../../shared/index.ts'

const SOFTWARE_ENCODER = 'libx264'
export const NVIDIA_ENCODER = 'h264_nvenc'

export interface EncoderAttempt {
  encoder: string
  hwDecodeCuda: boolean
}

/** The ways to encode on this computer, the fastest first; each next one needs less of the graphics card. */
export function encoderAttempts(
  hardware: Pick<HardwareInfo, 'bestEncoder' | 'hwDecodeSupported'>,
  wishedCuda?: boolean,
): EncoderAttempt[] {
  const { bestEncoder: encoder, hwDecodeSupported } = hardware
  const isNvidia = encoder === NVIDIA_ENCODER
  const hwDecodeCuda = wishedCuda ?? (isNvidia && hwDecodeSupported)
  const attempts = [{ encoder, hwDecodeCuda }]
  if (isNvidia && hwDecodeCuda) attempts.push({ encoder, hwDecodeCuda: false })
  if (encoder !== SOFTWARE_ENCODER) attempts.push({ encoder: SOFTWARE_ENCODER, hwDecodeCuda: false })
  return attempts
}
