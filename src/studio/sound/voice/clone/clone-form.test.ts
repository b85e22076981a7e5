import { beforeEach, expect, test, vi } from 'vitest'
import { FakeBridge } from '../../../../../test/page/fake-bridge.ts'

const bridge = new FakeBridge()
let form: typeof import('./clone-form.ts')['cloneForm']

beforeEach(async () => {
  vi.resetModules()
  vi.stubGlobal('window', Object.assign(new EventTarget(), { lumetraApi: bridge.api }))
  form = (await import('./clone-form.ts')).cloneForm
})

async function pick(path: string, text: string): Promise<void> {
  bridge.answer('selectCloneAudioFile', () => path)
  bridge.answer('processCloneAudio', () => ({
    ...{ ok: true, tempAudioPath: `${path}.wav`, text, duration: 7.5, origDuration: 20, trimmed: true },
  }))
  await form.pickRecording()
}

test('what came from a recording goes with it, and what she typed stays', async () => {
  await pick('/rec/mot.wav', 'Lời thứ nhất.')
  expect(form.now()).toMatchObject({ name: 'mot', refText: 'Lời thứ nhất.', samplePath: '/rec/mot.wav.wav' })
  await pick('/rec/hai.wav', '')
  expect(form.now()).toMatchObject({ name: 'hai', refText: '' })
  form.change({ name: 'Kênh A', refText: 'Tự gõ.' })
  await pick('/rec/ba.wav', '')
  expect(form.now()).toMatchObject({ name: 'Kênh A', refText: 'Tự gõ.', isProcessing: false })
})

test('a save that is refused keeps the form, and the GPU voices want to know what is said', async () => {
  await pick('/rec/mot.wav', '')
  bridge.answer('saveCloneVoice', () => ({ ok: false, errorMessage: 'Ổ đĩa đã đầy.' }))
  await form.save('omnivoice')
  expect(bridge.argumentsOf('saveCloneVoice')).toEqual([])
  await form.save('vieneu')
  const draft = { name: 'mot', language: 'vi', sourceAudioPath: '/rec/mot.wav.wav', engine: 'vieneu' }
  expect(bridge.argumentsOf('saveCloneVoice')).toMatchObject([[draft]])
  expect(form.now()).toMatchObject({ name: 'mot', isSaving: false })
})
