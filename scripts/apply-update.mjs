/*
 * Puts a new version in the place of the running one. The studio copies this file out of its own folder, starts it with
 * the user's own Node (18 or newer) and ends. If the new version does not come up, the old files go back and the old
 * version opens. Everything is moved by name on the same disk; nobody is ever left with half a program for long.
 */
import { spawn, spawnSync } from 'node:child_process'
import {
  appendFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs'
import { dirname, join } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'

const END_WAIT_MS = 10_000
const CHECK_LIMIT_MS = 30 * 60_000
/** In these folders other things lie too, such as what the set-up has installed. */
const SHARED_FOLDERS = ['resources', 'workers']

const workFolder = dirname(fileURLToPath(import.meta.url))
const { appPath, newFiles, pid } = JSON.parse(readFileSync(join(workFolder, 'plan.json'), 'utf8'))
const setup = join(appPath, '.setup')
const oldFiles = join(setup, 'update', 'old')
/** A start in the middle of the exchange waits as long as this file names a living process. */
const mark = 'updating'

/** Notes must never be what an update fails by, on a full disk for example. */
function note(write, name, text) {
  try {
    write(join(setup, name), text)
  } catch (error) {
    console.error(error)
  }
}
const log = (text) => note(appendFileSync, 'update.log', `${new Date().toISOString()} ${text}\n`)

const isAlive = (id) => {
  try {
    process.kill(id, 0)
    return true
  } catch {
    return false
  }
}

async function waitForEnd() {
  for (const end = Date.now() + END_WAIT_MS; isAlive(pid) && Date.now() < end; ) await wait(100)
  if (isAlive(pid)) process.kill(pid, 'SIGKILL')
  while (isAlive(pid)) await wait(100)
}

/** Virus scanners hold files for a moment. */
async function move(from, to) {
  mkdirSync(dirname(to), { recursive: true })
  for (let attempt = 1; ; attempt += 1) {
    try {
      return renameSync(from, to)
    } catch (error) {
      if (attempt >= 20 || !['EPERM', 'EACCES', 'EBUSY'].includes(error.code)) throw error
      await wait(100 * attempt)
    }
  }
}

/** What is exchanged, each whole; the manifest comes last, because it names the version. */
function parts() {
  const names = readdirSync(newFiles).flatMap((name) =>
    SHARED_FOLDERS.includes(name)
      ? readdirSync(join(newFiles, name)).map((child) => join(name, child))
      : [name],
  )
  return [...names.filter((name) => name !== 'package.json'), 'package.json']
}

/** The packages that a version needs, without its own name and number. */
function packagesOf(folder) {
  const { packages } = JSON.parse(readFileSync(join(folder, 'package-lock.json'), 'utf8'))
  return JSON.stringify({ ...packages, '': null })
}

/** The steps that lead back to the old version, last one first. */
const stepsBack = []

async function putNewFiles() {
  // Other packages are installed afresh; the old ones wait, because nobody can be sure of a network later.
  const needsPackages = packagesOf(newFiles) !== packagesOf(appPath)
  for (const name of [...(needsPackages ? ['node_modules'] : []), ...parts()]) {
    const [place, old, fresh] = [appPath, oldFiles, newFiles].map((folder) => join(folder, name))
    const remove = () => rmSync(place, { recursive: true, force: true, maxRetries: 10 })
    if (existsSync(place)) {
      await move(place, old)
      stepsBack.unshift(async () => {
        remove()
        await move(old, place)
      })
    } else stepsBack.unshift(remove)
    if (existsSync(fresh)) await move(fresh, place)
  }
}

const { npm_execpath: npm, npm_node_execpath: node, ...others } = process.env
const env = { ...others, npm_execpath: npm, npm_node_execpath: node }
const start = [npm, 'start']

/** The self-check has a time limit, which a busy computer may miss. */
const CHECKS = 3

/** Sets the new version up as every start does, and has it check itself. */
function newVersionStarts() {
  for (let check = 1; ; check += 1) {
    const { error, stdout, stderr } = spawnSync(node, start, {
      cwd: appPath,
      // A driver waits for the studio, not for its check.
      env: { ...env, SMOKE_TEST: '1', LUMETRA_UPDATING: '1', LUMETRA_DEVTOOLS_PORT: '' },
      stdio: ['ignore', 'pipe', 'pipe'],
      timeout: CHECK_LIMIT_MS,
      windowsHide: true,
      encoding: 'utf8',
    })
    // Its word counts, not its exit code: a busy computer may cut its end short.
    if (/SMOKE_TEST .*"passed":true/.test(stdout ?? '')) return true
    log(`The new version does not start: ${error ?? ''} ${(stderr ?? '').slice(-2000)}`)
    if (check === CHECKS || !/SMOKE_TEST .*timeout/.test(stderr ?? '')) return false
  }
}

function openStudio() {
  rmSync(join(setup, mark), { force: true })
  spawn(node, start, { cwd: appPath, env, detached: true, stdio: 'ignore', windowsHide: true }).unref()
}

await waitForEnd()
note(writeFileSync, mark, String(process.pid))
try {
  await putNewFiles()
  if (!newVersionStarts()) throw new Error('taken back')
  log('updated')
} catch (error) {
  log(String(error))
  for (const goBack of stepsBack) await goBack()
  note(writeFileSync, 'update-failed', '')
}
openStudio()
for (const folder of [join(setup, 'update'), workFolder])
  rmSync(folder, { recursive: true, force: true, maxRetries: 10 })
