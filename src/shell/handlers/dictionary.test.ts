import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { setInstallation } from '../../host/index.ts'
import { DEFAULT_PRONUNCIATION_CONFIG } from '../../shared/index.ts'
import { dictionaryHandlers } from './dictionary.ts'

const origin = { gone: false, push: () => {}, onOverlayReply: () => () => {} }
const { getPronunciationDict, savePronunciationDict, previewPronunciationDict } = dictionaryHandlers()
let folder: string
beforeAll(() => {
  folder = mkdtempSync(join(tmpdir(), 'dictionary-'))
  const places = { appPath: folder, resourcesPath: folder, appDataDir: folder, userDataDir: folder }
  setInstallation({ packaged: false, ...places })
})
afterAll(() => {
  setInstallation(undefined)
  rmSync(folder, { recursive: true })
})

test('a sentence is tried with the edited dictionary, and else with the stored one', async () => {
  const text =
    'Sinh ngày 1/5/1990, lúc 14:30 mua trên Shopee giá 250.000 VNĐ, giảm 12,5%, chỉ còn 1,3 triệu và chiếm 1/5 ngân sách.'
  expect(previewPronunciationDict(origin, { text, lang: 'vi-VN' })).toEqual({
    ok: true,
    input: text,
    output:
      'Sinh ngày một tháng năm năm một nghìn chín trăm chín mươi, lúc mười bốn giờ ba mươi phút mua trên Sóp pi giá hai trăm năm mươi nghìn đồng, giảm mười hai phẩy năm phần trăm, chỉ còn một phẩy ba triệu và chiếm một phần năm ngân sách.',
  })
  const decorated = { text: '🔥 #Sale 5 ngày', lang: 'vi-VN' }
  expect(previewPronunciationDict(origin, decorated)).toMatchObject({ output: 'Sale năm ngày' })
  const config = { ...DEFAULT_PRONUNCIATION_CONFIG, enabled: false }
  expect(previewPronunciationDict(origin, { text, lang: 'vi-VN', config })).toMatchObject({ output: text })

  expect(await savePronunciationDict(origin, config)).toEqual({ ok: true, config })
  expect(getPronunciationDict()).toEqual({ ok: true, config })
  expect(previewPronunciationDict(origin, { text, lang: 'vi-VN' })).toMatchObject({ output: text })
})
