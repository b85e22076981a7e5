import { mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { Scene } from '../../shared/index.ts'
import { Preferences } from '../stores/preferences.ts'
import { OutputFolder } from './output-folder.ts'
import { exportScriptAndSrt } from './script-files.ts'

let folder: string
beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'script-files-'))
})
afterAll(() => rm(folder, { recursive: true, force: true }))

const scene = (ttsSpokenText: string, fields: Partial<Scene> = {}): Scene =>
  ({ phase: 'body', displayHeadline: '', ttsSpokenText, measuredAudioSec: 2, ...fields }) as Scene
const exportTo = (outputDir: string, request: object) =>
  exportScriptAndSrt(new OutputFolder(new Preferences(folder)), {
    projectTitle: '',
    scenes: [],
    outputDir,
    ...request,
  })

test('script and subtitles read well in plain editors, and a second export replaces them', async () => {
  const outputDir = join(folder, 'mới')
  const scenes = [
    scene('Câu một.\nCòn nữa.', { phase: 'hook', displayHeadline: 'Giá <hl>vàng</hl>\ntăng' }),
    scene('Câu hai.'),
  ]
  const request = {
    projectTitle: 'Giá vàng: hôm nay?',
    scenes,
    subtitleConfig: { enabled: false, mode: 'off' },
  }
  await exportTo(outputDir, { ...request, scenes: [] })
  const answer = await exportTo(outputDir, request)
  expect(answer).toEqual({
    ok: true,
    txtPath: join(outputDir, 'Giá_vàng_hôm_nay__kich_ban.txt'),
    srtPath: join(outputDir, 'Giá_vàng_hôm_nay__phu_de.srt'),
  })
  expect(await readdir(outputDir)).toHaveLength(2)
  if (!answer.ok) return
  expect(await readFile(answer.txtPath, 'utf8')).toBe(
    '\uFEFFCẢNH 1 · MỞ ĐẦU\r\nTiêu đề: Giá vàng tăng\r\nLời đọc: Câu một. Còn nữa.\r\n\r\n' +
      'CẢNH 2 · NỘI DUNG\r\nTiêu đề: \r\nLời đọc: Câu hai.\r\n',
  )
  const subtitles = await readFile(answer.srtPath!, 'utf8')
  expect(subtitles).toMatch(/^\uFEFF1\r\n00:00:00,\d{3} --> /)
  expect(subtitles).toContain('Câu hai.')
})

test('without anything to read there are no subtitles', async () => {
  const txtPath = join(folder, 'Kich_ban_Lumetra_kich_ban.txt')
  expect(await exportTo(folder, { scenes: [scene('', { isSoundbite: true })] })).toEqual({
    ok: true,
    txtPath,
  })
})

test('a folder that takes no files is named', async () => {
  const file = join(folder, 'video.mp4')
  await writeFile(file, '')
  const errorMessage = `Không ghi được kịch bản. Hãy kiểm tra quyền ghi của thư mục "${file}" rồi xuất lại.`
  expect(await exportTo(file, {})).toEqual({ ok: false, errorMessage })
})
