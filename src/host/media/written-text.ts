/** So many first bytes tell what a file is. */
export const SIGNATURE_BYTES = 16

/** Containers whose length, in the next bytes, can look like letters. */
const CONTAINERS = new Set(['RIFF', 'FORM'])

/**
 * Whether a file is written text. ffmpeg takes such files for lists of other files and addresses, and would open those
 * outside every guard.
 */
export function isWrittenText(bytes: Uint8Array): boolean {
  const start = bytes.subarray(0, SIGNATURE_BYTES)
  // Sound without a container begins with this byte, no text does.
  if (start[0] === 0xff) return false
  if (CONTAINERS.has(Buffer.from(start.subarray(0, 4)).toString('latin1'))) return false
  return !start.some((byte) => byte < 9 || (byte > 13 && byte < 32))
}
