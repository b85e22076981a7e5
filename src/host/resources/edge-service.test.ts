import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { EDGE_SETTINGS } from '../../../test/fakes/edge-settings.ts'
import { folderWith, installedIn } from '../places/test-system.ts'
import { isEdgeTtsAvailable, readEdgeServiceSettings } from './edge-service.ts'

test.each<[string[], boolean]>([
  [['edge_tts'], true],
  [['edge_tts', 'edge_tts-7.2.8.dist-info'], false],
  [['edge_tts', 'edge_tts-7.3.1.dist-info'], true],
  [['edge_tts', 'edge_tts-7.10.0.dist-info'], true],
  [['edge_tts', 'edge_tts-7.2.8.dist-info', 'edge_tts-7.4.2.dist-info'], true],
  [[], false],
])('with the packages %j the online voices can speak: %s', (packages, available) => {
  const folders = packages.map((name) => [`runtime/lib/python3.11/site-packages/${name}/a`, ''])
  const files = { 'runtime/bin/python3.11': '', 'workers/edge_tts_worker.py': '', 'resources/a': '' }
  const root = folderWith({ ...files, ...Object.fromEntries(folders) })
  installedIn(root)
  vi.stubEnv('LUMETRA_PYTHON_EXE', join(root, 'runtime/bin/python3.11'))
  expect(isEdgeTtsAvailable()).toBe(available)
})

test('a service is used only when its description is complete', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const described = { ...EDGE_SETTINGS, Q4: undefined, EDGE_UA: '' }
  const root = folderWith({
    'all.json': JSON.stringify(EDGE_SETTINGS),
    'gaps.json': JSON.stringify(described),
  })
  expect(readEdgeServiceSettings(join(root, 'all.json'))).toMatchObject({
    EDGE_UA: 'Reader/12 Test/12.0.0.0',
    SEC_MS_GEC_VERSION: 'v-12.3.4.5',
  })
  expect(readEdgeServiceSettings(join(root, 'gaps.json'))).toBeUndefined()
  expect(warn.mock.lastCall?.[0]).toMatch(/EDGE_UA, Q4$/)
  expect(readEdgeServiceSettings(join(root, 'missing.json'))).toBeUndefined()
  warn.mockRestore()
})
