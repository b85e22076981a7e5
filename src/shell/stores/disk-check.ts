import { statSync } from 'node:fs'
import { driveOf, externalPaths, readCarefully, sanitizeLocalMediaPath } from '../../host/index.ts'

/** Whether a file is there; "unplugged" when its whole disk is not. */
type Answer = 'there' | 'gone' | 'unplugged'

/** Whether a drive answers and holds anything; an unplugged one can leave its empty folder behind. */
async function isPluggedIn(drive: string): Promise<boolean> {
  const top = await readCarefully('look', drive, drive).catch(() => null)
  return top !== null && !top.isEmpty
}

function isFile(path: string): boolean {
  try {
    return statSync(path).isFile()
  } catch {
    return false
  }
}

/**
 * Answers which files of a session are still there, and counts the lost ones, each once. Files on a disk that is not
 * plugged in are not lost: they keep their places until it is back.
 */
export class DiskCheck {
  readonly #answers: Map<string, Answer>
  readonly #missing = new Set<string>()
  readonly #unplugged = new Set<string>()

  private constructor(answers: Map<string, Answer>) {
    this.#answers = answers
  }

  /** Asks all other drives beforehand, each in its own time; tests name where such drives appear. */
  static async of(stored: unknown, drive = driveOf): Promise<DiskCheck> {
    const paths = [...externalPaths(stored, drive)]
    const drives = [...new Set(paths.map((path) => drive(path)!))]
    const pluggedIn = new Map(
      await Promise.all(drives.map(async (one) => [one, await isPluggedIn(one)] as const)),
    )
    const answers = await Promise.all(
      paths.map(async (path): Promise<[string, Answer]> => {
        const own = drive(path)!
        if (!pluggedIn.get(own)) return [path, 'unplugged']
        try {
          return [path, (await readCarefully('look', path, own))?.kind === 'file' ? 'there' : 'gone']
        } catch {
          return [path, 'unplugged']
        }
      }),
    )
    return new DiskCheck(new Map(answers))
  }

  get missingFilesCount(): number {
    return this.#missing.size
  }

  get disconnectedFilesCount(): number {
    return this.#unplugged.size
  }

  /** The clean path of a file that is there or will be again; otherwise nothing. */
  existingSafePath(value: unknown): string | undefined {
    const path = sanitizeLocalMediaPath(value)
    return path && this.#ask(path) !== 'gone' ? path : undefined
  }

  /** The same for a file that the user would miss. */
  countedSafePath(value: unknown): string | undefined {
    const path = sanitizeLocalMediaPath(value)
    const answer = path ? this.#ask(path) : 'gone'
    if (answer === 'gone' && typeof value === 'string') this.#missing.add(path ?? value)
    if (answer === 'unplugged') this.#unplugged.add(path!)
    return answer === 'gone' ? undefined : path
  }

  #ask(path: string): Answer {
    const answer = this.#answers.get(path) ?? (isFile(path) ? 'there' : 'gone')
    this.#answers.set(path, answer)
    return answer
  }
}
