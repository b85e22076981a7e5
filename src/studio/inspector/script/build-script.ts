/*
 * Starts the making of a script with its voice from what the user has entered. The address is
 * sorted out first, so that the project read afterwards already has it; then the input is checked,
 * and the director does the work.
 */
import { resolveJobWorkspaceMode, splitAddressFromTopic } from '../../../shared/index.ts'
import { tell, useLumetraStore } from '../../store/index.ts'
import { executeFullStudioDirector, findProjectToWrite } from '../../workflows/index.ts'

/** Takes an address out of the topic when its own field is empty. */
function findAddress(): void {
  const { sourceUrl, topicPrompt, setSourceUrl, setTopicPrompt } = useLumetraStore.getState()
  if (sourceUrl.trim()) return
  const found = splitAddressFromTopic(topicPrompt.trim())
  if (!found) return
  setSourceUrl(found.address)
  setTopicPrompt(found.topic)
}

/** Writes the script, voices it and opens it for reading. */
export async function handleGenerateScriptAndVoice(): Promise<void> {
  findAddress()
  const projectId = await findProjectToWrite()
  // Read after the wait and by id, so the values are those of the project to be written. Without
  // an id or a project, nothing happens.
  const project = projectId && useLumetraStore.getState().getProject(projectId)
  if (!project) return
  const { inputSourceMode, sourceUrl, assets, queue, autoOcrOnHarvest } = project
  const isVideo = inputSourceMode === 'video'
  const hasVideoJob = queue.some((job) => resolveJobWorkspaceMode(job) === 'video')
  // For a video, one source is enough: an address, an asset or a video job in the queue.
  if (isVideo && !sourceUrl.trim() && !assets.length && !hasVideoJob) {
    tell(
      'info',
      'Hãy chọn Video hoặc dán Link video ở cột bên trái trước khi tạo kịch bản.',
      'Select a Video or paste a video URL in the left panel before generating a script.',
    )
    return
  }
  const { ok, isOnScreen } = await executeFullStudioDirector({
    projectId,
    autoOcrOnHarvest: isVideo && autoOcrOnHarvest,
    autoSynthesizeVoice: true,
  })
  // A project that is no longer on screen must not switch the user's tab.
  if (ok && isOnScreen) window.dispatchEvent(new CustomEvent('lumetra:open-left-tab', { detail: 'script' }))
}
