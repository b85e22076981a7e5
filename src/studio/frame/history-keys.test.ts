import { expect, test } from 'vitest'
import { readHistoryKey } from './history-keys.ts'

const press = (keys: string, code = '') => {
  const parts = keys.split('+')
  const has = (name: string) => parts.includes(name)
  const [ctrlKey, metaKey, altKey, shiftKey] = ['Ctrl', 'Cmd', 'Alt', 'Shift'].map(has) as [
    boolean,
    boolean,
    boolean,
    boolean,
  ]
  const key = parts.at(-1)!
  return { key, code: code || `Key${key.toUpperCase()}`, ctrlKey, metaKey, altKey, shiftKey }
}

test.each([
  ['Ctrl+z', 'undo'],
  ['Cmd+z', 'undo'],
  ['Ctrl+y', 'redo'],
  ['Ctrl+Shift+Z', 'redo'],
  ['Ctrl+Shift+Y', null],
  ['Ctrl+Alt+z', null],
  ['z', null],
  ['Ctrl+s', null],
  // German and French keyboards have other letters in these places, a Russian one has none of them.
  ['Ctrl+y', 'redo', 'KeyZ'],
  ['Ctrl+w', null, 'KeyZ'],
  ['Ctrl+я', 'undo', 'KeyZ'],
  ['Ctrl+н', 'redo', 'KeyY'],
])('%s: %s %s', (keys, step, code = '') => {
  expect(readHistoryKey(press(keys, code))).toBe(step)
})
