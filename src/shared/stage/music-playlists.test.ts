import { expect, test } from 'vitest'
import {
  assignBatchBgmPlaylists,
  buildPlaylistSequenceForDuration,
  orderMusic,
  shuffleArray,
} from './music-playlists.ts'

/** A random source that repeats these numbers. */
const repeating = (...numbers: number[]) => {
  let next = 0
  return () => numbers[next++ % numbers.length]!
}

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

test('a project’s random order is the same each time, and another project’s differs', () => {
  const ordered = (id: string) => names(orderMusic(tracks(60, 60, 60, 60, 60, 60), 360, 'random', [{ id }]))
  const orders = ['scene-ai-1-0', 'scene-ai-2-0', 'scene-ai-3-0'].map(ordered)
  expect(ordered('scene-ai-1-0')).toBe(orders[0])
  expect(new Set([...orders, 'ABCDEF']).size).toBe(4)
})
