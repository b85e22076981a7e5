import { execFileSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

const PACK = `
import sys, zipfile, pathlib
target, *folders = sys.argv[1:]
with zipfile.ZipFile(target, "w") as wheel:
    names = []
    for folder in map(pathlib.Path, folders):
        for file in sorted(folder.rglob("*")):
            if file.is_file() and "__pycache__" not in file.parts:
                names.append(str(file.relative_to(folder)))
                wheel.write(file, names[-1])
    record = next(name for name in names if name.endswith("METADATA")).replace("METADATA", "RECORD")
    wheel.writestr(record, "".join(f"{name},,\\n" for name in [*names, record]))
`

/** Writes a Python package that pip can install, with the modules of a folder beside this file. */
export function writeWheel(
  shelf: string,
  name: string,
  version: string,
  modules?: string,
  requires = '',
): void {
  const folder = mkdtempSync(join(tmpdir(), 'wheel-'))
  const notes = join(folder, `${name}-${version}.dist-info`)
  mkdirSync(notes)
  const needs = requires && `Requires-Dist: ${requires}\n`
  writeFileSync(
    join(notes, 'METADATA'),
    `Metadata-Version: 2.1\nName: ${name}\nVersion: ${version}\n${needs}`,
  )
  const head = 'Wheel-Version: 1.0\nGenerator: test\nRoot-Is-Purelib: true\nTag: py3-none-any\n'
  writeFileSync(join(notes, 'WHEEL'), head)
  // Debian's own package lends its modules.
  if (!modules) writeFileSync(join(folder, `${name}.pth`), '/usr/lib/python3/dist-packages\n')
  const folders = [folder, ...(modules ? [join(import.meta.dirname, modules)] : [])]
  execFileSync('python3', ['-c', PACK, join(shelf, `${name}-${version}-py3-none-any.whl`), ...folders])
  rmSync(folder, { recursive: true })
}
