/*
 * Makes a checkout ready to run: system programs, packages, the built page. Runs before `npm start` and
 * `npm test`, on whatever Node the machine has (18 or newer), so it uses no packages. Does only what is missing,
 * and writes to standard error, because the program's own output belongs to the program.
 */
import { spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { homedir } from 'node:os'
import { delimiter, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { hasVoicesPython } from './voices/find-python.mjs'

const ROOT = fileURLToPath(new URL('..', import.meta.url))
const NOTO = '/usr/share/fonts'
const forTests = process.argv[2] === 'test'
const forVoices = process.argv[2] === 'voices'

const say = (text) => process.stderr.write(`[setup] ${text}\n`)
const inRoot = (...parts) => join(ROOT, ...parts)

function run(program, args, env = {}) {
  // File descriptor 2 twice: what the programs print is news about the set-up.
  const { status } = spawnSync(program, args, {
    cwd: ROOT,
    stdio: ['ignore', 2, 2],
    env: { ...process.env, ...env },
  })
  return status === 0
}

// --- Updates ---------------------------------------------------------------------------------------------------

/** An update exchanges the program's files; a start in the middle of it waits for its end. */
function waitForUpdate() {
  const isRunning = () => {
    try {
      return process.kill(Number(readFileSync(inRoot('.setup', 'updating'), 'utf8')) || Number.NaN, 0)
    } catch {
      return false // No update, or one that was broken off.
    }
  }
  if (process.env.LUMETRA_UPDATING || !isRunning()) return
  say('Đang cài bản mới. Lumetra sẽ mở ngay sau đó...')
  const pause = new Int32Array(new SharedArrayBuffer(4))
  while (isRunning()) Atomics.wait(pause, 0, 0, 500)
}

// --- System programs -------------------------------------------------------------------------------------------

const searchPath = (process.env.PATH ?? '').split(delimiter)
const endings = process.platform === 'win32' ? ['.exe', '.cmd'] : ['']
const has = (...names) =>
  names.some((name) =>
    searchPath.some((folder) => endings.some((end) => existsSync(join(folder, name + end)))),
  )

function hasBrowser() {
  if (process.platform === 'win32') return true // Edge comes with the system.
  if (process.platform === 'darwin')
    return ['Google Chrome', 'Microsoft Edge', 'Chromium', 'Brave Browser'].some((app) =>
      ['/Applications', `${process.env.HOME}/Applications`].some((root) => existsSync(`${root}/${app}.app`)),
    )
  const names = ['google-chrome-stable', 'google-chrome', 'microsoft-edge-stable', 'microsoft-edge']
  return has(...names, 'chromium', 'chromium-browser', 'brave-browser')
}

/** Tesseract comes without it. */
function readsVietnamese() {
  const debian = '/usr/share/tesseract-ocr'
  const versions = existsSync(debian) ? readdirSync(debian).map((name) => join(debian, name, 'tessdata')) : []
  const shared = ['/usr', '/usr/local', '/opt/homebrew'].map((root) => `${root}/share/tessdata`)
  const folders = [process.env.TESSDATA_PREFIX ?? '', ...versions, ...shared]
  return folders.some((folder) => existsSync(join(folder, 'vie.traineddata')))
}

/** What is needed, with its package names; a missing name means that the system doesn't need it. */
const PROGRAMS = [
  { there: () => has('ffmpeg') && has('ffprobe'), apt: 'ffmpeg', brew: 'ffmpeg', winget: 'Gyan.FFmpeg' },
  // Its sandbox needs a helper where users may not make namespaces of their own.
  { there: hasBrowser, apt: 'chromium chromium-sandbox', brew: 'google-chrome' },
  { there: () => has('espeak-ng'), apt: 'espeak-ng', brew: 'espeak-ng', winget: 'eSpeak-NG.eSpeak-NG' },
  { there: () => has('python3', 'python'), apt: 'python3', brew: 'python3', winget: 'Python.Python.3.13' },
  {
    there: () => has('yt-dlp') || existsSync(join(homedir(), '.local', 'bin', 'yt-dlp')),
    apt: 'yt-dlp',
    brew: 'yt-dlp',
    winget: 'yt-dlp.yt-dlp',
  },
  // Windows reads text in pictures itself.
  { there: () => has('tesseract'), apt: 'tesseract-ocr', brew: 'tesseract' },
  { there: readsVietnamese, apt: 'tesseract-ocr-vie', brew: 'tesseract-lang' },
  { there: () => has('zenity', 'kdialog'), apt: 'zenity' },
  { there: () => has('xprop'), apt: 'x11-utils' },
  { there: () => existsSync(`${NOTO}/truetype/noto/NotoSans-Regular.ttf`), apt: 'fonts-noto-core' },
  { there: () => existsSync(`${NOTO}/opentype/noto/NotoSansCJK-Regular.ttc`), apt: 'fonts-noto-cjk' },
  { there: () => has('Xvfb'), apt: 'xvfb', tests: true },
  { there: () => has('openbox'), apt: 'openbox', tests: true },
  { there: () => has('wmctrl'), apt: 'wmctrl', tests: true },
  {
    there: hasVoicesPython,
    apt: 'python3 python3-venv',
    brew: 'python@3.11',
    winget: 'Python.Python.3.11',
    voices: true,
  },
  // For the stand-ins of speech models.
  { there: () => existsSync('/usr/lib/python3/dist-packages/numpy'), apt: 'python3-numpy', tests: true },
]

function installPrograms() {
  const manager = { linux: 'apt', darwin: 'brew', win32: 'winget' }[process.platform]
  const missing = PROGRAMS.filter(
    (program) =>
      program[manager] && (forTests || !program.tests) && (forVoices || !program.voices) && !program.there(),
  ).map((program) => program[manager])
  if (missing.length === 0) return

  if (manager === 'winget') {
    for (const id of missing)
      run('winget', [
        'install',
        '--exact',
        '--id',
        id,
        '--accept-source-agreements',
        '--accept-package-agreements',
      ])
    return
  }
  if (manager === 'brew') {
    if (!has('brew') || !run('brew', ['install', ...missing]))
      say(`Hãy cài: brew install ${missing.join(' ')}`)
    return
  }
  const command = `apt-get install -y --no-install-recommends ${missing.join(' ')}`
  const isRoot = process.getuid?.() === 0
  const canSudo =
    !isRoot && has('sudo') && spawnSync('sudo', ['-n', 'true'], { stdio: 'ignore' }).status === 0
  if (has('apt-get') && (isRoot || canSudo)) {
    say(`Đang cài ${missing.join(', ')}...`)
    const apt = (...args) =>
      isRoot
        ? run('apt-get', args, { DEBIAN_FRONTEND: 'noninteractive' })
        : run('sudo', ['-n', 'DEBIAN_FRONTEND=noninteractive', 'apt-get', ...args])
    apt('update', '-qq')
    if (apt(...command.split(' ').slice(1), '-qq')) return
  }
  say(`Máy còn thiếu ${missing.join(', ')}. Hãy chạy: sudo ${command}`)
}

// --- Packages --------------------------------------------------------------------------------------------------

/** Compares the lock file with npm's own note of what it installed. */
function packagesAreInstalled() {
  try {
    const wanted = JSON.parse(readFileSync(inRoot('package-lock.json'), 'utf8')).packages
    const installed = JSON.parse(readFileSync(inRoot('node_modules', '.package-lock.json'), 'utf8')).packages
    return Object.entries(wanted).every(([path, { version, optional }]) => {
      if (path === '') return true
      return installed[path] ? installed[path].version === version : Boolean(optional)
    })
  } catch {
    return false // One of the files is missing: nothing was installed yet.
  }
}

/** The npm that started this runs on the user's own Node, which may be older than the one installed here. */
const {
  npm_execpath: npmScript,
  npm_node_execpath: npmNode,
  npm_config_user_agent: npmAgent = '',
} = process.env
const npm = (...args) =>
  npmScript ? run(npmNode ?? process.execPath, [npmScript, ...args]) : run('npm', args)

function npmIsTooOld() {
  const [, major, minor] =
    / node\/v(\d+)\.(\d+)/.exec(npmAgent) ?? process.versions.node.match(/^(\d+)\.(\d+)/)
  return Number(major) < 22 || (Number(major) === 22 && Number(minor) < 12)
}

function installPackages() {
  if (packagesAreInstalled()) return
  say('Đang cài các gói chương trình...')
  // An existing installation holds the Node that runs this; on Windows `npm ci` could not delete it.
  const install = [
    existsSync(inRoot('node_modules')) ? 'install' : 'ci',
    '--include=dev',
    '--include=optional',
  ]
  install.push('--ignore-scripts=false', '--no-audit', '--no-fund')
  // An npm on an old Node silently leaves out the compiled parts of packages that need a newer one.
  const { version } = JSON.parse(readFileSync(inRoot('package-lock.json'), 'utf8')).packages[
    'node_modules/node'
  ]
  const borrowed = ['exec', '--yes', `--package=node@${version}`, '--package=npm@11', '--', 'npm']
  if (npm(...(npmIsTooOld() ? borrowed : []), ...install)) return
  say('Không cài được các gói chương trình. Hãy kiểm tra kết nối mạng rồi chạy lại.')
  process.exit(1)
}

// --- The page --------------------------------------------------------------------------------------------------

/** Adds what lies under a path to a hash: names and contents, whatever their age. Tests are no part of the page. */
function hashSources(hash, name) {
  const path = inRoot(name)
  const info = statSync(path, { throwIfNoEntry: false })
  if (info?.isDirectory()) {
    for (const child of readdirSync(path).sort()) hashSources(hash, `${name}/${child}`)
  } else if (info && !/\.test\.tsx?$/.test(name)) {
    hash.update(`${name} ${info.size}\n`).update(readFileSync(path))
  }
}

function buildPage() {
  // Lies beside the page and travels with it: a page that came with an update needs no building.
  const note = inRoot('dist', 'sources')
  const hash = createHash('sha256')
  for (const name of [
    'src/studio',
    'src/shared',
    'resources/fonts',
    'resources/page',
    'vite.config.ts',
    'package-lock.json',
  ])
    hashSources(hash, name)
  const state = hash.digest('hex')
  const built = inRoot('dist', 'studio')
  if (existsSync(join(built, 'index.html')) && existsSync(note) && readFileSync(note, 'utf8') === state)
    return

  say('Đang dựng giao diện...')
  // Built beside the old page and then exchanged: a start at the same moment never finds half a page.
  const fresh = `${built}-${process.pid}`
  const node = inRoot('node_modules', 'node', 'bin', process.platform === 'win32' ? 'node.exe' : 'node')
  const vite = inRoot('node_modules', 'vite', 'bin', 'vite.js')
  if (!run(node, [vite, 'build', '--logLevel', 'warn', '--bypass-lock', '--outDir', fresh])) {
    rmSync(fresh, { recursive: true, force: true })
    say('Không dựng được giao diện.')
    process.exit(1)
  }
  const old = `${fresh}-old`
  try {
    if (existsSync(built)) renameSync(built, old)
    renameSync(fresh, built)
  } catch {
    // Another start has just put its page there; it is as new as this one.
    rmSync(fresh, { recursive: true, force: true })
  }
  rmSync(old, { recursive: true, force: true })
  writeFileSync(note, state)
}

waitForUpdate()
installPrograms()
if (!hasBrowser()) {
  say('Cần Chrome, Edge hoặc Chromium để mở cửa sổ Lumetra. Hãy cài một trong số đó rồi chạy lại npm start.')
  process.exit(1)
}
installPackages()
buildPage()
