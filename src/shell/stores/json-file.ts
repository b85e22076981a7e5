import { readFile } from 'node:fs/promises'
import { putAsideAsBad, Semaphore, writeFileAtomic } from '../../host/index.ts'

/** Writes a whole file or nothing; tests hand in one that fails. */
export type WriteFile = (path: string, text: string) => Promise<void>

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** The entries of a stored list that are records. */
export const recordsOf = <T extends object>(list: unknown): T[] =>
  Array.isArray(list) ? (list.filter(isRecord) as unknown as T[]) : []

/**
 * What a JSON file holds, or nothing. A file that is there but can't be used is renamed with ".bad" at its end:
 * the next save would otherwise finish off what might still be rescued from it.
 */
export async function readJsonFile<T>(
  path: string,
  isUsable: (value: unknown) => value is T,
): Promise<T | undefined> {
  try {
    const value: unknown = JSON.parse(await readFile(path, 'utf8'))
    if (isUsable(value)) return value
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return undefined
  }
  console.error(`[lumetra] can't read ${path}; it is now ${putAsideAsBad(path)}`)
  return undefined
}

export interface JsonStoreOptions<T> {
  path: string
  isUsable: (value: unknown) => value is T
  /** Makes a usable content sound; a list loses only the entries that can't be read. */
  repair?: (content: T) => T
  /** What holds while there is no usable file. */
  fallback: () => T
  write?: WriteFile
}

/** A small JSON file that is read anew at every request; changes run one after the other. */
export class JsonStore<T> {
  readonly #options: JsonStoreOptions<T>
  readonly #turn = new Semaphore(1)

  constructor(options: JsonStoreOptions<T>) {
    this.#options = options
  }

  read(): Promise<T> {
    return this.#turn.run(() => this.#read())
  }

  /** Stores what `edit` makes of the content, and answers it. When it makes the same object, nothing is written. */
  change(edit: (content: T) => T): Promise<T> {
    return this.#turn.run(async () => {
      const content = await this.#read()
      const edited = edit(content)
      const { path, write = writeFileAtomic } = this.#options
      if (edited !== content) await write(path, JSON.stringify(edited, null, 2))
      return edited
    })
  }

  async #read(): Promise<T> {
    const { path, isUsable, repair = (content) => content, fallback } = this.#options
    const content = await readJsonFile(path, isUsable)
    return content === undefined ? fallback() : repair(content)
  }
}
