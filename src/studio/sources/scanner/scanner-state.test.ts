import { expect, test } from 'vitest'
import { testJob } from '../../store/test-studio.ts'
import { findFilmedStories } from './scanner-state.ts'

test('a story is filmed when its item has a film, however its address was copied', () => {
  const isFilmed = findFilmedStories([
    testJob('a', { sourceInput: 'http://www.Tin.example/a/', outputPath: '/a.mp4' }),
    testJob('b', { status: 'error' }),
  ])
  const filmed = ['https://tin.example/a#binh-luan', 'https://tin.example/b', 'https://tin.example/'].map(
    isFilmed,
  )
  expect(filmed).toEqual([true, false, false])
})
