/**
 * Packs this version for everybody who has an older one: `node scripts/pack-update.ts OUTDIR [notes.txt]` writes the
 * archive and the description that the studios look for. Pack from a clean checkout.
 */
import { execFileSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { createReadStream, createWriteStream } from 'node:fs'
import { mkdir, readdir, readFile, stat, writeFile } from 'node:fs/promises'
import { join, relative, resolve } from 'node:path'
import { pipeline } from 'node:stream/promises'
import { ZipFile } from 'yazl'
import { MANIFEST_NAME, patchName } from '../src/shell/updates/update-sources.ts'

const ROOT = join(import.meta.dirname, '..')
/** What a clean checkout needs to start; `dist` holds the built page. */
const SHIPPED = [
  'src',
  'workers',
  'scripts',
  'resources',
  'vite.config.ts',
  'tsconfig.json',
  'README.md',
  'README.vi.md',
  'CONTRIBUTING.md',
  'THIRD-PARTY-NOTICES.txt',
  'Lumetra.cmd',
  'package.json',
  'package-lock.json',
]

// The built page must be that of these sources.
execFileSync(process.execPath, [join(ROOT, 'scripts', 'setup.mjs'), 'start'], { stdio: 'inherit' })

/** Files that belong to the program, not what set-up and voices have put beside them. */
const tracked = execFileSync(
  'git',
  ['ls-files', '-z', '--cached', '--others', '--exclude-standard', ...SHIPPED],
  { cwd: ROOT, encoding: 'utf8' },
)
  .split('\0')
  .filter((name) => name && !/\.test\.tsx?$/.test(name))
const page = await readdir(join(ROOT, 'dist', 'studio'), { recursive: true, withFileTypes: true })
const built = [
  join('dist', 'sources'),
  ...page
    .filter((entry) => entry.isFile())
    .map((entry) => relative(ROOT, join(entry.parentPath, entry.name))),
]

const [folder = 'update', notesFile] = process.argv.slice(2)
const { version } = JSON.parse(await readFile(join(ROOT, 'package.json'), 'utf8')) as { version: string }
const archive = join(resolve(folder), patchName(version))
await mkdir(folder, { recursive: true })
const zip = new ZipFile()
for (const name of [...tracked, ...built])
  zip.addFile(join(ROOT, name), name.replaceAll('\\', '/'), {
    compress: !/\.(?:mp3|m4a|png|jpg|woff2|mp4)$/.test(name),
  })
zip.end()
await pipeline(zip.outputStream, createWriteStream(archive))

const hash = createHash('sha256')
await pipeline(createReadStream(archive), hash)
const manifest = {
  latestVersion: version,
  sha256: hash.digest('hex'),
  fileSize: (await stat(archive)).size,
  releaseNotes: notesFile ? (await readFile(notesFile, 'utf8')).trim() : '',
}
await writeFile(join(folder, MANIFEST_NAME), `${JSON.stringify(manifest, null, 2)}\n`)
console.log(`${archive}\nSHA-256 ${manifest.sha256}`)
