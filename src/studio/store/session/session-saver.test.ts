import { expect, it } from 'vitest'
import { BACK_END_LOST, type SessionSaveResult, type WorkspaceSession } from '../../../shared/index.ts'
import { readPainterPictures } from '../painter-pictures.ts'
import { openTestStudio, type TestStudio } from '../test-studio.ts'
import { createSessionSaver, type SessionSaver } from './session-saver.ts'

interface HeldSave {
  session: WorkspaceSession
  answer(result: SessionSaveResult): Promise<void>
}

/** A studio whose saves wait until the test answers them. */
function openSavedStudio(): { studio: TestStudio; saver: SessionSaver; saves: HeldSave[] } {
  const saves: HeldSave[] = []
  const studio = openTestStudio({
    backEnd: {
      saveWorkspaceSession: (session) =>
        new Promise((resolve) => {
          saves.push({
            session,
            async answer(result) {
              resolve(result)
              await new Promise(setImmediate)
            },
          })
        }),
    },
  })
  const saver = createSessionSaver(studio.store, studio.environment)
  saver.startWorkspaceAutoSave()
  return { studio, saver, saves }
}

const titles = (saves: HeldSave[]): string[] => saves.map(({ session }) => session.projectTitle)

it('saves nothing before the former session is back', async () => {
  const { studio, saver, saves } = openSavedStudio()
  studio.now.setProjectTitle('a')
  studio.wait(9000)
  expect(await saver.flushWorkspaceSessionAsync()).toBe(false)
  expect(saver.flushWorkspaceSessionSync()).toBe(false)
  expect(saves).toHaveLength(0)
})

it('saves after a quiet moment, and before a second is over when there is none', async () => {
  const { studio, saves } = openSavedStudio()
  studio.now.setBgmPlayMode('random')
  studio.now.setWorkspaceHydrated(true)
  studio.now.setProjectTitle('a')
  studio.wait(100)
  studio.now.setProjectTitle('b')
  studio.wait(249)
  expect(saves).toHaveLength(0)
  studio.wait(1)
  expect(titles(saves)).toEqual(['b'])
  await saves[0]!.answer({ ok: true, savedAt: '2026-03-05T05:00:00.000Z' })
  expect(studio.now.lastWorkspaceSavedAt).toBe('2026-03-05T05:00:00.000Z')
  for (let ms = 0; ms < 1000; ms += 100) {
    studio.now.setProjectTitle(`${ms}`)
    studio.wait(100)
  }
  expect(saves).toHaveLength(2)
  await saves[1]!.answer({ ok: true })
  studio.wait(250)
  await saves[2]!.answer({ ok: true })
  studio.now.setBgmPlayMode('sequential')
  studio.now.setStageZoomPercent(50)
  studio.wait(60_000)
  expect(saves).toHaveLength(3)
})

it('runs one save at a time, and the next one has the newest state', async () => {
  const { studio, saver, saves } = openSavedStudio()
  studio.now.setWorkspaceHydrated(true)
  studio.now.setProjectTitle('a')
  const first = saver.flushWorkspaceSessionAsync()
  for (const title of ['b', 'c']) {
    studio.now.setProjectTitle(title)
    studio.wait(300)
  }
  const second = saver.flushWorkspaceSessionAsync()
  studio.now.setProjectTitle('d')
  expect(titles(saves)).toEqual(['a'])
  await saves[0]!.answer({ ok: true })
  expect(titles(saves)).toEqual(['a', 'd'])
  await saves[1]!.answer({ ok: true })
  expect(await Promise.all([first, second])).toEqual([true, true])
})

