import { expect, it } from 'vitest'
import { chooseMusic, type MusicChoice } from './music-choice.ts'

const LIBRARY = [
  { id: 'calm', filePath: '/calm.m4a', durationSec: 20 },
  { id: 'beat', aliasId: 'drums', filePath: '/beat.m4a', durationSec: 10 },
  { id: 'lost' },
]

it.each<[string, Partial<MusicChoice>, string[]]>([
  ['none when it is switched off', { bgmId: 'none', customBgmPath: '/own.mp3' }, []],
  ['the user’s own file alone', { bgmId: 'custom', customBgmPath: '/own.mp3' }, ['/own.mp3']],
  ['one track by its second name', { bgmId: 'drums' }, ['/beat.m4a']],
  ['the template’s without a choice', { bgmId: '' }, ['/beat.m4a']],
  ['the first one for a track that is gone', { bgmId: 'lost' }, ['/calm.m4a']],
  ['tracks in turn, the first again', { bgmIds: ['beat', 'calm'] }, ['/beat.m4a', '/calm.m4a', '/beat.m4a']],
])('the music is %s', (_, choice, paths) => {
  const music = chooseMusic({ defaultBgmId: 'beat', scenes: [], ...choice }, LIBRARY, 35)
  expect(music.map(({ path }) => path)).toEqual(paths)
})
