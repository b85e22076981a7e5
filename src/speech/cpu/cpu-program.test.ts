import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, afterEach, expect, test, vi } from 'vitest'
import { findCpuProgram, isShippedProgram } from './cpu-program.ts'

const folder = mkdtempSync(join(tmpdir(), 'cpu-program-'))
const script = join(folder, 'vieneu_worker.py')
writeFileSync(script, '')
afterAll(() => rmSync(folder, { recursive: true }))
afterEach(() => vi.unstubAllEnvs())

/** Makes a model root with this folder in it, and lets it be found. */
function installModel(name: string, inside: string): string {
  const root = join(folder, name)
  mkdirSync(join(root, inside), { recursive: true })
  vi.stubEnv('LUMETRA_CPU_VOICE_ROOT', root)
  return root
}

test.each([
  ['a root that is itself a cache', 'hub', '.'],
  ['a root with a cache among its models', 'models/huggingface_cache/hub', 'models/huggingface_cache'],
])('a real engine learns where its model lies: %s', async (name, inside, cacheInside) => {
  const root = installModel(name, inside)
  const cache = join(root, cacheInside)
  const { args, env } = await findCpuProgram(script, 2, 3)
  expect(args).toEqual([script, '--model-cache', cache, '--model-root', root])
  expect(env).toMatchObject({
    VIENEU_SLOTS: '2',
    VIENEU_THREADS: '3',
    HF_HUB_OFFLINE: '1',
    LUMETRA_HF_HOME: cache,
    HF_HOME: cache,
    HF_HUB_CACHE: join(cache, 'hub'),
    VIENEU_ROOT: root,
  })
})

test('a stale model folder of the environment does not reach the worker', async () => {
  installModel('packages only', 'site-packages/vieneu')
  vi.stubEnv('HF_HOME', join(folder, 'gone'))
  expect((await findCpuProgram(script, 1, 1)).env.HF_HOME).toBeUndefined()
})

test('the shipped program is told from a real engine of the same name', () => {
  expect(isShippedProgram(join(import.meta.dirname, '../../../workers/vieneu_worker.py'))).toBe(true)
  expect(isShippedProgram(join(import.meta.dirname, '../../../workers/vieneu_worker.pyc'))).toBe(false)
  expect(isShippedProgram(script)).toBe(false)
})

test('a missing worker is named in plain words', async () => {
  await expect(findCpuProgram(join(folder, 'none.py'), 1, 1)).rejects.toThrow(
    'Thiếu bộ đọc của giọng CPU. Hãy cài lại ứng dụng.',
  )
})
