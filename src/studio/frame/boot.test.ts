import { beforeEach, expect, test, vi } from 'vitest'
import { FakeBridge } from '../../../test/page/fake-bridge.ts'
import type { HardwareInfo, WorkspaceSession } from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { bootStudio, describeRestoredSession } from './boot.ts'

const opened = useLumetraStore.getState()
const studio = useLumetraStore.getState

opened.setProjectTitle('Bản tin đã lưu')
const session: WorkspaceSession = studio().buildWorkspaceSessionSnapshot()
const savedSession = () => ({ ok: true, enabled: true, session, missingFilesCount: 0 }) as const

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  useLumetraStore.setState({ ...opened, workspaceHydrated: false, statusToast: null })
})

test('the session comes back although the hardware test hangs and everything else fails', async () => {
  const bridge = new FakeBridge({
    loadWorkspaceSession: savedSession,
    listBrandKits: () => [null as never],
  })
  bridge.hold('getCredentialStatus')
  const nextHardwareTest = bridge.hold('detectHardware')
  await bootStudio(bridge.api, () => true)
  expect(studio()).toMatchObject({ projectTitle: 'Bản tin đã lưu', workspaceHydrated: true, hardware: null })
  const hardware = { bestEncoder: 'h264_nvenc' } as HardwareInfo
  ;(await nextHardwareTest()).answer(hardware)
  await vi.waitFor(() => expect(studio().hardware).toEqual(hardware))
})

test('a session that cannot be read is asked for once more, and then its loss is said', async () => {
  const bridge = new FakeBridge()
  await bootStudio(bridge.api, () => true)
  expect(bridge.argumentsOf('loadWorkspaceSession')).toHaveLength(2)
  expect(studio().workspaceHydrated).toBe(true)
  expect(studio().statusToast).toEqual({
    kind: 'error',
    message: 'Không đọc được phiên làm việc trước. File cũ vẫn được giữ lại.',
  })

  let isFirst = true
  bridge.answer('loadWorkspaceSession', () => {
    if (isFirst) {
      isFirst = false
      throw new Error('busy')
    }
    return savedSession()
  })
  await bootStudio(bridge.api, () => true)
  expect(studio().projectTitle).toBe('Bản tin đã lưu')
})

test('what the disk could not give back is said, and what follows is saved', async () => {
  const nothing = { ok: true, enabled: true, session: null, missingFilesCount: 0 } as const
  const bridge = new FakeBridge({ loadWorkspaceSession: () => ({ ...nothing, unreadable: true }) })
  await bootStudio(bridge.api, () => true)
  expect(studio().workspaceHydrated).toBe(true)
  expect(studio().statusToast?.message).toBe('Không đọc được phiên làm việc trước. File cũ vẫn được giữ lại.')

  bridge.answer('loadWorkspaceSession', () => ({
    ...savedSession(),
    session: { ...session, isDemoProject: false },
    disconnectedFilesCount: 4,
  }))
  await bootStudio(bridge.api, () => true)
  expect(studio().statusToast?.message).toMatch(
    /^Đã khôi phục phiên làm việc trước: .* cảnh\. 4 file nằm trên ổ đĩa chưa kết nối; dự án vẫn giữ chúng\.$/,
  )
})

test('nothing is applied once the page has gone', async () => {
  const bridge = new FakeBridge({
    getDefaultOutputDir: () => '/late',
    loadWorkspaceSession: savedSession,
  })
  await bootStudio(bridge.api, () => false)
  expect(studio()).toMatchObject({ outputDir: opened.outputDir, workspaceHydrated: false, statusToast: null })
})

test.each([
  [
    [3, 5, 2],
    false,
    1,
    'vi',
    'Đã khôi phục phiên làm việc trước: 3 bài hàng loạt · 5 tài liệu/video · 2 cảnh (bỏ qua 1 file đã bị xóa khỏi máy).',
  ],
  [[4, 0, 6], true, 0, 'en', 'Restored previous session: 4 queued items.'],
  [[0, 0, 6], true, 3, 'vi', ''],
] as const)('%j', (counts, isDemoProject, missing, language, sentence) => {
  const [queue, assets, scenes] = counts.map((length) => Array(length).fill({})) as [
    never[],
    never[],
    never[],
  ]
  expect(describeRestoredSession({ queue, assets, scenes, isDemoProject }, missing, language)).toBe(sentence)
})