it('says once that saving fails, and tries again until it works', async () => {
  const { studio, saves } = openSavedStudio()
  studio.now.setWorkspaceHydrated(true)
  studio.now.setProjectTitle('a')
  studio.wait(250)
  await saves[0]!.answer({ ok: false, errorMessage: 'ENOSPC' })
  expect(studio.now.statusToast).toEqual({
    kind: 'error',
    message: 'Chưa lưu được phiên làm việc. Hãy kiểm tra dung lượng và quyền ghi của ổ đĩa.',
  })
  studio.now.setStatusToast(null)
  studio.wait(4999)
  expect(saves).toHaveLength(1)
  studio.wait(1)
  await saves[1]!.answer({ ok: false })
  expect(studio.now.statusToast).toBeNull()
  studio.wait(5000)
  await saves[2]!.answer({ ok: true })
  studio.wait(60_000)
  expect(titles(saves)).toEqual(['a', 'a', 'a'])
  studio.now.setProjectTitle('b')
  studio.wait(250)
  await saves[3]!.answer({ ok: false })
  expect(studio.now.statusToast?.kind).toBe('error')
  studio.wait(5000)
  await saves[4]!.answer({ ok: true })
  expect(studio.now.statusToast).toBeNull()
})

it('says it again when another message took its place, until she has dismissed it', async () => {
  const { studio, saves } = openSavedStudio()
  studio.now.setWorkspaceHydrated(true)
  studio.now.setProjectTitle('a')
  studio.wait(250)
  const failNext = () =>
    saves
      .at(-1)!
      .answer({ ok: false })
      .then(() => studio.wait(5000))
  await failNext()
  const warning = studio.now.statusToast
  studio.now.setStatusToast({ kind: 'info', message: 'Đang tạo giọng đọc...' })
  await failNext()
  expect(studio.now.statusToast?.kind).toBe('info')
  studio.now.setStatusToast(null)
  await failNext()
  expect(studio.now.statusToast).toBe(warning)
  studio.now.setStatusToast(null)
  await failNext()
  expect(studio.now.statusToast).toBeNull()
})

it('does not blame the disk when the back end is gone', async () => {
  const saveWorkspaceSession = () => Promise.reject(new Error(BACK_END_LOST))
  const studio = openTestStudio({ backEnd: { saveWorkspaceSession } })
  studio.now.setWorkspaceHydrated(true)
  expect(await createSessionSaver(studio.store, studio.environment).flushWorkspaceSessionAsync()).toBe(false)
  expect(studio.now.statusToast).toEqual({ kind: 'error', message: BACK_END_LOST })
})

it('writes waiting settings too when the window closes or the page goes', async () => {
  const { studio, saver, saves } = openSavedStudio()
  studio.now.setWorkspaceHydrated(true)
  studio.now.setTheme('light')
  void saver.flushWorkspaceSessionAsync()
  expect([...studio.stored.values()].join()).toContain('"theme":"light"')
  studio.now.setTheme('cream')
  expect(saver.flushWorkspaceSessionSync()).toBe(true)
  expect([...studio.stored.values()].join()).toContain('"theme":"cream"')
  expect(saves.map(({ session }) => session.theme)).toEqual(['light', 'cream'])
})

it('reads ahead only the pictures that the painter draws, each once', async () => {
  const read: string[] = []
  const studio = openTestStudio({
    backEnd: {
      readImageDataUrl: async (path) => {
        read.push(path)
        if (path === '/hong.png') throw new Error('damaged')
        return `data:${path}`
      },
    },
  })
  const session = studio.now.buildWorkspaceSessionSnapshot()
  const { customOverlay } = session
  const background = {
    ...customOverlay.background,
    mode: 'custom_media' as const,
    customMediaPath: '/nen.mp4',
  }
  await readPainterPictures(studio.store, studio.environment, {
    ...session,
    brandKit: {
      ...session.brandKit,
      logoPath: '/logo.png',
      stickerLeftPath: '/LOGO.png',
      stickerRightPath: '/hong.png',
    },
    customOverlay: { ...customOverlay, background: { ...background, customMediaKind: 'video' } },
  })
  expect(read).toHaveLength(2)
  expect(Object.values(studio.now.imageDataUrlCache)).toHaveLength(1)
})
