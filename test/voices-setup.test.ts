import { randomBytes } from 'node:crypto'
import {
  existsSync,
  lstatSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  writeFileSync,
} from 'node:fs'
import { tmpdir } from 'node:os'
import { delimiter, join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { runChild } from '../src/host/index.ts'
import { fakeNvidiaSmi } from './fakes/gpu-runtime.ts'
import { FakeModelHub } from './fakes/model-hub.ts'
import { writeWheel } from './fakes/wheels.ts'

/** The command that installs the voices, with packages and models of its own instead of the internet's. */

const SPEECH = 'pnnbao-ump/VieNeu-TTS-v3-Turbo'
const LARGEST = 'onnx_update/vieneu_backbone_shared.data'
const hub = new FakeModelHub({
  [SPEECH]: {
    'config.json': Buffer.from('{}'),
    'speaker_encoder.onnx': randomBytes(2000),
    'onnx_int8/vieneu_prefill.onnx': randomBytes(3000),
    'onnx_update/vieneu_prefill.onnx': randomBytes(5000),
    [LARGEST]: randomBytes(4_000_000),
  },
  'k2-fsa/OmniVoice': {
    '.gitattributes': Buffer.from('x'),
    'model.safetensors': randomBytes(3000),
    'audio_tokenizer/model.safetensors': randomBytes(2000),
  },
  'OpenMOSS-Team/MOSS-Audio-Tokenizer-Nano-ONNX': { 'codec_browser_onnx_meta.json': Buffer.from('{"a": 1}') },
})
let folder: string
let env: NodeJS.ProcessEnv
let models: string

beforeAll(async () => {
  folder = mkdtempSync(join(tmpdir(), 'voices-setup-'))
  const shelf = join(folder, 'shelf')
  mkdirSync(shelf)
  writeWheel(shelf, 'edge_tts', '7.4.2', 'edge-tts')
  writeWheel(shelf, 'vieneu', '3.8.4', 'vieneu', 'numpy')
  writeWheel(shelf, 'numpy', '1.24.2')
  writeWheel(shelf, 'omnivoice', '0.2.1', 'omnivoice', 'numpy')
  writeWheel(shelf, 'torch', '2.8.0')
  writeWheel(shelf, 'torchaudio', '2.8.0')
  models = join(folder, 'vantorelisk/shared_models')
  env = {
    ...process.env,
    LUMETRA_USER_DATA: folder,
    FAKE_VIENEU_DIR: folder,
    HF_ENDPOINT: await hub.start(),
    PIP_NO_INDEX: '1',
    PIP_FIND_LINKS: shelf,
  }
}, 240_000)
afterAll(() => {
  hub.stop()
  rmSync(folder, { recursive: true })
})

/** Runs the command; with an answer it sits at a terminal, at which somebody types it. */
async function run({ answer, args = [] }: { answer?: string; args?: string[] } = {}) {
  const command = [process.execPath, join(import.meta.dirname, '../scripts/voices.ts'), ...args]
  const terminal = [
    'python3',
    '-c',
    'import os, pty, sys; sys.exit(os.waitstatus_to_exitcode(pty.spawn(sys.argv[1:])))',
  ]
  const [program, ...rest] = answer ? [...terminal, ...command] : command
  const input = answer && `${answer}\n`
  const { code, stdout } = await runChild(program!, rest, { env, cwd: folder, input })
  return { code, said: stdout.toString().replaceAll('\r\n', '\n').trim() }
}
const hubFolder = () => join(models, 'vieneu/hub')
const plan = (wish: object) => writeFileSync(join(folder, 'plan.json'), JSON.stringify(wish))

test('a download that broke off goes on where it stopped, and only whole models count', {
  timeout: 300_000,
}, async () => {
  hub.breaks = 2
  const first = await run()
  expect(first).toMatchObject({
    code: 1,
    said: expect.stringMatching(/Mất kết nối\. Phần đã tải vẫn còn;.*$/),
  })
  expect(existsSync(hubFolder())).toBe(false)
  const packages = readdirSync(join(models, 'python_runtime/lib')).map((name) =>
    readdirSync(join(models, 'python_runtime/lib', name, 'site-packages')),
  )
  expect(packages.flat()).toContain('edge_tts')

  hub.isGone = false
  hub.requests.length = 0
  expect(await run()).toMatchObject({ code: 0, said: expect.stringMatching(/Xong\..*$/) })
  const [file, from] = hub.requests[0]!.split(' ')
  expect(file).toBe(LARGEST)
  expect(Number(from)).toBeGreaterThan(2_000_000)
  const model = join(hubFolder(), `models--${SPEECH.replace('/', '--')}`)
  const commit = readFileSync(join(model, 'refs/main'), 'utf8')
  expect(readdirSync(join(model, 'snapshots', commit)).sort()).toEqual([
    'config.json',
    'onnx_update',
    'speaker_encoder.onnx',
  ])
  expect(lstatSync(join(model, 'snapshots', commit, LARGEST))).toMatchObject({ size: 4_000_000 })
  expect(readdirSync(join(models, 'vieneu/Voice'))).toHaveLength(26)

  // A second run finds a damaged file and fetches it alone, without asking for a list.
  writeFileSync(join(model, 'snapshots', commit, 'config.json'), '{')
  hub.requests.length = 0
  expect((await run()).code).toBe(0)
  expect(hub.requests).toEqual(['config.json 0'])
  hub.isGone = true
  expect((await run()).code).toBe(0)
})

test('models that do not speak are put aside, and chosen anew the next time', {
  timeout: 120_000,
}, async () => {
  const note = join(models, 'vieneu/models.json')
  expect(existsSync(note)).toBe(true)
  plan({ trouble: 'start' })
  const answer = await run()
  expect(answer.said).toMatch(
    /Giọng tự nhiên không đọc được trên máy này\. Lumetra vẫn dùng giọng máy đơn giản\.$/,
  )
  expect([answer.code, existsSync(hubFolder()), existsSync(note)]).toEqual([1, false, false])
  plan({})
  hub.isGone = false
  expect((await run()).code).toBe(0)
  expect(existsSync(hubFolder())).toBe(true)
})

test('GPU voices are fetched only for a fitting card, at a terminal, and after a yes', {
  timeout: 300_000,
}, async () => {
  const root = join(models, 'omnivoice')
  const refused = async (answer?: string) => {
    const { said } = await run({ answer, args: ['--gpu'] })
    expect([existsSync(root), hub.requests]).toEqual([false, []])
    return said
  }
  hub.requests.length = 0
  expect(await refused('có')).toContain('Giọng GPU cần card NVIDIA')
  env = { ...env, FAKE_OMNIVOICE_DIR: folder }
  env.PATH = [fakeNvidiaSmi(folder, 'Test Card', 8192, 7000), env.PATH].join(delimiter)
  expect(await refused()).toMatch(/Chưa tải gì\.$/)
  expect(await refused('không')).toMatch(/không dùng cho quảng cáo.*Không cài Giọng GPU\. Chưa tải gì\.$/s)

  hub.isGone = false
  const { code, said } = await run({ answer: 'có', args: ['--gpu'] })
  expect(said).toMatch(/Xong\. Hãy mở lại Lumetra để dùng Giọng GPU\.$/)
  expect(code).toBe(0)
  expect(readdirSync(join(root, 'voices/Vietnamese'))).toHaveLength(25)
  expect(readdirSync(join(root, 'models/omnivoice')).sort()).toEqual(['audio_tokenizer', 'model.safetensors'])
})

test('the check tries every voice and a clone, and names what the package lacks', {
  timeout: 120_000,
}, async () => {
  plan({ missing: ['Adam bựa'] })
  const { said } = await run({ args: ['--check'] })
  expect(said).toContain('voices that the package lacks: Adam bựa\n')
  expect(said.match(/ s of speech in /g)).toHaveLength(26)
  expect(readdirSync(join(folder, 'voices-check'))).toHaveLength(26)
})

test.each([
  ['3.14', 14, 0, 'Cần Python từ 3.10 đến 3.13. Hãy cài Python 3.11 rồi chạy lại npm run voices.', true],
  ['3.11 without its venv', 11, 1, 'sudo apt install python3-venv', false],
])(
  'with nothing but Python %s, only what runs there is installed',
  async (_name, release, code, end, online) => {
    const bin = join(folder, `python ${release}`)
    mkdirSync(bin)
    const script = `#!/bin/sh\ncase "$*" in *ensurepip*) echo ${release}; exit ${code};; esac\nexec /usr/bin/python3 "$@"\n`
    writeFileSync(join(bin, 'python3'), script, { mode: 0o755 })
    const before = env
    env = { ...env, LUMETRA_USER_DATA: join(bin, 'data'), PATH: bin }
    const answer = await run()
    env = before
    expect(answer.code).toBe(1)
    expect(answer.said.endsWith(end)).toBe(true)
    const library = join(bin, 'data/vantorelisk/shared_models/python_runtime/lib')
    const packages = existsSync(library) ? readdirSync(library, { recursive: true }).map(String) : []
    expect(packages.some((name) => name.endsWith('site-packages/edge_tts'))).toBe(online)
  },
)

test('an environment that somebody else made stays as it is', async () => {
  const other = join(folder, 'other/vantorelisk/shared_models/python_runtime')
  mkdirSync(other, { recursive: true })
  const before = env
  env = { ...env, LUMETRA_USER_DATA: join(folder, 'other') }
  const { code, said } = await run()
  env = before
  expect([code, readdirSync(other)]).toEqual([1, []])
  expect(said).toContain('được giữ nguyên')
})
