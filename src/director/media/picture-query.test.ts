import { expect, test } from 'vitest'
import { buildOfflineDirectorScript } from '../offline/offline-director.ts'
import { buildPictureQuery } from './picture-query.ts'

test.each([
  ['Nồi chiên không dầu 6 lít giảm 40%', 'Nặng 5,5 kg.', 'Nồi chiên không dầu Nặng 5,5 kg'],
  ['Ca sĩ Mỹ Tâm hát liền 30 bài', 'Khán giả bật đèn.', 'Ca sĩ Mỹ Tâm Khán giả bật đèn'],
  [
    'OpenAI ra mắt mô hình mới',
    'Nông dân đồng bằng sông Cửu Long chờ.',
    'OpenAI ra mắt Nông dân đồng bằng sông',
  ],
])('a line of the story "%s" is searched with its subject, and no name is cut', (title, line, query) => {
  expect(buildPictureQuery(title, line)).toBe(query)
})

test('a line that says nothing of the story is searched by the title', () => {
  const { scenes } = buildOfflineDirectorScript({ mode: 'news', topicOrOffer: 'Nước lũ dâng nhanh' })
  expect(new Set(scenes.map(({ imageSearchQuery }) => imageSearchQuery))).toEqual(
    new Set(['Nước lũ dâng nhanh']),
  )
})
