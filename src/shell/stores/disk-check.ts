import { statSync } from 'node:fs'
import { sanitizeLocalMediaPath } from '../../host/index.ts'

/** Answers which files of a session are still there, asking the disk once for each, and counts the lost ones. */
export class DiskCheck {
  readonly #answers = new Map<string, string | undefined>()
  missingFilesCount = 0

  /** The clean path of an existing file, or nothing. */
  existingSafePath(value: unknown): string | undefined {
    if (typeof value !== 'string' || value === '') return undefined
    if (!this.#answers.has(value)) this.#answers.set(value, look(value))
    return this.#answers.get(value)
  }

  /** The same for a file that the user would miss. */
  countedSafePath(value: unknown): string | undefined {
    const path = this.existingSafePath(value)
    if (path === undefined) this.missingFilesCount += 1
    return path
  }
}

function look(value: string): string | undefined {
  const path = sanitizeLocalMediaPath(value)
  try {
    return path && statSync(path).isFile() ? path : undefined
  } catch {
    return undefined
  }
}
