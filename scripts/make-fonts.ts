/*
 * Installs pinned versions of the font packages with npm into a temporary folder, then copies out
 * only the wanted files: a bold TTF and a licence for each row of the table, and the interface
 * font as WOFF2. A failed step stops the run, and the temporary folder goes either way, but files
 * copied before the failure stay.
 */
import { copyFile, mkdir, mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { runChild } from '../src/host/index.ts'

/* Fetches the fonts that ship with the studio from their npm packages and lays them, with their licences, into `resources`. */

const FONTS = join(import.meta.dirname, '../resources/fonts')
const LICENCES = join(import.meta.dirname, '../resources/licences')

/** Package, its version, the font's file name there and here. */
const BOLD_FONTS: readonly [string, string, string, string][] = [
  ['be-vietnam-pro', '0.4.1', 'BeVietnamPro', 'BeVietnamPro-Bold.ttf'],
  ['montserrat', '0.4.2', 'Montserrat', 'Montserrat-Bold.ttf'],
  ['lexend', '0.4.1', 'Lexend', 'Lexend-Bold.ttf'],
  ['inter', '0.4.3', 'Inter', 'Inter-Bold.ttf'],
  ['roboto', '0.4.3', 'Roboto', 'Roboto-Bold.ttf'],
  ['nunito', '0.4.2', 'Nunito', 'Nunito-Bold.ttf'],
  ['noto-sans-thai', '0.4.2', 'NotoSansThai', 'scripts/NotoSansThai-Bold.ttf'],
  ['noto-sans-devanagari', '0.4.2', 'NotoSansDevanagari', 'scripts/NotoSansDevanagari-Bold.ttf'],
  ['noto-sans-arabic', '0.4.3', 'NotoSansArabic', 'scripts/NotoSansArabic-Bold.ttf'],
]
const INTERFACE_PACKAGE = '@fontsource/be-vietnam-pro'
const INTERFACE_VERSION = '5.3.0'

const work = await mkdtemp(join(tmpdir(), 'lumetra-fonts-'))
try {
  const wanted = BOLD_FONTS.map(([name, version]) => `@expo-google-fonts/${name}@${version}`)
  const npm = process.platform === 'win32' ? 'npm.cmd' : 'npm'
  const install = await runChild(npm, [
    'install',
    '--prefix',
    work,
    ...wanted,
    `${INTERFACE_PACKAGE}@${INTERFACE_VERSION}`,
  ])
  // A failed install has to end here, as the copies below would otherwise complain about missing
  // files and hide what npm said.
  if (install.code !== 0) throw new Error(install.errorTail)
  // Some targets in the table lie in `scripts`, and copyFile makes no folders. The recursive call
  // also makes the fonts folder itself and accepts one that is there already.
  await mkdir(join(FONTS, 'scripts'), { recursive: true })
  await mkdir(LICENCES, { recursive: true })
  for (const [name, , file, target] of BOLD_FONTS) {
    const folder = join(work, 'node_modules/@expo-google-fonts', name)
    await copyFile(join(folder, '700Bold', `${file}_700Bold.ttf`), join(FONTS, target))
    await copyFile(join(folder, 'LICENSE_FONT'), join(LICENCES, `${name}-OFL.txt`))
  }
  const page = join(work, 'node_modules', INTERFACE_PACKAGE)
  // Three subsets in four weights make twelve files, which keep their package names.
  for (const subset of ['vietnamese', 'latin-ext', 'latin']) {
    for (const weight of [400, 500, 600, 700]) {
      const file = `be-vietnam-pro-${subset}-${weight}-normal.woff2`
      await copyFile(join(page, 'files', file), join(FONTS, file))
    }
  }
} finally {
  await rm(work, { recursive: true, force: true })
}
