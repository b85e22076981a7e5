import { errorText } from '../../shared/index.ts'

/** What the user reads when there is no room for a download. */
export const DISK_FULL =
  'Ổ đĩa đã đầy nên chưa lưu được ảnh và video của bài. Hãy giải phóng dung lượng rồi thử lại.'

const MESSAGES: Readonly<Record<string, string>> = {
  ENOSPC: DISK_FULL,
  EACCES: 'Không ghi được vào thư mục dữ liệu của chương trình. Hãy kiểm tra quyền ghi rồi thử lại.',
}
const SAME_AS: Readonly<Record<string, string>> = { EDQUOT: 'ENOSPC', EROFS: 'EACCES' }
/** These may be forbidden as well, and say nothing about the disk. */
const NO_FILE_CALL = /^(?:connect|bind|spawn)/

/** The disk takes no downloads; the message tells the user what to do. */
export class DiskError extends Error {}

/** The disk's refusal behind an error; nothing when the cause is another one. */
export function diskErrorOf(error: unknown): DiskError | undefined {
  if (error instanceof DiskError) return error
  const { code = '', syscall = '' } = (error ?? {}) as NodeJS.ErrnoException
  const message = MESSAGES[SAME_AS[code] ?? code]
  return message && !NO_FILE_CALL.test(syscall) ? new DiskError(message, { cause: error }) : undefined
}

/** Throws when the last words of ffmpeg are that the disk is full: what it wrote is not broken but cut off. */
export function throwIfDiskFull(errorTail: string): void {
  if (/No space left on device/i.test(errorTail)) throw new DiskError(DISK_FULL)
}

/** Notes why one picture or clip of many is missing. An error of the disk would cost all of them: it is thrown. */
export function leaveOut(address: string, error: unknown): undefined {
  const refusal = diskErrorOf(error)
  if (refusal) throw refusal
  console.error(`[intake] left out ${address}: ${errorText(error)}`)
}
