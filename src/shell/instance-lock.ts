import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { SHOW_HEADER, SHOW_PATH } from './page-server.ts'

const LOCK_FILE = 'instance.lock'
const ADDRESS_FILE = 'instance.json'
const SQLITE_BUSY = 5
/** Longer than a busy computer takes to open the window, or to close it. */
const WAIT_MS = 30_000

interface InstanceAddress {
  port: number
  key: string
}

/**
 * One studio for each user-data folder. Node has no file locks of its own; the one that SQLite takes is dropped
 * by the system when the process dies, so a crash leaves nothing to clean up.
 */
export class InstanceLock {
  readonly #folder: string
  /** Holds the lock for as long as it is referred to. */
  readonly lock: DatabaseSync

  private constructor(folder: string, database: DatabaseSync) {
    this.#folder = folder
    this.lock = database
  }

  static tryTake(folder: string): InstanceLock | undefined {
    mkdirSync(folder, { recursive: true })
    const database = new DatabaseSync(join(folder, LOCK_FILE))
    try {
      // Nothing is ever written, so no journal needs a file of its own.
      database.exec('PRAGMA journal_mode = MEMORY; BEGIN EXCLUSIVE')
    } catch (error) {
      if ((error as { errcode?: number }).errcode === SQLITE_BUSY) {
        database.close()
        return undefined
      }
      // Some network drives know no locks; a second window is better than none at all.
      console.error('[lumetra] instance lock:', error)
    }
    return new InstanceLock(folder, database)
  }

  /** Tells later starts where this one can be asked to come forward. */
  publish(address: InstanceAddress): void {
    const record = { ...address, pid: process.pid }
    try {
      writeFileSync(join(this.#folder, ADDRESS_FILE), JSON.stringify(record), { mode: 0o600 })
    } catch (error) {
      // On a full disk a studio that can't be asked to come forward is better than none at all.
      console.error('[lumetra] instance address:', error)
    }
  }
}

async function askToShow(folder: string): Promise<boolean> {
  try {
    const { port, key } = JSON.parse(readFileSync(join(folder, ADDRESS_FILE), 'utf8')) as InstanceAddress
    const response = await fetch(`http://127.0.0.1:${port}${SHOW_PATH}`, {
      method: 'POST',
      headers: { [SHOW_HEADER]: key },
      signal: AbortSignal.timeout(2000),
    })
    return response.ok
  } catch {
    // It is just starting or just ending; the caller tries again.
    return false
  }
}

/** Takes the lock, or brings the running studio forward and answers nothing. */
export async function takeLockOrShow(folder: string): Promise<InstanceLock | undefined> {
  const end = Date.now() + WAIT_MS
  for (;;) {
    const lock = InstanceLock.tryTake(folder)
    if (lock) return lock
    if (await askToShow(folder)) return undefined
    if (Date.now() > end) throw new Error('Lumetra đang chạy nhưng không trả lời. Hãy đóng nó rồi mở lại.')
    await new Promise((resolve) => setTimeout(resolve, 100))
  }
}
