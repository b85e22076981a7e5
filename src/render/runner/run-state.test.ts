import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { basename, join } from 'node:path'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { RenderState } from './run-state.ts'

let folder: string
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'run-state-'))
})
afterEach(() => rmSync(folder, { recursive: true }))

test.each([
  ['a/b:c', 'a_b_c.mp4'],
  ['///', '_.mp4'],
  ['', 'Video_Lumetra.mp4'],
  ['Con', '_Con.mp4'],
  [`${'x'.repeat(55)}😀`, `${'x'.repeat(55)}.mp4`],
])('a video with the title "%s" is called %s', (title, name) => {
  expect(basename(new RenderState().reserveUniqueMp4Path(folder, title))).toBe(name)
})

test('no two exports get the same name, in whatever letters, until it is given back', () => {
  const state = new RenderState()
  const reserve = (title: string) => basename(state.reserveUniqueMp4Path(folder, title))
  writeFileSync(join(folder, 'Tin.mp4'), '')
  expect([reserve('Tin'), reserve('TIN_1'), reserve('Tin')]).toEqual([
    'Tin_1.mp4',
    'TIN_1_1.mp4',
    'Tin_2.mp4',
  ])
  state.releaseReservedMp4Path(join(folder, 'TIN_1.MP4'))
  expect(reserve('Tin')).toBe('Tin_1.mp4')
})
