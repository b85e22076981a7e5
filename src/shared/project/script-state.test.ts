import { expect, test } from 'vitest'
import type { Project, Scene } from '../index.ts'
import { isScriptStale } from './script-state.ts'

const scene = (fields: Partial<Scene>) => ({ ttsSpokenText: '', isSoundbite: false, ...fields }) as Scene
const written = { scenes: [scene({ ttsSpokenText: 'Lời.' })], lastAnalyzedUrl: 'https://bao.example/1' }
const photos = { scenes: [scene({ mediaPath: '/1.jpg' })] }

test.each<[string, Partial<Project>, boolean]>([
  ['the demo', { ...written, isDemoProject: true }, true],
  ['photos alone', photos, false],
  ['photos and a topic', { ...photos, topicPrompt: 'Chợ phiên' }, true],
  ['a clip with its own sound', { scenes: [scene({ isSoundbite: true })], topicPrompt: 'Chợ phiên' }, false],
  ['a script of this address', { ...written, sourceUrl: ' https://bao.example/1 ' }, false],
  ['a script of another address', { ...written, sourceUrl: 'https://bao.example/2' }, true],
  [
    'a corrected one of another address',
    { ...written, sourceUrl: 'https://bao.example/2', isScriptEdited: true },
    false,
  ],
])('before a film of %s is made, a script is written: %o', (_name, fields, isStale) => {
  const project = { isDemoProject: false, sourceUrl: '', topicPrompt: '', ...fields } as Project
  expect(isScriptStale(project)).toBe(isStale)
})
