import { expect, test } from 'vitest'
import { CrashRecord } from './crash-record.ts'
import { desktopIn } from './desktop-folder.ts'
import { type DialogRequest, dialogCommand } from './dialog-commands.ts'
import { chosenPaths } from './file-dialogs.ts'
import { browserCandidates } from './find-browser.ts'
import { utf8Locale } from './locale.ts'
import { openCommand, ownBrowserCommand } from './open-outside.ts'
import { userDataFolder } from './user-data.ts'

const TRICKY = 'Phim "hay"; $(rm -rf ~) & \'của\' tôi'
const filter = { name: 'Ảnh', extensions: ['jpg', 'mp4'] }
const open: DialogRequest = { kind: 'open', title: TRICKY, start: `/nhà/${TRICKY}`, multiple: true, filter }
const save: DialogRequest = { kind: 'save', title: 'Lưu', start: '/nhà/tên.lumetra' }

test('Linux dialogs get every text as one argument', () => {
  expect(dialogCommand('zenity', open)).toEqual({
    program: 'zenity',
    args: [
      '--file-selection',
      `--title=${TRICKY}`,
      '--multiple',
      '--separator=\n',
      `--filename=/nhà/${TRICKY}/`,
      '--file-filter=Ảnh | *.[jJ][pP][gG] *.[mM][pP]4',
    ],
  })
  expect(dialogCommand('zenity', save)).toEqual({
    program: 'zenity',
    args: ['--file-selection', '--title=Lưu', '--save', '--confirm-overwrite', '--filename=/nhà/tên.lumetra'],
  })
  expect(dialogCommand('zenity', { kind: 'folder', title: 'Chọn', parent: '7' }).args).toEqual([
    ...['--file-selection', '--title=Chọn', '--modal', '--attach=7', '--directory'],
  ])
  expect(dialogCommand('kdialog', { kind: 'folder', title: 'Chọn', parent: '7' }).args).toEqual([
    ...['--attach', '7'],
    ...['--title', 'Chọn'],
    ...['--getexistingdirectory', '.'],
  ])
})

test('scripts for macOS and Windows stay the same whatever the texts are', () => {
  const script = (tool: 'macos' | 'windows', request: DialogRequest) =>
    dialogCommand(tool, request).args.find((argument) => argument.includes('\n'))
  for (const tool of ['macos', 'windows'] as const) expect(script(tool, open)).toBe(script(tool, save))
  expect(dialogCommand('macos', open).args.slice(2)).toEqual([
    ...['open', TRICKY, `/nhà/${TRICKY}`, 'yes'],
    ...['jpg', 'mp4'],
  ])
  expect(dialogCommand('macos', save).args.slice(2)).toEqual(['save', 'Lưu', '/nhà', 'no', 'tên.lumetra'])
  expect(dialogCommand('windows', { ...save, start: 'C:\\nhà\\tên.lumetra', filter }).env).toEqual({
    DIALOG_KIND: 'save',
    DIALOG_TITLE: 'Lưu',
    DIALOG_START: 'C:\\nhà',
    DIALOG_NAME: 'tên.lumetra',
    DIALOG_MULTIPLE: 'no',
    DIALOG_FILTER: 'Ảnh|*.jpg;*.mp4',
  })
})

const dialogResult = { outcome: 'ended', code: 0, stdout: Buffer.from(''), errorTail: '' } as const

test.each([
  ['macos', { stdout: Buffer.from('/nhà/ảnh.png\n/b.mp4\n\n') }, ['/nhà/ảnh.png', '/b.mp4']],
  ['macos', { code: 1, errorTail: '0:9: execution error: User canceled. (-128)' }, []],
  ['macos', { outcome: 'aborted', code: null, errorTail: 'x' }, []],
  ['zenity', { code: 1, errorTail: 'Gtk-WARNING: no theme' }, []],
] as const)('a dialog of %s that ended with %j gave %j', (tool, result, paths) => {
  expect(chosenPaths(tool, { ...dialogResult, ...result })).toEqual(paths)
})

test.each([
  ['macos', { code: 1, errorTail: 'a warning\nexecution error: no place (-1700)' }, 'no place (-1700)'],
  ['windows', { code: 1, errorTail: 'Add-Type : not allowed\r\n  + CategoryInfo' }, 'Add-Type : not allowed'],
  [
    'windows',
    { code: 1, errorTail: 'New-Object : Only core types are supported in this language mode.\r\n  + x' },
    'Smart App Control',
  ],
  ['windows', { stdout: Buffer.from('C:\\a.png\r\n\\\\NAS\\b.mp4\r\n') }, 'địa chỉ mạng'],
] as const)('a dialog of %s that ended with %j is no "Cancel"', (tool, result, message) => {
  expect(() => chosenPaths(tool, { ...dialogResult, ...result })).toThrow(message)
})

