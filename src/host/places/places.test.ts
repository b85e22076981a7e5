import { existsSync, lstatSync, mkdirSync, readdirSync, readlinkSync, statSync, symlinkSync } from 'node:fs'
import path, { join, posix, win32 } from 'node:path'
import { expect, test, vi } from 'vitest'
import { getFfmpegPath, getVieNeuWorkerScriptPath, SharedEcosystem, standardOutputDir } from '../index.ts'
import { mediaToolCandidates } from '../programs/media-tools.ts'
import {
  getValidatedPy311Candidates,
  hasPythonSitePackage,
  isValidPortablePython311Dir,
} from '../programs/python-runtimes.ts'
import { ensureFastLink, removeLinkIfSymbolic } from './folder-links.ts'
import { getResourcesRoot, getWorkspaceRoot } from './install-roots.ts'
import { type HostSystem, thisSystem } from './system.ts'
import { folderWith, installedIn } from './test-system.ts'

const windows: HostSystem = {
  platform: 'win32',
  env: { LOCALAPPDATA: 'C:\\Users\\Lan\\AppData\\Local', APPDATA: 'C:\\Users\\Lan\\AppData\\Roaming' },
  home: 'C:\\Users\\Lan',
  temp: 'C:\\Temp',
  path: win32,
}
const linux: HostSystem = { platform: 'linux', env: {}, home: '/home/lan', temp: '/tmp', path: posix }
const mac: HostSystem = { platform: 'darwin', env: {}, home: '/Users/lan', temp: '/tmp', path: posix }
const withEnv = (system: HostSystem, env: HostSystem['env']) => ({ ...system, env })

test.each([
  ['Windows', windows, 'C:\\Users\\Lan\\AppData\\Local\\vantorelisk\\shared_bin'],
  [
    'Windows without variables',
    withEnv(windows, {}),
    'C:\\Users\\Lan\\AppData\\Local\\vantorelisk\\shared_bin',
  ],
  ['macOS', mac, '/Users/lan/Library/Application Support/vantorelisk/shared_bin'],
  ['Linux', linux, '/home/lan/.local/share/vantorelisk/shared_bin'],
  ['Linux with a data folder', withEnv(linux, { XDG_DATA_HOME: '/data' }), '/data/vantorelisk/shared_bin'],
  [
    'a moved studio',
    withEnv(linux, { LUMETRA_USER_DATA: '/t', XDG_DATA_HOME: '/data' }),
    '/t/vantorelisk/shared_bin',
  ],
  [
    'a named folder',
    withEnv(linux, { LUMETRA_USER_DATA: '/t', LOCALAPPDATA: '/l' }),
    '/l/vantorelisk/shared_bin',
  ],
])('shared programs on %s', (_name, system, folder) => {
  expect(SharedEcosystem.getSharedBinDir(system)).toBe(folder)
})

test('videos go to the desktop, or into the folder that holds everything', () => {
  expect(standardOutputDir(linux)).toBe('/home/lan/Desktop/Lumetra_Exports')
  expect(standardOutputDir(withEnv(linux, { LUMETRA_USER_DATA: '/t' }))).toBe('/t/Lumetra_Exports')
})

test('tools: the shared copy wins over the shipped one, that one over the system', () => {
  expect(mediaToolCandidates('ffmpeg', ['', 'R:\\ffmpeg.exe'], windows).slice(5, 9)).toEqual([
    'C:\\Users\\Lan\\AppData\\Local\\vantorelisk\\shared_models\\bin\\ffmpeg.exe',
    'R:\\ffmpeg.exe',
    'C:\\ffmpeg\\bin\\ffmpeg.exe',
    'C:\\ProgramData\\chocolatey\\bin\\ffmpeg.exe',
  ])
  expect(mediaToolCandidates('ffmpeg', [], mac)[6]).toBe('/opt/homebrew/opt/ffmpeg-full/bin/ffmpeg')
  const installed =
    'Microsoft/WinGet/Packages/yt-dlp.FFmpeg_Microsoft.Winget.Source_8wekyb3d8bbwe/n8.0/bin/ffmpeg.exe'
  const own = folderWith({ [installed]: '' })
  const withWinget: HostSystem = { ...thisSystem(), platform: 'win32', env: { LOCALAPPDATA: own } }
  expect(SharedEcosystem.resolveMediaBinary('ffmpeg', [], withWinget)).toBe(join(own, installed))
  const root = folderWith({ 'resources/ffmpeg': '', 'local/vantorelisk/shared_bin/tools/ffmpeg': '' })
  installedIn(root)
  const shared = join(root, 'local/vantorelisk/shared_bin/tools/ffmpeg')
  expect(getFfmpegPath()).toBe(shared)
  expect(statSync(shared).mode & 0o777).toBe(0o755)
  expect(SharedEcosystem.resolveMediaBinary('no-such-tool')).toBe('no-such-tool')
})

test('the source tree is found from the code itself', () => {
  vi.spyOn(process, 'cwd').mockReturnValue('/')
  expect(existsSync(join(getResourcesRoot(), 'audio', 'bgm.json'))).toBe(true)
  const root = folderWith({ 'resources/a': '', 'out/app/main.js': '' })
  installedIn(join(root, 'out', 'app'))
  expect(getWorkspaceRoot()).toBe(root)
  vi.restoreAllMocks()
})

