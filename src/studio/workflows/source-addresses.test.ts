import { expect, test } from 'vitest'
import { parseCustomSourceUrls } from './source-addresses.ts'

test.each([
  ['https://bao.example/tin', ['https://bao.example/tin'], 0],
  ['  bao.example/tin  \r\n\n', ['https://bao.example/tin'], 0],
  ['HTTP://Bao.Example:80', ['http://bao.example/'], 0],
  ['http://203.0.113.7/tin', ['http://203.0.113.7/tin'], 0],
  ['https://bao.example/tin\nhttps://BAO.example/TIN', ['https://bao.example/tin'], 0],
  ['https://b.example/2\nhttps://a.example/1', ['https://b.example/2', 'https://a.example/1'], 0],
  ['Ngập nặng ở Hải Phòng sáng nay https://bao.example/ngap', ['https://bao.example/ngap'], 0],
  ['https://a.example/1 https://b.example/2', ['https://a.example/1', 'https://b.example/2'], 0],
  ['javascript:alert("a.b")', [], 1],
  ['javascript:open("https://a.example")', [], 1],
  ['ftp://bao.example/tin', [], 1],
  ['http://localhost/tin', [], 1],
  ['tin nóng hôm nay. Hết', [], 1],
  ['.example', [], 1],
  ['https://', [], 1],
  [null, [], 0],
])('%j', (text, validUrls, invalid) => {
  const found = parseCustomSourceUrls(text)
  expect(found.validUrls).toEqual(validUrls)
  expect(found.invalidLines).toHaveLength(invalid)
})
