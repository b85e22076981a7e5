import { expect, it } from 'vitest'
import { openTestStudio, testJob, testScene } from '../store/test-studio.ts'
import { SessionText, withArgument } from './session-text.ts'

it('a session reads as JSON would write it, also after a change; an item that stays is written once', () => {
  const studio = openTestStudio()
  const scenes = [testScene('s0', 'Chợ họp “từ sáng”, [giá 5] €.')]
  const overlayPngs = [{ sceneId: 's0', pngDataUrl: 'data:image/png;base64,AA==' }]
  studio.now.enqueueJob(testJob('a', { snapshot: { scenes, overlayPngs } }))
  studio.now.enqueueJob(testJob('b', { errorMessage: undefined }))
  studio.now.selectQueueJobForEditing('b')
  const text = new SessionText()
  const read = (pieces: readonly Uint8Array[]) => Buffer.concat(pieces).toString()
  for (const projectTitle of ['một', 'hai ]']) {
    studio.now.setProjectTitle(projectTitle)
    const session = studio.now.buildWorkspaceSessionSnapshot()
    const message = { kind: 'request', args: [session] }
    const sent = withArgument(JSON.stringify({ ...message, args: [] }), text.write(session))
    expect(read([sent])).toBe(JSON.stringify(message))
  }
  const [before, after] = [1, 2].map(() => text.write(studio.now.buildWorkspaceSessionSnapshot()))
  expect(before!.filter((piece) => after!.includes(piece)).map((piece) => read([piece]))).toEqual([
    expect.stringContaining('"id":"a"'),
    expect.stringContaining('"id":"b"'),
  ])
})