test.each([
  ['win32', ['python.exe', 'python311.dll'], true],
  ['win32', ['python.exe', 'python311.dll', 'python312.dll'], false],
  ['win32', ['python.exe'], false],
  ['win32', ['pyvenv.cfg', 'Scripts/python.exe'], true],
  ['win32', ['pyvenv.cfg', 'python311.dll'], false],
  ['linux', ['bin/python3.11'], true],
  ['linux', ['bin/python3'], true],
  ['darwin', ['bin/perl'], false],
] as const)('on %s a folder with %j is a Python runtime: %s', (platform, files, valid) => {
  const folder = folderWith(Object.fromEntries(files.map((file) => [file, ''])))
  expect(isValidPortablePython311Dir(folder, { ...thisSystem(), platform, path })).toBe(valid)
})

test('the Python with the wanted package is preferred, even to the one that was named', () => {
  const root = folderWith({
    'named/bin/python3.11': '',
    'python_runtime/bin/python3': '',
    'python_runtime/lib/python3.11/site-packages/vieneu/__init__.py': '',
    'debian/bin/python3': '',
    'debian/local/lib/python3.11/dist-packages/edge_tts/__init__.py': '',
    'resources/a': '',
  })
  installedIn(root)
  vi.stubEnv('LUMETRA_PYTHON_EXE', ` ${join(root, 'named/bin/python3.11')} `)
  const runtime = join(root, 'python_runtime/bin/python3')
  expect(getValidatedPy311Candidates().slice(0, 2)).toEqual([join(root, 'named/bin/python3.11'), runtime])
  expect(SharedEcosystem.findPortablePython311Executable()).toBe(join(root, 'named/bin/python3.11'))
  expect(hasPythonSitePackage(runtime, 'vieneu')).toBe(true)
  expect(hasPythonSitePackage(join(root, 'named/bin/python3.11'), 'vieneu')).toBe(false)
  expect(hasPythonSitePackage(join(root, 'debian/bin/python3'), 'edge_tts')).toBe(true)
})

test('a component of another program is found on Windows, linked, and a miss is remembered', () => {
  const root = folderWith({ 'Programs/Other/resources/python_runtime/python.exe': '' })
  const system: HostSystem = { ...thisSystem(), platform: 'win32', env: { LOCALAPPDATA: root } }
  const find = (name: string, from: string, on = system) =>
    SharedEcosystem.discoverEcosystemComponentOnMiss(name, undefined, on, [join(root, from)])
  expect(find('python_runtime', 'Programs')).toBe(join(root, 'Programs/Other/resources/python_runtime'))
  expect(find('python_runtime', 'Programs', { ...system, platform: 'linux' })).toBeNull()
  expect(find('late', 'Programs')).toBeNull()
  mkdirSync(join(root, 'Programs/Other/late'))
  expect(find('late', 'Programs')).toBeNull()
  vi.useFakeTimers({ now: Date.now() + 31_000 })
  expect(find('late', 'Programs')).toBe(join(root, 'Programs/Other/late'))
  vi.useRealTimers()
})

test('a worker script beside the resources wins over the shipped one', () => {
  const root = folderWith({ 'resources/workers/vieneu_worker.py': '', 'workers/vieneu_worker.pyc': '' })
  installedIn(root)
  expect(getVieNeuWorkerScriptPath()).toBe(join(root, 'resources/workers/vieneu_worker.py'))
})

test('links are corrected, real folders never touched', () => {
  const root = folderWith({ 'target/file': 'x', 'real/file': 'x', 'other/file': 'x' })
  const at = (name: string) => join(root, name)
  symlinkSync(at('TARGET'), at('same'))
  symlinkSync(at('other'), at('wrong'))
  symlinkSync(at('gone'), at('dangling'))
  for (const name of ['new', 'same', 'wrong', 'dangling', 'real']) ensureFastLink(at(name), at('target'))
  expect(['new', 'same', 'wrong', 'dangling'].map((name) => readlinkSync(at(name)))).toEqual([
    at('target'),
    at('TARGET'),
    at('target'),
    at('target'),
  ])
  for (const name of ['new', 'real']) removeLinkIfSymbolic(at(name))
  expect(lstatSync(at('new'), { throwIfNoEntry: false })).toBeUndefined()
  expect(readdirSync(at('real')).concat(readdirSync(at('target')))).toEqual(['file', 'file'])
})

test('old installers go; uninstallers only from the own cache', () => {
  const names = ['Lumetra_v1.2.exe', 'lumetra.exe', 'Uninstall Lumetra.exe', 'uninstall-other.exe', 'a.txt']
  const both = ['local/vantorelisk/lumetra', 'app'].flatMap((place) =>
    names.map((name) => `${place}/${name}`),
  )
  const root = folderWith(Object.fromEntries(both.map((name) => [name, ''])))
  installedIn(root)
  const system: HostSystem = { ...thisSystem(), platform: 'win32' }
  SharedEcosystem.cleanupStaleInstallers(join(root, 'app'), system)
  expect(readdirSync(join(root, 'app')).length).toBe(5)
  expect(readdirSync(join(root, 'local/vantorelisk/lumetra')).sort()).toEqual([
    'Uninstall Lumetra.exe',
    'a.txt',
    'lumetra.exe',
  ])
})

test('the shared folders are made once, with links beside the user data', () => {
  const root = folderWith()
  installedIn(root)
  SharedEcosystem.initializeSharedFolders()
  expect(readlinkSync(join(root, 'user/shared/models'))).toBe(join(root, 'local/vantorelisk/shared_models'))
  expect(existsSync(join(root, 'local/vantorelisk/lumetra'))).toBe(true)
})
