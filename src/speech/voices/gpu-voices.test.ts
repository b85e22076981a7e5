import { join } from 'node:path'
import { expect, test } from 'vitest'
import { folderWith, installedIn } from '../../host/places/test-system.ts'
import { GpuVoices } from './gpu-voices.ts'

const CLIP = 'x'.repeat(1200)

/** An installation with these files below its resources. */
function voicesWith(files: Record<string, string>): { voices: GpuVoices; root: string } {
  const root = folderWith(
    Object.fromEntries(Object.entries(files).map(([name, text]) => [`resources/${name}`, text])),
  )
  installedIn(root)
  return { voices: new GpuVoices(), root }
}

test('voice folders become voices, whatever letters their names have', async () => {
  const { voices, root } = voicesWith({
    'omnivoice/voices/Vietnamese/Thu_Hà/reference.wav': CLIP,
    'omnivoice/voices/Vietnamese/Thu_Hà/transcript.txt': '\uFEFF Xin chào. ',
    'omnivoice/voices/Vietnamese/Không_Có_Tiếng/transcript.txt': 'x',
    'omnivoice/voices/Vietnamese/Phân_Tích_Quân_Sự_2/reference.wav': CLIP,
    'omnivoice/voices/Vietnamese/Ẩn/reference.wav': CLIP,
    'omnivoice/voices/English/John_Smith/reference.wav': CLIP,
    'omnivoice/voices/English/John_Smith/voice.json': '{"displayName": "John", "gender": "male"}',
    'omnivoice/voices/Chinese/新闻/reference.wav': CLIP,
    'omnivoice/voices/Chinese/故事/reference.wav': CLIP,
    'omnivoice/voices/Klingon/Worf/reference.wav': CLIP,
    'voice_data/cleaned-voices/en/john_smith/reference.wav': CLIP,
    'voice_data/voice-sync.json': '{"omniExclusions": ["VI/ẨN "], "customOmniVoices": 7}',
  })
  const list = await voices.listOmniVoices()
  expect(list.map(({ name, language }) => `${language} ${name}`)).toEqual([
    'vi Thu Hà',
    'en John',
    ...['故事', '新闻'].sort((a, b) => a.localeCompare(b, 'en')).map((name) => `zh ${name}`),
  ])
  expect(list[0]).toMatchObject({
    id: 'omni_thu_hà',
    region: 'Việt Nam',
    refText: 'Xin chào.',
    sampleText: 'Xin chào.',
  })
  expect(list[1]).toMatchObject({
    id: 'omni_en_john_smith',
    region: 'EN',
    audioPath: join(root, 'resources/voice_data/cleaned-voices/en/john_smith/reference.wav'),
  })
  expect(new Set(list.map((voice) => voice.id)).size).toBe(4)
})

test('a voice is found by any form of its name; a lost one is replaced by one of the language', async () => {
  const { voices } = voicesWith({
    'omnivoice/voices/Vietnamese/Thu_Hà/reference.wav': CLIP,
    'omnivoice/voices/English/John_Smith/reference.wav': CLIP,
  })
  const find = async (id: string, language?: string) => {
    const found = await voices.findOmniVoiceById(id, language)
    return found && `${found.voice.id}${found.isOther ? ' instead' : ''}`
  }
  for (const id of ['omni_thu_hà', 'OMNI_THU_HÀ', 'thu hà', 'omnivoice_vi_thu_ha'])
    expect(await find(id, 'en-US'), id).toBe('omni_thu_hà')
  expect(await find('omni_john_smith')).toBe('omni_en_john_smith')
  expect(await find('clone_1', 'en-US')).toBe('omni_en_john_smith instead')
  expect(await find('clone_1')).toBe('omni_thu_hà instead')
  expect(await find('')).toBe('omni_thu_hà')
})

test('without voice folders, voices that have only a sample are shown but never speak', async () => {
  const { voices } = voicesWith({
    'audio/voice-library/a.mp3': CLIP,
    'voice_data/voice-sync.json': JSON.stringify({
      omniOverrides: { 'vi/tin_tức': { sampleUrl: 'a.mp3' }, 'xx/y': { sampleUrl: 'a.mp3' }, vi: {} },
      customOmniVoices: [{ id: 'khách', folder: 'k' }, { id: 'x', folder: '../..' }, null],
    }),
    'voice_data/cleaned-voices/k/reference.wav': CLIP,
  })
  expect((await voices.listOmniVoices()).map(({ id, audioPath }) => [id, Boolean(audioPath)])).toEqual([
    ['khách', true],
    ['omni_tin_tức', false],
  ])
  expect((await voices.findOmniVoiceById('mất'))?.voice.id).toBe('khách')
})
