import { join } from 'node:path'
import { expect, test } from 'vitest'
import { folderWith, installedIn } from '../places/test-system.ts'
import { getBgmFilePath, listBundledBgms } from './music-library.ts'

test('finds a track by its id, its second id, an old id or its file', () => {
  const bgms = [
    { id: 'first', fileName: 'first.mp3' },
    { id: 'tech-voxel', fileName: 'voxel.mp3', aliasId: 'vox', mood: 'vui' },
    { id: 'gone', fileName: 'gone.mp3' },
  ]
  const root = folderWith({
    'resources/audio/bgm.json': JSON.stringify({ bgms }),
    ...Object.fromEntries(
      ['first', 'voxel', 'extra'].map((name) => [`resources/audio/bgm/${name}.mp3`, 'x']),
    ),
    'resources/audio/secret.mp3': 'x',
  })
  installedIn(root)
  const file = (name: string) => join(root, 'resources/audio/bgm', name)
  expect(listBundledBgms()).toEqual([
    { ...bgms[0], filePath: file('first.mp3') },
    { ...bgms[1], filePath: file('voxel.mp3') },
    bgms[2],
  ])
  expect(
    ['tech-voxel', 'vox', 'tech-pulse', 'extra.mp3', 'gone', 'unknown', '../secret.mp3', 'none', ''].map(
      getBgmFilePath,
    ),
  ).toEqual([
    ...['voxel.mp3', 'voxel.mp3', 'voxel.mp3', 'extra.mp3', 'first.mp3', 'first.mp3', 'first.mp3'].map(file),
    undefined,
    undefined,
  ])
})

test('has no music without a usable list', () => {
  const root = folderWith({ 'resources/audio/bgm.json': '{"bgms": [{"id": "a"}]}' })
  installedIn(root)
  expect(listBundledBgms()).toEqual([])
  expect(getBgmFilePath('a')).toBeUndefined()
})