test.each([
  ['linux', 'folder', '/a b', 'xdg-open', ['/a b']],
  ['linux', 'selected', '/a b/c.mp4', 'xdg-open', ['/a b']],
  ['darwin', 'selected', '/a/c.mp4', 'open', ['-R', '/a/c.mp4']],
  ['win32', 'selected', 'C:\\giảm, vui.mp4', 'explorer.exe', ['/select,"C:\\giảm, vui.mp4"']],
  ['win32', 'folder', 'C:\\a, b', 'explorer.exe', ['"C:\\a, b"']],
  [
    'win32',
    'address',
    'https://a.vn/?b&c',
    'rundll32.exe',
    ['url.dll,FileProtocolHandler', 'https://a.vn/?b&c'],
  ],
] as const)('%s opens a %s %s with %s', (platform, what, target, program, args) => {
  expect(openCommand(platform, what, target)).toMatchObject({ program, args })
})

const CHROME = '/Applications/Google Chrome.app'

test.each([
  ['https://a.vn/?b&c', ['-na', CHROME, '--args', 'https://a.vn/?b&c']],
  ['file:///a.pdf', ['-na', CHROME, '--args', 'file:///a.pdf']],
  ['chrome://newtab/', ['-na', CHROME]],
  ['chrome://new-tab-page/', ['-na', CHROME]],
  ['about:blank', undefined],
])('macOS gives %s to the own browser of its user with %j', (address, args) => {
  expect(ownBrowserCommand(`${CHROME}/Contents/MacOS/Google Chrome`, address)?.args).toEqual(args)
})

test('browsers and the user data are looked for where each system keeps them', () => {
  expect(browserCandidates('linux', { PATH: '/x:/y' }).slice(0, 2)).toEqual([
    '/x/google-chrome-stable',
    '/y/google-chrome-stable',
  ])
  expect(browserCandidates('win32', { PROGRAMFILES: 'C:\\P' })[1]).toBe(
    'C:\\P\\Microsoft\\Edge\\Application\\msedge.exe',
  )
  expect(userDataFolder({ LUMETRA_USER_DATA: '/của tôi', XDG_CONFIG_HOME: '/c' }, 'linux')).toBe('/của tôi')
  expect(userDataFolder({ XDG_CONFIG_HOME: '/c' }, 'linux')).toBe('/c/lumetra')
})

const expandable = (value: string) => {
  const bytes = [...Buffer.from(`${value}\0`, 'utf16le')].map((byte) => byte.toString(16).padStart(2, '0'))
  return `hex(2):${bytes.slice(0, 20)},\\\r\n  ${bytes.slice(20)}`
}

test.each([
  [expandable('%USERPROFILE%\\OneDrive\\Máy tính'), 'C:\\Users\\Nguyễn A\\OneDrive\\Máy tính'],
  ['"D:\\\\Bàn làm việc"', 'D:\\Bàn làm việc'],
  // A company may keep it on a server, where videos can't be opened.
  ['"\\\\\\\\server\\\\lan"', undefined],
  [expandable('%GONE%\\Desktop'), undefined],
])('the desktop that Windows notes as %j is %s', (value, folder) => {
  const registry = `Windows Registry Editor Version 5.00\r\n\r\n"Cache"="C:\\\\x"\r\n"Desktop"=${value}\r\n"Fonts"="y"\r\n`
  expect(desktopIn(registry, { USERPROFILE: 'C:\\Users\\Nguyễn A' })).toBe(folder)
})

test.each([
  ['linux', {}, 'C.UTF-8'],
  ['linux', { LANG: 'vi_VN.UTF-8', LC_ALL: 'C' }, 'C.UTF-8'],
  ['linux', { LANG: 'vi_VN.utf8' }, undefined],
  ['darwin', {}, undefined],
] as const)('on %s with %j children get the locale %s', (platform, env, locale) => {
  expect(utf8Locale(platform, env).LC_ALL).toBe(locale)
})

test('a page that crashes is reloaded three times in any 30 seconds', () => {
  const crashes = new CrashRecord()
  const answers = [0, 10_000, 20_000, 30_000, 30_001, 35_000, 40_001].map((time) => crashes.mayReload(time))
  expect(answers).toEqual([true, true, true, false, true, false, true])
})
