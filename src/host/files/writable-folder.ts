import { existsSync } from 'node:fs'
import { mkdir, rm, rmdir, stat, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { randomText } from './random-text.ts'

/** Whether files could be written there; a folder that isn't there yet counts by its nearest parent. */
export async function isWritable(folder: string): Promise<boolean> {
  let existing = folder
  while (!existsSync(existing) && dirname(existing) !== existing) existing = dirname(existing)
  const trial = join(existing, `.lumetra-${randomText(8)}`)
  try {
    if (!(await stat(existing)).isDirectory()) return false
    // Permissions alone don't tell: a disk may be mounted read-only. And Windows lets ordinary users make folders at the
    // top of its drive, but no files.
    if (existing === folder) {
      await writeFile(trial, '')
      await rm(trial)
    } else {
      await mkdir(trial)
      await rmdir(trial)
    }
    return true
  } catch {
    return false
  }
}

/** What a Mac's user may have to do, for the end of a sentence about a folder that can't be written to. */
export const MACOS_CONSENT =
  process.platform === 'darwin'
    ? ' Nếu macOS từng hỏi và bạn đã từ chối, hãy bật Terminal trong Cài đặt hệ thống > Quyền riêng tư & Bảo mật > Tệp & Thư mục.'
    : ''

/** Rejects when finished videos can't be written to a folder, before any work is done for them. */
export async function requireWritable(folder: string): Promise<void> {
  if (await isWritable(folder)) return
  throw new Error(`Không ghi được vào thư mục “${folder}”. Hãy chọn thư mục khác.${MACOS_CONSENT}`)
}
