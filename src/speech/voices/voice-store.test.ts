import { mkdirSync, mkdtempSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { setInstallation } from '../../host/index.ts'
import {
  type ClonedVoice,
  changeUserClonedVoices,
  getUserClonedVoicesJsonPath,
  readUserClonedVoices,
  resolveUserClonedVoiceById,
} from './voice-store.ts'

let folder: string
const useFolder = (userDataDir: string) =>
  setInstallation({ packaged: false, appPath: '', resourcesPath: '', appDataDir: userDataDir, userDataDir })

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'voices-'))
  useFolder(join(folder, 'user'))
})
afterEach(() => {
  setInstallation(undefined)
  rmSync(folder, { recursive: true })
})

const ids = (voices: ClonedVoice[]) => voices.map((voice) => voice.id)

async function save(...names: string[]): Promise<void> {
  for (const name of names) {
    const audioPath = join(getUserClonedVoicesJsonPath(), '..', `${name}.wav`)
    writeFileSync(audioPath, 'RIFF')
    await changeUserClonedVoices((voices) => [
      { id: `clone_${name}`, name, audioPath } as ClonedVoice,
      ...voices,
    ])
  }
}

test('a damaged list is kept beside the new one, and again when it happens again', async () => {
  await save('Một', 'Hai')
  const list = getUserClonedVoicesJsonPath()
  const damaged = [`${readFileSync(list, 'utf8')},`, '{"voices": 1}']
  for (const text of damaged) {
    writeFileSync(list, text)
    expect(readUserClonedVoices()).toEqual([])
    await save('Ba')
    expect(ids(readUserClonedVoices())).toEqual(['clone_Ba'])
  }
  expect(['.bad', '.bad-2'].map((ending) => readFileSync(list + ending, 'utf8'))).toEqual(damaged)
})

test('a list that cannot be read stops the change', async () => {
  mkdirSync(getUserClonedVoicesJsonPath())
  await expect(save('Một')).rejects.toThrow(/^Không đọc được danh sách giọng đã lưu/)
  expect(readdirSync(getUserClonedVoicesJsonPath())).toEqual([])
})

test('voices move with the user folder, and changes at the same time lose none', async () => {
  await Promise.all([save('Một'), save('Hai'), save('Ba')])
  renameSync(join(folder, 'user'), join(folder, 'moved'))
  useFolder(join(folder, 'moved'))
  expect(ids(readUserClonedVoices()).sort()).toEqual(['clone_Ba', 'clone_Hai', 'clone_Một'])
  expect(resolveUserClonedVoiceById(' HAI ')?.audioPath).toBe(
    join(folder, 'moved', 'cloned-voices', 'Hai.wav'),
  )
  expect(resolveUserClonedVoiceById('')).toBeUndefined()
})
