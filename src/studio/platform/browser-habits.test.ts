import { expect, test } from 'vitest'
import { isBrowserKey } from './browser-habits.ts'

test.each([
  ['Ctrl+H, the history', { ctrlKey: true }, 'h', true],
  ["Cmd+H, which hides a Mac's window", { metaKey: true }, 'h', false],
  ['Cmd+W', { metaKey: true }, 'w', true],
  ['Alt+←', { altKey: true }, 'arrowleft', true],
  ['a letter', {}, 'h', false],
])('%s belongs to the browser: %s', (_name, held, key, isHeldBack) => {
  expect(isBrowserKey({ altKey: false, ctrlKey: false, metaKey: false, ...held }, key)).toBe(isHeldBack)
})
