import { expect, test, vi } from 'vitest'
import { FakeBridge } from '../../../../test/page/fake-bridge.ts'
import { useLumetraStore } from '../../store/index.ts'
import { testScene } from '../../store/test-studio.ts'
import { exportScript } from './export-script.ts'

test('an export says where its files are, how true their times are, and why it failed', async () => {
  const bridge = new FakeBridge()
  vi.stubGlobal('window', { lumetraApi: bridge.api })
  const scenes = [testScene('a', 'Một.', { audioWavPath: '/a.wav' }), testScene('b', 'Hai.')]
  useLumetraStore.setState({ scenes, lastSrtPath: '/cũ.srt' })
  const told = async (answer: Parameters<typeof bridge.answer<'exportScriptAndSrt'>>[1]) => {
    bridge.answer('exportScriptAndSrt', answer)
    await exportScript()
    const { statusToast, lastSrtPath } = useLumetraStore.getState()
    return [statusToast?.kind, statusToast?.message, lastSrtPath]
  }
  const failure = 'Chưa xuất được kịch bản: Ổ đĩa đã đầy.'
  expect(await told(() => ({ ok: false, errorMessage: 'Ổ đĩa đã đầy.' }))).toEqual([
    'error',
    failure,
    '/cũ.srt',
  ])
  expect(
    await told(() => {
      throw new Error('Ổ đĩa đã đầy.')
    }),
  ).toEqual(['error', failure, '/cũ.srt'])
  expect(await told(() => ({ ok: true, txtPath: '/a.txt' }))).toEqual([
    'success',
    'Đã xuất Kịch bản (.txt): /a.txt',
    '/cũ.srt',
  ])
  expect(await told(() => ({ ok: true, txtPath: '/a.txt', srtPath: '/a.srt' }))).toEqual([
    'success',
    'Đã xuất Kịch bản (.txt) & Phụ đề (.srt): /a.srt · 1 câu chưa có giọng nên thời gian phụ đề chỉ là ước tính.',
    '/a.srt',
  ])
})
