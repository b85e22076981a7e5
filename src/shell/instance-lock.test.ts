import { mkdirSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { InstanceLock } from './instance-lock.ts'

test('a disk that takes no address keeps the studio from nothing', () => {
  const folder = mkdtempSync(join(tmpdir(), 'lumetra-lock-'))
  const told = vi.spyOn(console, 'error').mockImplementation(() => {})
  const owner = InstanceLock.tryTake(folder)!
  // Root may write everywhere, so a folder lies where the address is to be written.
  mkdirSync(join(folder, 'instance.json'))
  owner.publish({ port: 1, key: 'x' })
  expect(told).toHaveBeenCalledOnce()
  expect(InstanceLock.tryTake(folder)).toBeUndefined()
  owner.lock.close()
  rmSync(folder, { recursive: true })
})
