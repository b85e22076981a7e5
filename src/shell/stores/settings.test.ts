import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { writeFileAtomic } from '../../host/index.ts'
import type { BrandKit, ConfigPreset } from '../../shared/index.ts'
import { BrandKits } from './brand-kits.ts'
import { ConfigPresets } from './config-presets.ts'
import { JsonStore } from './json-file.ts'
import { Preferences } from './preferences.ts'

let folder: string
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'lumetra-cài đặt-'))
})
afterEach(() => rmSync(folder, { recursive: true }))

const DISK_FULL = async () => {
  throw Object.assign(new Error('no space left on device'), { code: 'ENOSPC' })
}
const preset = (fields: Partial<ConfigPreset>) => fields as ConfigPreset
const kit = (fields: Partial<BrandKit>) => fields as BrandKit

test('40 presets are kept, the newest first, and a failed save loses none', async () => {
  let write = writeFileAtomic
  const presets = new ConfigPresets(folder, (...args) => write(...args))
  for (let index = 0; index < 41; index += 1)
    await presets.saveConfigPreset(preset({ id: `p${index}`, name: `Mẫu ${index}` }))
  const kept = Array.from({ length: 40 }, (_, index) => `p${40 - index}`)
  expect((await presets.readConfigPresets()).map(({ id }) => id)).toEqual(kept)

  write = DISK_FULL
  await expect(presets.saveConfigPreset(preset({ name: 'Mới' }))).rejects.toThrow(
    'Chưa lưu được mẫu cấu hình. Hãy kiểm tra dung lượng và quyền ghi của ổ đĩa rồi thử lại.',
  )
  expect((await new ConfigPresets(folder).readConfigPresets()).map(({ id }) => id)).toEqual(kept)
})

test('presets get clean names, paths and ids of their own', async () => {
  const presets = new ConfigPresets(folder)
  const both = await Promise.all([
    presets.saveConfigPreset(preset({ name: '   ' })),
    presets.saveConfigPreset(preset({})),
  ])
  expect(new Set(both[1]!.map(({ id }) => id)).size).toBe(2)
  expect(both[1]!.map(({ name }) => name)).toEqual(['Mẫu chưa đặt tên', 'Mẫu chưa đặt tên'])

  const [saved] = await presets.saveConfigPreset(
    preset({
      id: 'x',
      name: ` ${'a'.repeat(100)}`,
      outputDir: '../x',
      customBgmPath: '/nhạc/a.mp3',
      voiceId: 'v',
    }),
  )
  expect(saved).toMatchObject({ name: 'a'.repeat(64), customBgmPath: '/nhạc/a.mp3', voiceId: 'v' })
  expect(saved).not.toHaveProperty('outputDir', expect.anything())
  const replaced = await presets.saveConfigPreset(preset({ id: both[0]![0]!.id, name: 'Mới' }))
  expect(replaced.map(({ name }) => name)).toEqual(['a'.repeat(64), 'Mẫu chưa đặt tên', 'Mới'])
  expect(await presets.deleteConfigPreset('x')).toHaveLength(2)
})

test('there is always a brand kit', async () => {
  const kits = new BrandKits(folder)
  const ids = async () => (await kits.readBrandKits()).map(({ id }) => id)
  const defaults = await ids()
  expect(defaults).toHaveLength(2)

  const name = `${'x'.repeat(59)}😀`
  const saved = (
    await kits.saveBrandKit(kit({ id: 'mine', name, channelBadge: 'B'.repeat(50), logoPath: 'logo.png' }))
  )[2]
  expect(saved).toMatchObject({ name: 'x'.repeat(59), channelBadge: 'B'.repeat(40) })
  expect(saved?.logoPath).toBeUndefined()
  expect((await kits.saveBrandKit(kit({})))[3]).toMatchObject({
    name: 'Kênh của tôi',
    channelBadge: 'KÊNH CỦA TÔI',
  })

  for (const id of await ids()) await kits.deleteBrandKit(id)
  expect(await ids()).toHaveLength(1)
  const twins = [kit({ id: 'same' }), kit({ id: 'same' })]
  writeFileSync(join(folder, 'brand-kits.json'), JSON.stringify(twins))
  expect((await kits.deleteBrandKit('same')).map(({ id }) => id)).toEqual(defaults)
  await expect(new BrandKits(folder, DISK_FULL).saveBrandKit(kit({}))).rejects.toThrow(
    'Chưa lưu được bộ nhận diện.',
  )
})

test('an entry that is none costs only itself, and a kit that lacks something is completed', async () => {
  const stored = '[null,7,{"id":"mine","name":"Kênh tôi","primaryColorHex":3,"logoPath":"/logo.png"}]'
  for (const name of ['brand-kits.json', 'config-presets.json']) writeFileSync(join(folder, name), stored)
  expect(await new BrandKits(folder).readBrandKits()).toEqual([
    expect.objectContaining({
      id: 'mine',
      name: 'Kênh tôi',
      logoPath: '/logo.png',
      primaryColorHex: '#700000',
    }),
  ])
  expect((await new ConfigPresets(folder).readConfigPresets()).map(({ id }) => id)).toEqual(['mine'])
})

test('a damaged file is put aside before the next save takes its place', async () => {
  const file = join(folder, 'config-presets.json')
  writeFileSync(file, '[{"id":"precious","na')
  const presets = new ConfigPresets(folder)
  expect(await presets.readConfigPresets()).toEqual([])
  await presets.saveConfigPreset(preset({ id: 'new' }))
  expect(readFileSync(`${file}.bad`, 'utf8')).toContain('precious')
  expect(JSON.parse(readFileSync(file, 'utf8'))).toHaveLength(1)
})

test('a list that something holds is neither taken for empty nor written over', async () => {
  await new BrandKits(folder).saveBrandKit(kit({ id: 'mine' }))
  const file = join(folder, 'brand-kits.json')
  const before = readFileSync(file, 'utf8')
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const store = new JsonStore<string[]>({
    path: file,
    isUsable: (value): value is string[] => Array.isArray(value),
    fallback: () => ['without it'],
    read: async () => {
      throw Object.assign(new Error('no file handle free'), { code: 'EMFILE' })
    },
  })
  const answers = Promise.allSettled([store.read(), store.change(() => [])])
  await vi.advanceTimersByTimeAsync(20_000)
  vi.useRealTimers()
  expect(await answers).toMatchObject([{ value: ['without it'] }, { status: 'rejected' }])
  expect(readFileSync(file, 'utf8')).toBe(before)
})

test('preferences keep the fields that a change leaves out', async () => {
  const preferences = new Preferences(folder)
  expect([await preferences.readPreferences(), existsSync(join(folder, 'preferences.json'))]).toEqual([
    {},
    false,
  ])
  await preferences.writePreferences({ lastMediaDir: '/a', rememberWorkspace: false })
  await preferences.writePreferences({ outputDir: '/b' })
  expect(await new Preferences(folder).readPreferences()).toEqual({
    lastMediaDir: '/a',
    rememberWorkspace: false,
    outputDir: '/b',
  })
})
