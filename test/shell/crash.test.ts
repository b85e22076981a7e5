import { execFileSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, readdirSync, rmSync, statSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test } from 'vitest'
import type { StudioExportResult } from '../../src/shared/index.ts'
import { type Studio, startStudio } from '../program.ts'
import { makePhoto, makeScene } from '../render/material.ts'

/** `CRASHES=10` for a thorough trial. */
const CRASHES = Number(process.env.CRASHES ?? 1)
const SCENES = 6
const SCENE_SEC = 4

const userData = mkdtempSync(join(tmpdir(), 'lumetra-của tôi '))
const temp = join(userData, 'tạm')
mkdirSync(temp)
const outputDir = join(userData, 'Video')
let studio: Studio | undefined
afterAll(async () => {
  await studio?.quit()
  rmSync(userData, { recursive: true, force: true })
})

/** Every frame of a film that can be decoded. */
function countFrames(film: string): number {
  const args = [
    '-v',
    'error',
    '-count_frames',
    '-select_streams',
    'v',
    '-show_entries',
    'stream=nb_read_frames',
  ]
  return Number(
    execFileSync('ffprobe', [...args, '-of', 'csv=p=0', film], { encoding: 'utf8' }).replace(',', ''),
  )
}
const processes = () =>
  execFileSync('ps', ['-eo', 'args'], { encoding: 'utf8', env: { ...process.env, LC_ALL: 'C.UTF-8' } })
    .split('\n')
    .filter((line) => line.includes(userData))

test('after a kill in the middle of an export the next one gives a whole film', {
  timeout: 600_000,
}, async () => {
  const photo = await makePhoto(join(userData, 'ảnh.png'), 1600, 900, ['0x2563EB', '0xF59E0B'])
  const scenes = Array.from({ length: SCENES }, (_, index) =>
    makeScene({ id: `s${index}`, mediaPath: photo, estimatedDurationSec: SCENE_SEC }),
  )
  const request = { projectTitle: 'phim', outputDir, exportQuality: '720p', bgmId: 'none', scenes }
  const makeFilm = `lumetraApi.exportStudioProject(${JSON.stringify(request)})`
  for (let crash = 1; crash <= CRASHES; crash += 1) {
    studio = await startStudio(userData, { TMPDIR: temp })
    void studio.page.evaluate(makeFilm).catch(() => {})
    const moment = Math.round(Math.random() * 8000)
    await new Promise((resolve) => setTimeout(resolve, moment))
    for (const name of readdirSync(temp).filter((one) => one.startsWith('lumetra_export_')))
      expect(statSync(join(temp, name)).mode & 0o777, 'others look into the work folder').toBe(0o700)
    studio.process.kill('SIGKILL')
    await studio.ended
    await expect.poll(() => processes().filter((line) => line.includes('ffmpeg'))).toEqual([])

    studio = await startStudio(userData, { TMPDIR: temp })
    const film = (await studio.page.evaluate(makeFilm)) as StudioExportResult
    expect(film, `killed after ${moment} ms`).toMatchObject({ ok: true })
    const { outputPath = '', durationSec = 0 } = film
    expect(Math.abs(countFrames(outputPath) - durationSec * 30)).toBeLessThan(3)
    const unfinished = () => [
      ...readdirSync(outputDir).filter((name) => name.includes('.part.')),
      ...readdirSync(temp).filter((name) => name.startsWith('lumetra_export_')),
      ...readdirSync(userData).filter((name) => name.endsWith('.tmp')),
    ]
    await expect.poll(unfinished).toEqual([])
    await studio.quit()
    studio = undefined
    expect(processes()).toEqual([])
  }
})
