import { rename } from 'node:fs/promises'
import { afterEach, expect, test, vi } from 'vitest'

vi.mock('node:fs/promises', { spy: true })
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test.each([
  ['win32', 9000, true],
  ['linux', 9000, false],
  ['linux', 500, true],
])('on %s a file that another program holds for %d ms is moved: %s', async (platform, heldMs, isMoved) => {
  vi.stubGlobal('process', Object.create(process, { platform: { value: platform } }))
  vi.resetModules()
  const { renameWithRetry } = await import('./atomic-file.ts')
  vi.useFakeTimers()
  const free = Date.now() + heldMs
  vi.mocked(rename).mockImplementation(async () => {
    if (Date.now() < free) throw Object.assign(new Error('held'), { code: 'EBUSY' })
  })
  const moved = renameWithRetry('a', 'b').then(
    () => true,
    () => false,
  )
  await vi.runAllTimersAsync()
  expect(await moved).toBe(isMoved)
})
