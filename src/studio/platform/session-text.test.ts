import { expect, it } from 'vitest'
import { openTestStudio, testJob, testScene } from '../store/test-studio.ts'
import { SessionText, withArgument } from './session-text.ts'

it('a session reads as JSON would write it, small or large; an item that stays is written once', async () => {
  const studio = openTestStudio()
  const scenes = [testScene('s0', 'Chợ họp “từ sáng”, [giá 5] €.')]
  const overlayPngs = [{ sceneId: 's0', pngDataUrl: 'data:image/png;base64,AA==' }]
  studio.now.enqueueJob(testJob('a', { snapshot: { scenes, overlayPngs } }))
  studio.now.enqueueJob(testJob('b', { errorMessage: undefined }))
  studio.now.selectQueueJobForEditing('b')
  const text = new SessionText()
  const read = (data: Blob | Uint8Array<ArrayBuffer>) => new Response(data).text()
  for (const projectTitle of ['một', 'hai ]', 'ba '.repeat(200_000)]) {
    studio.now.setProjectTitle(projectTitle)
    const session = studio.now.buildWorkspaceSessionSnapshot()
    const message = { kind: 'request', args: [session] }
    const sent = withArgument(JSON.stringify({ ...message, args: [] }), text.write(session))
    expect(await read(sent)).toBe(JSON.stringify(message))
  }
  const [before, after] = [1, 2].map(() => text.write(studio.now.buildWorkspaceSessionSnapshot()))
  const kept = before!.filter((piece) => after!.includes(piece))
  expect(await Promise.all(kept.map(read))).toEqual([
    expect.stringContaining('"id":"a"'),
    expect.stringContaining('"id":"b"'),
  ])
})
