import { copyFileSync, mkdirSync, mkdtempSync, rmSync, symlinkSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest'
import { drawSubtitledClip } from '../../../test/fakes/subtitled-clips.ts'
import { getFfmpegPath, onSearchPath, runChild } from '../../host/index.ts'
import type { DelogoRect } from '../../shared/index.ts'
import { SubtitleScan } from './subtitle-scan.ts'

vi.setConfig({ testTimeout: 120_000, hookTimeout: 120_000 })
const folder = mkdtempSync(join(tmpdir(), 'lumetra-subtitles-test-'))
const wide = join(folder, 'ngang.mp4')
const tall = join(folder, 'dọc.mp4')
const clean = join(folder, 'sạch.mp4')
const TEXTS = [
  'Mưa lớn suốt đêm qua ở nhiều quận',
  'Người dân lội nước đi làm từ sớm',
  'Xe chết máy giữa phố đông',
]
const scans: SubtitleScan[] = []

beforeAll(async () => {
  await drawSubtitledClip(wide, { size: '1280x720', texts: TEXTS, fontSize: 18, margin: 10 })
  const lines = TEXTS.map((text) => `${text}\nvà các vùng lân cận vẫn còn chưa rút nước`)
  await drawSubtitledClip(tall, {
    size: '720x1280',
    texts: lines,
    fontSize: 10,
    margin: 60,
    color: '&H00FFFF',
  })
  await drawSubtitledClip(clean, { size: '1280x720', texts: [], fontSize: 18, margin: 10 })
})
afterEach(() => {
  vi.unstubAllEnvs()
  for (const scan of scans.splice(0)) scan.shutdownOcrDaemon()
})
afterAll(() => rmSync(folder, { recursive: true }))

function openScan(): SubtitleScan {
  const scan = new SubtitleScan()
  scans.push(scan)
  return scan
}
const REQUEST = { maxRegions: 2, durationSec: 10 }
const covers = ({ y, h }: DelogoRect, from: number, to: number) => y <= from && y + h >= to

test('finds the subtitles of a clip and nothing in a clean one, one after another', async () => {
  const scan = openScan()
  const progress: number[] = []
  const onProgress = (event: { progress: number; videoPath: string }) => {
    expect(event.videoPath).toBe(wide)
    progress.push(event.progress)
  }
  const [inWide, inTall, inClean, again] = await Promise.all([
    scan.detectSubtitleRegionsFromVideo(wide, { ...REQUEST, onProgress }),
    scan.detectSubtitleRegionsFromVideo(tall, REQUEST),
    scan.detectSubtitleRegionsFromVideo(clean, REQUEST),
    scan.detectSubtitleRegionsFromVideo(wide, {
      ...REQUEST,
      searchRegion: { x: 0.1, y: 0.68, w: 0.8, h: 0.3 },
    }),
  ])
  expect(inWide).toMatchObject({ ok: true, frameWidth: 1280, regions: [{ x: 0.1, w: 0.8 }] })
  expect(covers(inWide.regions[0]!, 0.916, 0.962)).toBe(true)
  expect(inTall.regions).toHaveLength(1)
  expect(covers(inTall.regions[0]!, 0.731, 0.791)).toBe(true)
  // Its lines are wider than the searched part.
  expect(inTall.regions[0]!.x).toBeLessThan(0.07)
  expect(inTall.regions[0]!.x + inTall.regions[0]!.w).toBeGreaterThan(0.93)
  for (const { regions } of [inWide, inTall]) expect(regions[0]!.h).toBeLessThan(0.1)
  expect(inClean).toMatchObject({ ok: false, regions: [] })
  expect(inClean.errorMessage).toBeUndefined()
  expect(again.regions).toEqual(inWide.regions)
  expect(progress).toEqual(progress.toSorted((a, b) => a - b))
  expect(progress.at(-1)).toBe(100)

  // Another clip under the same name is read anew.
  copyFileSync(clean, wide)
  expect(await scan.detectSubtitleRegionsFromVideo(wide, REQUEST)).toMatchObject({ regions: [] })
})

test('finds them in a long clip, also when its only whole picture has none', async () => {
  const long = join(folder, 'dài.mp4')
  const texts = [' ', ...TEXTS]
  await drawSubtitledClip(long, {
    size: '640x360',
    texts,
    fontSize: 18,
    margin: 10,
    seconds: 64,
    keyFrames: 9999,
  })
  const { regions } = await openScan().detectSubtitleRegionsFromVideo(long, REQUEST)
  expect(regions).toHaveLength(1)
})

test('a worker that is killed in the middle costs one repeat, and a damaged clip says so', async () => {
  const scan = openScan()
  let kills = 0
  const onProgress = async ({ progress }: { progress: number }) => {
    if (progress < 20 || progress > 40 || kills > 0) return
    kills += 1
    const worker = await runChild('pgrep', ['-P', String(process.pid), '-f', 'subtitle_worker.py'])
    process.kill(Number(worker.stdout), 'SIGKILL')
  }
  const found = await scan.detectSubtitleRegionsFromVideo(tall, { ...REQUEST, onProgress })
  expect([kills, found.regions.length]).toEqual([1, 1])

  const broken = join(folder, 'hỏng.mp4')
  writeFileSync(broken, 'no clip')
  const answer = await scan.detectSubtitleRegionsFromVideo(broken, REQUEST)
  expect(answer).toMatchObject({
    ok: false,
    regions: [],
    errorMessage: expect.stringContaining('Chưa quét được'),
  })
})

/** A package of the same shape as the real one. It reads only when it has its models. */
const EASYOCR = `import os, subprocess
os.environ["OMP_THREAD_LIMIT"] = "1"
class Reader:
    def __init__(self, languages, gpu, download_enabled, verbose):
        if download_enabled or MISSING:
            raise FileNotFoundError("craft_mlt_25k.pth")
    def readtext(self, image, canvas_size):
        header, pixels = image[:image.index(b"255") + 4], image[image.index(b"255") + 4:]
        plain = header + pixels.translate(bytes(0 if value > 200 else 255 for value in range(256)))
        command = ["tesseract", "stdin", "stdout", "--psm", "11", "-l", "vie", "tsv"]
        table = subprocess.run(command, input=plain, capture_output=True).stdout.decode()
        rows = [row.split("\\t") for row in table.splitlines()[1:]]
        lines = {tuple(row[2:5]): row for row in rows if row[0] == "4"}
        for key in {tuple(row[2:5]) for row in rows if row[0] == "5" and float(row[10]) > 60}:
            x, y, w, h = map(int, lines[key][6:10])
            yield [[x, y], [x + w, y], [x + w, y + h], [x, y + h]], "a whole line", 0.9
`

test.each([
  ['reads', false],
  ['leaves the reading to Tesseract when its models are missing', true],
])('EasyOCR %s', async (_, isMissing) => {
  const packages = join(folder, `packages-${isMissing}`)
  mkdirSync(packages)
  writeFileSync(join(packages, 'easyocr.py'), `MISSING = ${isMissing ? 'True' : 'False'}\n${EASYOCR}`)
  vi.stubEnv('PYTHONPATH', packages)
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const { regions } = await openScan().detectSubtitleRegionsFromVideo(tall, REQUEST)
  expect(regions).toHaveLength(1)
  expect(covers(regions[0]!, 0.731, 0.791)).toBe(true)
  expect(warn.mock.calls.flat().join(' ').includes('This fetches them')).toBe(isMissing)
  warn.mockRestore()
})

/** A search path with these programs only. */
function pathWith(name: string, programs: Record<string, string>): string {
  const bin = join(folder, name)
  mkdirSync(bin)
  for (const program of ['ffmpeg', 'ffprobe', 'python3'])
    symlinkSync(onSearchPath(program).at(-1)!, join(bin, program))
  for (const [program, text] of Object.entries(programs))
    writeFileSync(join(bin, program), text, { mode: 0o755 })
  return bin
}

test('without an engine it says so; where Windows can read, it does', async () => {
  vi.stubEnv('LUMETRA_PYTHON_EXE', '/usr/bin/python3')
  vi.stubEnv('PATH', pathWith('bare', {}))
  const answer = await openScan().detectSubtitleRegionsFromVideo(tall, REQUEST)
  expect(answer.errorMessage).toMatch(/^Máy chưa có chương trình nhận dạng chữ/)

  const powershell = `#!/usr/bin/python3
import glob, json, os, subprocess, sys
os.environ["OMP_THREAD_LIMIT"] = "1"
boxes = []
for name in glob.glob(sys.argv[-1] + "/*.png"):
    grey = subprocess.run(["${getFfmpegPath()}", "-v", "error", "-i", name, "-vf", "format=gray,lutyuv=y='if(gt(val,200),0,255)'", "-f", "image2pipe", "-c:v", "png", "-"], capture_output=True).stdout
    table = subprocess.run(["${onSearchPath('tesseract')[0] ?? '/usr/bin/tesseract'}", "stdin", "stdout", "--psm", "11", "-l", "vie", "tsv"], input=grey, capture_output=True).stdout.decode()
    rows = [row.split("\\t") for row in table.splitlines()[1:]]
    width, height = [(int(row[8]), int(row[9])) for row in rows if row[0] == "1"][0]
    boxes += [{"x": int(r[6]) / width, "y": int(r[7]) / height, "w": int(r[8]) / width, "h": int(r[9]) / height} for r in rows if r[0] == "4"]
print(json.dumps(boxes))
`
  vi.stubEnv('PATH', pathWith('windows', { powershell }))
  const seen = await openScan().detectSubtitleRegionsFromVideo(tall, REQUEST)
  expect(seen).toMatchObject({ ok: true, engine: 'windows-ocr' })
  expect(seen.regions.some((box) => covers(box, 0.735, 0.755))).toBe(true)
})
