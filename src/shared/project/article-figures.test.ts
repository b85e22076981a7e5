import { expect, test } from 'vitest'
import type { Project, Scene } from '../index.ts'
import { findCorrectedFigure } from './article-figures.ts'
import { computeSourceSignature } from './source-signature.ts'

const asked = {
  inputSourceMode: 'article',
  sourceUrl: 'https://bao.example/1',
  topicPrompt: 'Sáng 30/12, cháy 12 nhà. Đến 31-12, 3-5 nhà được dựng lại.',
} as Project
const article = {
  ...asked,
  topicPrompt: asked.topicPrompt.replace('12 nhà', '14 nhà').replace('3-5', '3-6'),
  lastAnalyzedSignature: computeSourceSignature(asked),
}

test.each([
  ['Cháy 12 nhà.', '12'],
  ['Sáng 30/12, cháy 14 nhà.', undefined],
  ['Còn 14 nhà đến 31-12.', undefined],
  ['Đã dựng lại 3 đến 5 nhà.', '5'],
])('a paper corrects its figures, and "%s" still says %s', (ttsSpokenText, figure) => {
  expect(findCorrectedFigure({ ttsSpokenText } as Scene, article)).toBe(figure)
})
