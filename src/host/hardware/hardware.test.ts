import { chmodSync, existsSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { folderWith, installedIn } from '../places/test-system.ts'
import { runChild } from '../programs/child-runner.ts'
import { readNvidiaSmi, readWindowsCim } from './gpu-queries.ts'

const FFMPEG = 'local/vantorelisk/shared_bin/ffmpeg'
const RECORD = 'local/vantorelisk/lumetra/hardware.json'
const DAY_MS = 86_400_000

/** An ffmpeg whose encoders are libx264 and this one; it notes how it is called. */
const ffmpegWith = (encoder: string) =>
  `#!/bin/sh
echo "$@" >> "$0.runs"
case "$*" in *${encoder}* | *libx264*) exit 0;; esac
exit 1`

function computerWith(ffmpeg: string, nvidiaSmi = 'exit 9') {
  const root = folderWith({ [FFMPEG]: ffmpeg, 'bin/nvidia-smi': `#!/bin/sh\n${nvidiaSmi}` })
  chmodSync(join(root, 'bin/nvidia-smi'), 0o755)
  installedIn(root)
  vi.stubEnv('PATH', `${join(root, 'bin')}:${process.env.PATH}`)
  return {
    root,
    /** The detection as it is right after a start of the program. */
    start: async () => {
      vi.resetModules()
      return (await import('./hardware.ts')).detectHardwareEncoders
    },
    runs: () =>
      readFileSync(join(root, `${FFMPEG}.runs`), 'utf8')
        .trim()
        .split('\n'),
  }
}

test('takes the encoder that works, once for all who ask, and remembers it for a day', async () => {
  const { root, start, runs } = computerWith(
    ffmpegWith('h264_qsv'),
    'echo "RTX, 8192, 0"; echo "Second, 99, 9"',
  )
  const detect = await start()
  const [first, second] = await Promise.all([detect(), detect()])
  expect(second).toBe(first)
  expect(first).toMatchObject({
    bestEncoder: 'h264_qsv',
    availableEncoders: ['h264_qsv', 'libx264'],
    gpuName: 'RTX',
    vramTotalMB: 8192,
    vramFreeMB: 6144,
    hwDecodeSupported: false,
  })
  const once = runs().length
  expect(await (await start())()).toEqual(first)
  expect(runs()).toHaveLength(once)

  const record = JSON.parse(readFileSync(join(root, RECORD), 'utf8'))
  for (const change of [{ updatedAt: Date.now() - DAY_MS - 1 }, { fingerprint: 'another computer' }]) {
    const before = runs().length
    writeFileSync(join(root, RECORD), JSON.stringify({ ...record, ...change }))
    await (await start())()
    expect(runs()).toHaveLength(before + once)
  }
  const software = runs().find((call) => call.includes('libx264'))!
  expect(await runChild('ffmpeg', software.split(' '))).toMatchObject({ code: 0 })
})

test('refreshes a record of more than ten minutes in the background', async () => {
  const { root, start } = computerWith(ffmpegWith('h264_amf'))
  const first = await (await start())()
  const record = JSON.parse(readFileSync(join(root, RECORD), 'utf8'))
  record.updatedAt -= 601_000
  record.info.gpuName = 'old'
  writeFileSync(join(root, RECORD), JSON.stringify(record))
  const detect = await start()
  expect((await detect()).gpuName).toBe('old')
  await expect.poll(async () => (await detect()).gpuName).toBe(first.gpuName)
})

test('learns nothing from an ffmpeg that does not run', async () => {
  const { root, start } = computerWith('#!/bin/sh\nexit 127')
  const detect = await start()
  expect(await detect()).toMatchObject({ bestEncoder: 'libx264', gpuName: 'CPU (libx264)', vramTotalMB: 0 })
  expect(existsSync(join(root, RECORD))).toBe(false)
  writeFileSync(join(root, FFMPEG), ffmpegWith('h264_nvenc'))
  expect(await detect()).toMatchObject({ bestEncoder: 'h264_nvenc', hwDecodeSupported: true })
})

test.each([
  ['Card, 24564, 22100\nOther, 1, 1', { gpuName: 'Card', vramTotalMB: 24_564, vramFreeMB: 22_100 }],
  [', 0, [N/A]', { gpuName: 'NVIDIA GPU', vramTotalMB: 4096, vramFreeMB: 3072 }],
  ['No devices were found', undefined],
])('reads nvidia-smi: %j', (output, figures) => {
  expect(readNvidiaSmi(output)).toEqual(figures)
})

test.each([
  [
    '[{"Name":"Microsoft Basic Display Adapter"},{"Name":"AMD Radeon 780M","AdapterRAM":2147483648}]',
    { gpuName: 'AMD Radeon 780M', vramTotalMB: 2048, vramFreeMB: 1536 },
  ],
  ['{"Name":"Basic","AdapterRAM":null}', { gpuName: 'Basic', vramTotalMB: 4096, vramFreeMB: 3072 }],
  ['[]', undefined],
  ['not JSON', undefined],
])("reads Windows' list of cards: %s", (output, figures) => {
  expect(readWindowsCim(output)).toEqual(figures)
})
