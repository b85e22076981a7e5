import { beforeEach, expect, test } from 'vitest'
import { useLumetraStore } from '../../store/index.ts'
import { testAsset, testJob } from '../../store/test-studio.ts'
import { queueStudioProject } from './queue-project.ts'

const opened = useLumetraStore.getState()
const studio = useLumetraStore.getState
beforeEach(() => useLumetraStore.setState({ ...opened, inputSourceMode: 'video' }))

test.each<[string, () => void]>([
  ['with scenes', () => studio().appendMediaAssetsToTimeline([testAsset('/kem.jpg')])],
  ['whose link nobody has read', () => studio().setSourceUrl('https://clip.example/1')],
  ['that is an item, and open', () => studio().selectQueueJobForEditing('a')],
])('a project %s joins the list once, however often she asks', async (_name, begin) => {
  studio().enqueueJob(testJob('a', { inputSourceMode: 'video' }))
  begin()
  const { activeQueueJobId } = studio()
  await Promise.all([queueStudioProject(), queueStudioProject()])
  await queueStudioProject()
  expect(studio().queue).toHaveLength(activeQueueJobId ? 1 : 2)
  expect(studio().statusToast?.message).toBe('Dự án này đã có trong danh sách.')
})
