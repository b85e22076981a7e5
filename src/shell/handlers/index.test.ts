import { expect, test } from 'vitest'
import { createAnswerer } from './index.ts'

test('a request reaches its handler by its channel, and an unknown channel is refused', async () => {
  const answer = createAnswerer({ getAppVersion: () => '1.2.3' } as never)
  const page = { gone: false, push: () => {}, onOverlayReply: () => () => {} }
  expect(await answer('system:get-app-version', page, [])).toBe('1.2.3')
  for (const channel of ['workspace:save-session-sync', 'getAppVersion', 'constructor', ''])
    await expect(answer(channel, page, [])).rejects.toThrow('chưa có chức năng này')
})
