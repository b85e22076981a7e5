import { expect, test } from 'vitest'
import { tell } from './tell.ts'
import { useLumetraStore } from './use-lumetra-store.ts'

test('a message that is told again is a new one, so that it stays for its whole time', () => {
  const shown = () => useLumetraStore.getState().statusToast
  tell('info', 'Hãy nhập tên miền.')
  const first = shown()
  tell('info', 'Hãy nhập tên miền.')
  expect(shown()).toEqual(first)
  expect(shown()).not.toBe(first)
})
