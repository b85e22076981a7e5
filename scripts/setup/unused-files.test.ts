import { spawnSync } from 'node:child_process'
import { cpSync, mkdtempSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { removeUnusedFiles } from './unused-files.mjs'

test('the search for old subtitles starts with the files that are left of its packages', () => {
  const root = mkdtempSync(join(tmpdir(), 'lumetra-của tôi 50% #'))
  onTestFinished(() => rmSync(root, { recursive: true }))
  const packages = ['onnxruntime-web', 'onnxruntime-common', '@gutenye'].map((name) => `node_modules/${name}`)
  for (const part of [...packages, 'src/intake/old-subtitles', 'src/shared'])
    cpSync(part, join(root, part), { recursive: true })
  writeFileSync(join(root, 'package.json'), '{ "type": "module" }')
  const unused = join(root, 'node_modules/onnxruntime-web/dist/ort.min.js')
  writeFileSync(unused, '')

  removeUnusedFiles(join(root, 'node_modules'))
  expect(statSync(unused, { throwIfNoEntry: false })).toBeUndefined()
  const program = join(root, 'src/intake/old-subtitles/subtitle-finder-program.ts')
  const { stdout, stderr } = spawnSync(process.execPath, [program], { input: '', encoding: 'utf8' })
  expect(stdout, stderr).toBe('{"status":"ready"}\n')
})
