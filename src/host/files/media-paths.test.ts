import { mkdirSync, mkdtempSync, realpathSync, rmSync, symlinkSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, posix, win32 } from 'node:path'
import { afterAll, expect, test } from 'vitest'
import { resolveContainedChild } from './contained-path.ts'
import { fileNameFromTitle } from './file-names.ts'
import { isAllowedMediaProtocolFile, resolveRealMediaPath, sanitizeLocalMediaPath } from './media-paths.ts'

const folder = realpathSync(mkdtempSync(join(tmpdir(), 'lumetra-paths-')))
afterAll(() => rmSync(folder, { recursive: true }))

test.each([
  ['  C:\\Videos\\clip.mp4  ', 'C:\\Videos\\clip.mp4'],
  ['C:/Videos/./clip.mp4', 'C:\\Videos\\clip.mp4'],
  ['C:\\Videos\\a..b.mp4', 'C:\\Videos\\a..b.mp4'],
  ['C:\\Videos\\..\\clip.mp4', undefined],
  ['\\\\server\\share\\clip.mp4', undefined],
  ['//server/share/clip.mp4', undefined],
  ['\\\\?\\C:\\clip.mp4', undefined],
  ['D:clip.mp4', undefined],
  ['\\Videos\\clip.mp4', undefined],
  ['C:\\clip.mp4:hidden', undefined],
  ['C:\\a\0.mp4', undefined],
  ['   ', undefined],
  [5, undefined],
  [undefined, undefined],
])('on Windows %j is %j', (given, clean) => {
  expect(sanitizeLocalMediaPath(given, win32)).toBe(clean)
})

test.each([
  ['/Users/x/clip.mp4', '/Users/x/clip.mp4'],
  // Decomposed letters stay: the file system knows the file by just these.
  ['/Users/x/Vie\u0323\u0302t.mp4', '/Users/x/Vie\u0323\u0302t.mp4'],
  ['/Users/x/a\\b:c.mp4', '/Users/x/a\\b:c.mp4'],
  ['clips/clip.mp4', undefined],
  ['/Users/x/../y/clip.mp4', undefined],
  ['//host/clip.mp4', undefined],
])('elsewhere %j is %j', (given, clean) => {
  expect(sanitizeLocalMediaPath(given, posix)).toBe(clean)
})

test('serves media files only, also behind links', () => {
  const at = (name: string) => join(folder, name)
  mkdirSync(at('phim'))
  for (const name of ['phim/a.MP4', 'secret.txt']) writeFileSync(at(name), 'x')
  symlinkSync(at('phim'), at('link'))
  symlinkSync(at('secret.txt'), at('harmless.png'))
  expect(isAllowedMediaProtocolFile('/a/b.WOFF2', posix)).toBe(true)
  expect(resolveRealMediaPath(at('link/a.MP4'))).toBe(at('phim/a.MP4'))
  for (const refused of ['secret.txt', 'harmless.png', 'missing.mp4'])
    expect([refused, resolveRealMediaPath(at(refused))]).toEqual([refused, undefined])
})

test.each([
  ['a.wav', '/sounds/a.wav'],
  ['/sounds/b/../a.wav', '/sounds/a.wav'],
  ['/SOUNDS/a.wav', '/SOUNDS/a.wav'],
  ['../secret.wav', undefined],
  ['/sounds-old/a.wav', undefined],
  ['.', undefined],
  ['', undefined],
  ['a\0.wav', undefined],
])('inside /sounds %j is %j', (name, path) => {
  expect(resolveContainedChild('/sounds', name)).toBe(path)
})

test.each([
  ['a/b:c', 'a_b_c'],
  ['Bão số 3:  "khẩn cấp"?', 'Bão_số_3_khẩn_cấp_'],
  ['///', '_'],
  ['', 'video'],
  ['x'.repeat(80), 'x'.repeat(56)],
  // The 56th place would part the last letter from its marks, or an emoji in the middle.
  [`${'x'.repeat(55)}g\u0303a`, 'x'.repeat(55)],
  [`${'x'.repeat(55)}🎬`, 'x'.repeat(55)],
])('names a file after the title %j', (title, name) => {
  expect(fileNameFromTitle(title, 'video')).toBe(name)
})
