/*
 * Checks that Backspace deletes only on the Mac platform, while Delete does so on both platforms
 * tried.
 */
import { expect, test } from 'vitest'
import { isDeleteKey } from './timeline-keys.ts'

test.each([
  ['MacIntel', 'Backspace', true],
  ['MacIntel', 'Delete', true],
  ['Win32', 'Backspace', false],
  ['Win32', 'Delete', true],
])('on %s the key %s deletes: %s', (platform, code, deletes) => {
  expect(isDeleteKey(code, { platform } as Navigator)).toBe(deletes)
})
