/*
 * Starts real shells through the child runner and checks two things: which outcome it reports, and
 * that no descendant lives on. Shells from `withStubbornChild` leave the process id of a
 * background child in a shared temporary folder. Tests that need the child running wait for this
 * note, end the parent in some way and then poll until that id is gone. Each note needs a name of
 * its own, because the folder is removed only after the last test.
 */
import { spawn, spawnSync } from 'node:child_process'
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { constants, tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test, vi } from 'vitest'
import { killAllChildren, runChild, startChild } from './child-runner.ts'

const folder = mkdtempSync(join(tmpdir(), 'lumetra-child-'))
afterAll(() => rmSync(folder, { recursive: true }))

/** A process that has ended but still stands in the list counts as gone. */
const isAlive = (pid: number) => {
  const state = spawnSync('ps', ['-o', 'stat=', '-p', String(pid)], { encoding: 'utf8' }).stdout.trim()
  return state !== '' && !state.startsWith('Z')
}
/** A shell that starts a child which ignores polite signals, notes its id, and then does `rest`. */
const withStubbornChild = (name: string, rest: string) => {
  const note = join(folder, name)
  // The rename makes the note appear complete. A half-made, empty one would read as 0, and
  // `process.kill(0)` signals the test's own process group.
  return {
    script: `(trap '' TERM; while :; do sleep 0.05; done) & echo $! > '${note}.new'; mv '${note}.new' '${note}'; ${rest}`,
    started: () => expect.poll(() => existsSync(note)).toBe(true),
    stubborn: () => Number(readFileSync(note, 'utf8')),
  }
}
const gone = (pid: number) => expect.poll(() => isAlive(pid)).toBe(false)

test('says how a program ended', async () => {
  const shell = (script: string, options = {}) => runChild('sh', ['-c', script], options)
  expect(await shell('cat; echo xin chào; echo lỗi >&2; exit 3', { input: 'a' })).toMatchObject({
    outcome: 'ended',
    code: 3,
    stdout: Buffer.from('axin chào\n'),
    errorTail: 'lỗi',
  })
  expect(await runChild('no-such-program', [])).toMatchObject({ outcome: 'missing', code: null })
  // Unlike the unknown program above, which reports through an `error` event, an argument this
  // long makes `spawn` throw at once; both must give "missing".
  expect(await runChild('true', ['x'.repeat(4_000_000)])).toMatchObject({ outcome: 'missing' })
  expect(await shell('yes', { maxOutputBytes: 1000 })).toMatchObject({ outcome: 'too-much-output' })
  expect(await shell('sleep 9', { signal: AbortSignal.timeout(50) })).toMatchObject({ outcome: 'aborted' })
})

test.runIf(process.platform === 'linux')('all threads of a program that gives way do', async () => {
  // The pause lets the priority be set before the thread starts, which then inherits it.
  const threads =
    'import os, threading, time; time.sleep(0.05); threading.Thread(target=lambda: print(os.nice(0))).start()'
  const { stdout } = await runChild('python3', ['-c', threads], { givesWay: true })
  expect(Number(String(stdout))).toBeGreaterThanOrEqual(constants.priority.PRIORITY_BELOW_NORMAL)
})

test('ends a program that hangs with everything it started', async () => {
  const { script, started, stubborn } = withStubbornChild('hang', 'sleep 60')
  // Faked before the run starts, so that its five seconds pass at once, but only after the note
  // exists.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const run = runChild('sh', ['-c', script], { timeoutMs: 5000 })
  await started()
  vi.advanceTimersByTime(5000)
  vi.useRealTimers()
  expect(await run).toMatchObject({ outcome: 'timeout', code: null })
  await gone(stubborn())
})

test('answers although a program left a child behind that holds its output', async () => {
  const { script, stubborn } = withStubbornChild('left', 'exit 0')
  // The child keeps the output open, so the answer comes about two seconds after the shell's exit.
  // Nothing ends the child here, hence the kill below.
  expect(await runChild('sh', ['-c', script])).toMatchObject({ outcome: 'ended', code: 0 })
  process.kill(stubborn(), 'SIGKILL')
})

test('leaves nothing behind when the program quits', async () => {
  const runs = ['a', 'b', 'c'].map((name) => withStubbornChild(name, 'wait'))
  for (const { script } of runs) startChild('sh', ['-c', script], { stdio: 'ignore' })
  for (const { started } of runs) await started()
  await killAllChildren(100)
  for (const { stubborn } of runs) await gone(stubborn())
})

test.each([
  ['ends at once', 'process.exit()'],
  ['is killed', "process.kill(process.pid, 'SIGKILL')"],
  ['hangs after its wish to quit', 'quitWithin(300); while (true);'],
])('leaves nothing behind when the program %s', async (how, end) => {
  // `how` also names the note. SIGKILL skips exit handlers, and the endless loop blocks them, so
  // there only the watcher can clean up; 300 ms become three checks of 0.1 s.
  const { script, stubborn } = withStubbornChild(how, 'wait')
  const runner = new URL('./child-runner.ts', import.meta.url).href
  const program = `import { existsSync } from 'node:fs'
    import { quitWithin } from '${new URL('./child-watcher.ts', import.meta.url).href}'
    import { startChild } from '${runner}'
    startChild('sh', ['-c', ${JSON.stringify(script)}])
    setInterval(() => { if (existsSync(${JSON.stringify(join(folder, how))})) { ${end} } }, 50)`
  const studio = spawn(process.execPath, ['--input-type=module-typescript', '-e', program])
  await new Promise((resolve) => studio.once('exit', resolve))
  await gone(stubborn())
})
