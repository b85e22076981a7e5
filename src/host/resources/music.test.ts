import { join } from 'node:path'
import { expect, test } from 'vitest'
import { folderWith, installedIn } from '../places/test-system.ts'
import { getBgmFilePath, listBundledBgms } from './music-library.ts'
import { assignBatchBgmPlaylists, buildPlaylistSequenceForDuration, shuffleArray } from './music-playlists.ts'

/** A random source that repeats these numbers. */
const repeating = (...numbers: number[]) => {
  let next = 0
  return () => numbers[next++ % numbers.length]!
}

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

const tracks = (...lengths: (number | undefined)[]) =>
  lengths.map((durationSec, index) => ({ name: 'ABCDEFGHIJKLMNOPQRSTUVWXYZ'[index], durationSec }))
const names = (sequence: { name?: string }[]) => sequence.map((track) => track.name).join('')

test.each([
  [[100, 100], 250, 'ABA'],
  [[undefined, undefined, undefined], 600, 'ABCABCABCA'],
  [Array(20).fill(undefined), 3600, 'ABCDEFGHIJKLMNOP'],
  [[4, 100], 61, 'AB'],
  [[100, 100], 0, 'A'],
  [[100, 100], Number.NaN, 'A'],
  [[10], 600, 'A'],
  [[], 600, ''],
])('tracks of %j seconds cover %d s as %s', (lengths, total, sequence) => {
  expect(names(buildPlaylistSequenceForDuration(tracks(...lengths), total))).toBe(sequence)
})

test('a random sequence never plays a track twice in a row', () => {
  // Shuffles of two: numbers from 0.5 keep the order, smaller ones turn it.
  const sequence = buildPlaylistSequenceForDuration(tracks(60, 60), 360, 'random', repeating(0.9, 0.1, 0.1))
  expect(names(sequence)).toBe('ABABAB')
  expect(shuffleArray(['A', 'B', 'C'], repeating(0, 0))).toEqual(['B', 'C', 'A'])
})

test('neighbouring videos of a batch open with different tracks', () => {
  const playlists = (...args: Parameters<typeof assignBatchBgmPlaylists>) =>
    assignBatchBgmPlaylists(...args).map((ids) => ids.join(''))
  expect(playlists(4, ['A', 'B', ' B ', 'none', 'C'])).toEqual(['ABC', 'BCA', 'CAB', 'ABC'])
  expect(playlists(2, ['A'], 'random')).toEqual(['A', 'A'])
  expect(playlists(0, ['A', 'B'])).toEqual([])
  expect(playlists(3, ['none'])).toEqual([])
  for (let run = 0; run < 50; run += 1) {
    const leads = playlists(9, ['A', 'B', 'C'], 'random').map((ids) => ids[0])
    expect(leads.slice(0, 3).sort()).toEqual(['A', 'B', 'C'])
    expect(leads.some((lead, index) => lead === leads[index + 1])).toBe(false)
  }
})
