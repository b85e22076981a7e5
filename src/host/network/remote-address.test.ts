import { expect, test } from 'vitest'
import { validateSafeRemoteUrl } from './remote-address.ts'

test.each([
  'http://127.0.0.1/',
  'http://10.1.2.3/',
  'http://0.0.0.0/',
  'http://169.254.169.254/',
  'http://172.16.0.1/',
  'http://172.31.255.255/',
  'http://192.168.0.1/',
  'http://100.64.0.1/',
  'http://2130706433/',
  'http://0x7f000001/',
  'http://3405803783/',
  'http://user@0xCB007107:80/',
  'http:\\\\203.113.7\\',
  'http://[::1]/',
  'http://[0:0:0:0:0:0:0:1]/',
  'http://[fd00::1]/',
  'http://[fc12::1]/',
  'http://[fe80::1]/',
  'http://[::ffff:127.0.0.1]/',
  'http://[::ffff:7f00:1]/',
  'http://[::ffff:a00:1]/',
  'http://[64:ff9b::c0a8:101]/',
  'http://[64:ff9b:1::a00:1]/',
  'http://[2002:c0a8:101::1]/',
  'http://[2002:7f00:1::]/',
  'http://[2001:0:4136:e378:8000:63bf:3fff:fdd2]/',
  'http://[::ffff:0:c0a8:101]/',
  'http://localhost/',
  'http://LOCALHOST.:8080/',
  'http://studio.localhost/',
  'http://printer.local/',
  'ftp://example.com/',
  'file:///etc/passwd',
  'data:text/plain,x',
  'example.com/bai-viet',
  '',
  undefined,
])('refuses %s', (address) => {
  expect(validateSafeRemoteUrl(address)).toBeUndefined()
})

test.each([
  ['http://172.32.0.1/', 'http://172.32.0.1/'],
  ['http://100.128.0.1/', 'http://100.128.0.1/'],
  ['http://169.253.0.1:8080/a', 'http://169.253.0.1:8080/a'],
  ['http://203.0.113.7', 'http://203.0.113.7/'],
  ['http://[::ffff:cb00:7107]/', 'http://[::ffff:cb00:7107]/'],
  ['http://[2001:db8::1]/', 'http://[2001:db8::1]/'],
  ['http://[2002:cb00:7107::1]/', 'http://[2002:cb00:7107::1]/'],
  ['http://198.18.0.5/', 'http://198.18.0.5/'],
  ['  https://vnexpress.net/bai-viet?a=1#x  ', 'https://vnexpress.net/bai-viet?a=1#x'],
  ['https://localhost.example.com/', 'https://localhost.example.com/'],
])('allows %s', (address, parsed) => {
  expect(validateSafeRemoteUrl(address)?.href).toBe(parsed)
})
