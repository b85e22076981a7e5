import { afterEach, expect, test } from 'vitest'
import {
  JsonLinesWorker,
  WorkerEndedError,
  type WorkerLine,
  WorkerTimeoutError,
} from './json-lines-worker.ts'

let worker: JsonLinesWorker
afterEach(() => worker.stop())

/** A worker that runs these lines of a program; `say` writes text or bytes to its standard output. */
function run(program: string, onLine?: (line: WorkerLine) => void): JsonLinesWorker {
  const helpers = `const say = (text) => process.stdout.write(text)
    const later = (run) => setTimeout(run, 60)
    const onCommand = (answer) => require('node:readline').createInterface({ input: process.stdin })
      .on('line', (line) => answer(JSON.parse(line)))\n`
  worker = new JsonLinesWorker(process.execPath, ['-e', helpers + program], { onLine })
  return worker
}

test('lines arrive whole, whatever the pieces in which they were written', async () => {
  const events: WorkerLine[] = []
  run(
    `const bytes = Buffer.from('loading…\\n\\n{"status":"ready","name":"Việt"}\\r\\n{"type":"progress"}\\n')
     const split = bytes.indexOf('ệ') + 1
     say(bytes.subarray(0, split)); later(() => say(bytes.subarray(split)))
     onCommand(() => {})`,
    (line) => events.push(line),
  )
  expect(await worker.whenReady(5000)).toEqual({ status: 'ready', name: 'Việt' })
  await expect.poll(() => events).toEqual([{ status: 'ready', name: 'Việt' }, { type: 'progress' }])
})

test('replies find their commands in any order; a late one disturbs nobody', async () => {
  run(`const held = []
    onCommand((command) => {
      held.push(command)
      if (held.length === 3) for (const { id, text } of held.reverse()) say(JSON.stringify({ id, text }) + '\\n')
    })`)
  const late = worker.request({ id: 'late', text: 'x' }, 1)
  await expect(late).rejects.toThrow(WorkerTimeoutError)
  const replies = await Promise.all(['a', 'b'].map((id) => worker.request({ id, text: `chữ ${id}` }, 5000)))
  expect(replies.map((reply) => reply.text)).toEqual(['chữ a', 'chữ b'])
})

test('a worker that ends tells how many commands it took with it, and its last words', async () => {
  run(`let commands = 0
    onCommand(() => { if (++commands === 2) { console.error('out of memory'); process.exit(7) } })`)
  const lost = await Promise.allSettled(['a', 'b'].map((id) => worker.request({ id }, 5000)))
  for (const outcome of lost) {
    const { reason } = outcome as PromiseRejectedResult
    expect(reason).toBeInstanceOf(WorkerEndedError)
    expect(reason).toMatchObject({
      stopped: false,
      lostCommands: 2,
      message: 'worker exited (7) out of memory',
    })
  }
  expect(worker.alive).toBe(false)
})

test('a program that does not exist fails the start', async () => {
  worker = new JsonLinesWorker('/no/such/program', [])
  await expect(worker.whenReady(5000)).rejects.toThrow(/ENOENT/)
})
