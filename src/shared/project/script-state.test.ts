import { expect, test } from 'vitest'
import type { MediaAsset, Project, Scene } from '../index.ts'
import { findWordsOfFilm, type WordsOfFilm } from './script-state.ts'
import { computeSourceSignature } from './source-signature.ts'

const scene = (fields: Partial<Scene>) => ({ ttsSpokenText: '', isSoundbite: false, ...fields }) as Scene
const sourceUrl = 'https://bao.example/1'
const written = { scenes: [scene({ ttsSpokenText: 'Lời.' })], lastAnalyzedUrl: sourceUrl }
const photos = { scenes: [scene({ mediaPath: '/1.jpg' })] }
const clip = (outSec: number): Partial<Project> => ({
  inputSourceMode: 'video',
  scenes: [scene({ mediaPath: '/1.mp4', inSec: 0, outSec })],
  assets: [{ kind: 'video', path: '/1.MP4', duration: 14.003 } as MediaAsset],
})
const inTwo = {
  ...clip(14),
  scenes: [...clip(6).scenes!, scene({ mediaPath: '/1.mp4', inSec: 6, outSec: 14 })],
}
const article = (topicPrompt: string): Partial<Project> => {
  const text = `5 người chết | Theo công an. ${sourceUrl}`
  const asked = { sourceUrl, topicPrompt: text, inputSourceMode: 'article' } as Project
  return { ...written, ...asked, topicPrompt, lastAnalyzedSignature: computeSourceSignature(asked) }
}

test.each<[string, Partial<Project>, WordsOfFilm, WordsOfFilm?]>([
  ['the demo', { ...written, isDemoProject: true }, 'new'],
  ['photos alone', photos, 'none', 'new'],
  ['photos and a topic', { ...photos, topicPrompt: 'Chợ phiên' }, 'new'],
  [
    'a clip with its own sound',
    { scenes: [scene({ isSoundbite: true })], topicPrompt: 'Chợ phiên' },
    'script',
  ],
  ['a whole clip', clip(14), 'none', 'new'],
  ['a clip that she cut', clip(5.6), 'none'],
  ['a clip that she cut in two', inTwo, 'none'],
  ['the clip of a link that she cut', { ...clip(5.6), sourceUrl, topicPrompt: 'Son 259k' }, 'none'],
  ['the whole clip of a link', { ...clip(14), sourceUrl }, 'new'],
  ['a clip that she cut and wrote for', { ...clip(5.6), scriptDraft: 'Son 199k' }, 'draft'],
  ['a clip with a text that says nothing', { ...clip(14), scriptDraft: '...' }, 'none', 'new'],
  ['a script beside a text for the next one', { ...written, scriptDraft: 'Son 199k' }, 'script'],
  ['a script of this address', { ...written, sourceUrl: ` ${sourceUrl} ` }, 'script'],
  ['a script of another address', { ...written, sourceUrl: 'https://bao.example/2' }, 'new'],
  [
    'a corrected one of another address',
    { ...written, sourceUrl: 'https://bao.example/2', isScriptEdited: true },
    'script',
  ],
  ['an article that is the same but for spaces', article('5 người chết |  Theo công an.'), 'script'],
  ['an article that was corrected', article('7 người chết | Theo công an.'), 'new'],
  ['her lines of one that was corrected', { ...article('7 người chết'), isScriptEdited: true }, 'script'],
])('a film of %s', (_name, fields, words, wordsOfRun = words) => {
  const project = {
    isDemoProject: false,
    sourceUrl: '',
    topicPrompt: '',
    assets: [],
    ...fields,
  } as unknown as Project
  expect([findWordsOfFilm(project), findWordsOfFilm(project, true)]).toEqual([words, wordsOfRun])
})
