import { createHash } from 'node:crypto'
import { createReadStream, existsSync, mkdirSync } from 'node:fs'
import { open, readFile, rm, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { fileSize, renameWithRetry, resolveContainedChild } from '../../src/host/index.ts'
import { ProgressLine, SetupError, TEXTS } from './texts.ts'

/*
 * Fetches the files of speech models from the model hub. What is half there goes on where it stopped, and a file
 * gets its name only when its checksum is right.
 */

const TRIES = 4
const SILENCE_MS = 30_000
const PAUSE_MS = 1000

const hub = () => (process.env.HF_ENDPOINT || 'https://huggingface.co').replace(/\/+$/, '')

export interface ModelFile {
  name: string
  size: number
  /** Of the content; small files have only the one that version control gives them. */
  sha256?: string
  gitSha1?: string
}

/** One model as it was when it was chosen. */
export interface Model {
  repository: string
  commit: string
  files: ModelFile[]
}

interface HubAnswer {
  sha: string
  siblings: { rfilename: string; size?: number; blobId?: string; lfs?: { sha256: string; size: number } }[]
}

/** Tries again as long as something arrives, and a few times more. */
async function persistently<T>(attempt: () => Promise<T>, arrived = () => 0): Promise<T> {
  let before = arrived()
  for (let tries = 1; ; tries += 1) {
    try {
      return await attempt()
    } catch (error) {
      const { code } = error as NodeJS.ErrnoException
      if (code === 'ENOSPC' || error instanceof SetupError) throw error
      console.error(String(error))
      if (arrived() > before) tries = 1
      before = arrived()
      if (tries === TRIES) throw new SetupError(TEXTS.noNetwork)
      await new Promise((resolve) => setTimeout(resolve, PAUSE_MS * tries))
    }
  }
}

/** The files of a model that `wants` accepts, as they are now. */
export function describeModel(repository: string, wants: (name: string) => boolean): Promise<Model> {
  return persistently(async () => {
    const address = `${hub()}/api/models/${repository}/revision/main?blobs=true`
    const response = await fetch(address, { signal: AbortSignal.timeout(SILENCE_MS) })
    if (!response.ok) throw new Error(`${address}: ${response.status}`)
    const { sha, siblings } = (await response.json()) as HubAnswer
    if (!/^\w+$/.test(sha)) throw new Error(`${address}: no commit`)
    const files = siblings
      .filter(({ rfilename }) => wants(rfilename))
      .map(({ rfilename: name, size, blobId: gitSha1, lfs }) =>
        lfs ? { name, size: lfs.size, sha256: lfs.sha256 } : { name, size: size ?? 0, gitSha1 },
      )
    return { repository, commit: sha, files }
  })
}

interface ModelNote {
  release: string
  models: Model[]
}

/**
 * The models that belong to a release of a package. Those that have spoken stay as a file notes them; others are chosen
 * anew each time, because the hub may have mended them.
 */
export async function modelsOfRelease(
  note: string,
  release: string,
  choose: () => Promise<Model[]>,
): Promise<Model[]> {
  try {
    const known = JSON.parse(await readFile(note, 'utf8')) as ModelNote
    if (known.release === release) return known.models
  } catch {
    // Nothing has spoken yet, or the note is damaged: the hub knows.
  }
  return choose()
}

/** Notes models that have spoken. */
export async function keepModels(note: string, release: string, models: Model[]): Promise<void> {
  mkdirSync(dirname(note), { recursive: true })
  await writeFile(note, JSON.stringify({ release, models } satisfies ModelNote, null, 2))
}

/** Whether a file is exactly what the hub has. */
async function isRight(path: string, { size, sha256, gitSha1 }: ModelFile): Promise<boolean> {
  if (fileSize(path) !== size) return false
  const hash = createHash(sha256 ? 'sha256' : 'sha1')
  if (!sha256) hash.update(`blob ${size}\0`)
  for await (const chunk of createReadStream(path)) hash.update(chunk as Buffer)
  return hash.digest('hex') === (sha256 ?? gitSha1)
}

/** The files that are missing or damaged. */
export async function findGaps(model: Model, folder: string): Promise<ModelFile[]> {
  const gaps: ModelFile[] = []
  for (const file of model.files) if (!(await isRight(pathOf(folder, file), file))) gaps.push(file)
  return gaps
}

function pathOf(folder: string, { name }: ModelFile): string {
  const path = resolveContainedChild(folder, name)
  if (!path) throw new Error(`a file of the model leads elsewhere: ${name}`)
  return path
}

/** Adds what is missing to a half-fetched file. */
async function continueFile(address: string, part: string, size: number, onBytes: (count: number) => void) {
  const have = Math.max(0, fileSize(part))
  if (have >= size) return
  const silence = new AbortController()
  let timer = setTimeout(() => silence.abort(), SILENCE_MS)
  try {
    const headers = have > 0 ? { range: `bytes=${have}-` } : undefined
    const response = await fetch(address, { headers, signal: silence.signal })
    if (!response.ok || !response.body) throw new Error(`${address}: ${response.status}`)
    const goesOn = response.status === 206
    if (!goesOn) onBytes(-have)
    const file = await open(part, goesOn ? 'a' : 'w')
    try {
      for await (const chunk of response.body) {
        clearTimeout(timer)
        timer = setTimeout(() => silence.abort(), SILENCE_MS)
        await file.writeFile(chunk)
        onBytes(chunk.length)
      }
    } finally {
      await file.close()
    }
  } finally {
    clearTimeout(timer)
  }
  if (fileSize(part) < size) throw new Error(`${address} broke off`)
}

/** Fetches the files of a model that are missing in this folder. */
export async function fetchModel(model: Model, folder: string, gaps: readonly ModelFile[]): Promise<void> {
  const partOf = (file: ModelFile) => `${pathOf(folder, file)}.part`
  const total = gaps.reduce((sum, { size }) => sum + size, 0)
  let done = gaps.reduce((sum, file) => sum + Math.max(0, fileSize(partOf(file))), 0)
  const progress = new ProgressLine(`${TEXTS.models} (${Math.ceil(total / 1e6)} MB)`, total)
  const onBytes = (count: number) => {
    done += count
    progress.show(Math.min(done, total))
  }
  for (const file of gaps) {
    const part = partOf(file)
    mkdirSync(dirname(part), { recursive: true })
    const name = file.name.split('/').map(encodeURIComponent).join('/')
    const address = `${hub()}/${model.repository}/resolve/${model.commit}/${name}`
    await persistently(
      async () => {
        if (file.size === 0) await writeFile(part, '')
        await continueFile(address, part, file.size, onBytes)
        if (await isRight(part, file)) return
        // Nothing of it can be trusted.
        onBytes(-Math.max(0, fileSize(part)))
        await rm(part, { force: true })
        throw new Error(`${file.name} has a wrong checksum`)
      },
      () => fileSize(part),
    )
    await renameWithRetry(part, pathOf(folder, file))
  }
}

/** The folder of a model in a cache of the hub's layout; the commit gets its note. Real files lie in it, no links. */
export async function cacheFolder(cache: string, { repository, commit }: Model): Promise<string> {
  const model = join(cache, `models--${repository.replace('/', '--')}`)
  const note = join(model, 'refs', 'main')
  const folder = join(model, 'snapshots', commit)
  const before = existsSync(note) ? join(model, 'snapshots', (await readFile(note, 'utf8')).trim()) : folder
  mkdirSync(dirname(folder), { recursive: true })
  mkdirSync(dirname(note), { recursive: true })
  // Most files stay the same from one commit to the next.
  if (before !== folder && existsSync(before) && !existsSync(folder)) await renameWithRetry(before, folder)
  await writeFile(note, commit)
  return folder
}
