import { expect, test } from 'vitest'
import { cleanFolder } from './typed-folder.ts'

test.each([
  ['"C:\\Phim mới\\Quý 1."', 'C:\\Phim mới\\Quý 1'],
  [' D:\\v1.2 \\.phim . ', 'D:\\v1.2\\.phim'],
  ['C:\\a\\..\\b', 'C:\\a\\..\\b'],
  ['C:\\', 'C:\\'],
  ['/nhà/Quý 1.', '/nhà/Quý 1.'],
])('the pasted folder %s is %s', (typed, folder) => {
  expect(cleanFolder(typed)).toBe(folder)
})
