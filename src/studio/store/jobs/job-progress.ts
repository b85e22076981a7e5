import {
  type BatchJobUpdate,
  holdsScript,
  holdsSettings,
  type InputSourceMode,
  type QueueJob,
  type QueueJobSnapshot,
  resolveJobWorkspaceMode,
  type Scene,
  settingsOfJob,
} from '../../../shared/index.ts'
import type { Change } from '../action-row.ts'
import { changeById, changeEach, patched } from '../records.ts'
import { dropVoicedAudio, numberScenes } from '../scenes/scene-list.ts'
import type { StudioState, VoiceSettings } from '../state.ts'
import { freezeSettings } from './job-snapshot.ts'
import { syncActiveStudioToQueueJob } from './open-job.ts'
import { soundsAlike } from './voice-settings.ts'
import { articleScenes, liveWorkspaceMode } from './workspaces.ts'

const isOpenOnScreen = (state: StudioState, job: QueueJob): boolean =>
  job.id === state.activeQueueJobId && resolveJobWorkspaceMode(job) === liveWorkspaceMode(state)

/** The voice with which a job is spoken now. */
function jobVoice(state: StudioState, job: QueueJob): VoiceSettings {
  return isOpenOnScreen(state, job) ? state : settingsOfJob(state.lastChoices, job)
}

/** A batch starts or ends. At its start every job's voice is noted, because a voice changed later is not in it. */
export function setBatchRunning(state: StudioState, isBatchRunning: boolean): Change {
  if (!isBatchRunning) return { isBatchRunning }
  const noted = state.queue.map((job) => {
    const { voiceId, ttsEngine, targetLanguage, voiceSpeed, customVoiceWavPath } = jobVoice(state, job)
    return [job.id, { voiceId, ttsEngine, targetLanguage, voiceSpeed, customVoiceWavPath }]
  })
  return { isBatchRunning, batchVoices: Object.fromEntries(noted) }
}

/** Whether the scenes of a run take the place of those that are there, or only bring their audio. */
function replacesScript(
  scenes: readonly Scene[],
  generated: readonly Scene[],
  update: BatchJobUpdate,
): boolean {
  if (!holdsScript(scenes)) return true
  const ids = new Set(generated.map((scene) => scene.id))
  return update.status === 'rendering' && !scenes.some((scene) => ids.has(scene.id))
}

/** The scenes with the audio that a run made of exactly their narration. */
function takeAudio(scenes: readonly Scene[], voiced: readonly Scene[]): Scene[] {
  const byId = new Map(voiced.map((scene) => [scene.id, scene]))
  return changeEach(scenes, (scene) => {
    const made = byId.get(scene.id)
    if (!made?.audioWavPath || made.ttsSpokenText !== scene.ttsSpokenText) return scene
    return patched(scene, {
      audioWavPath: made.audioWavPath,
      measuredAudioSec: made.measuredAudioSec,
      estimatedDurationSec: made.estimatedDurationSec,
    })
  })
}

/** What a run's scenes do to a workspace in which the job is open. */
function showGenerated(
  workspace: Pick<StudioState, 'scenes' | 'assets' | 'projectTitle' | 'selectedSceneId'>,
  mode: InputSourceMode,
  generated: Scene[],
  update: BatchJobUpdate,
): Partial<StudioState> {
  if (!replacesScript(workspace.scenes, generated, update)) {
    return { scenes: takeAudio(workspace.scenes, generated) }
  }
  return {
    scenes: mode === 'article' ? articleScenes(generated, workspace.assets) : generated,
    projectTitle: update.generatedTitle || workspace.projectTitle,
    selectedSceneId: generated[0]!.id,
    isScriptEdited: false,
  }
}

function receiveScenes(
  state: StudioState,
  job: QueueJob,
  runVoice: VoiceSettings | undefined,
  generated: Scene[],
  update: BatchJobUpdate,
): Pick<QueueJob, 'title'> & { snapshot: QueueJobSnapshot } {
  const scenes = job.snapshot?.scenes ?? []
  if (!replacesScript(scenes, generated, update)) {
    return { title: job.title, snapshot: { ...job.snapshot!, scenes: takeAudio(scenes, generated) } }
  }
  const title = update.generatedTitle || job.title
  const snapshot: Partial<QueueJobSnapshot> = holdsSettings(job.snapshot)
    ? job.snapshot!
    : {
        ...freezeSettings(
          { ...settingsOfJob(state.lastChoices, job), ...runVoice },
          resolveJobWorkspaceMode(job),
        ),
        ...job.snapshot,
      }
  return {
    title,
    // Overlay pictures were drawn for the scenes that go.
    snapshot: {
      ...patched(snapshot, { overlayPngs: undefined, isScriptEdited: undefined }),
      projectTitle: update.generatedTitle || snapshot.projectTitle || title,
      scenes: generated,
    },
  }
}

/**
 * Takes over what the back end reports of a job. Scenes that the user edits meanwhile stay hers; a script
 * that the run wrote for a job without one also comes on the screen, unless the script window is open.
 */
export function updateQueueJobProgress(state: StudioState, update: BatchJobUpdate): Change {
  const found = state.queue.find((job) => job.id === update.jobId)
  if (!found) return null
  const isOpen = isOpenOnScreen(state, found)
  const hasScenes = Boolean(update.generatedScenes?.length)
  const present = isOpen && hasScenes ? { ...state, ...syncActiveStudioToQueueJob(state) } : state
  const job = present.queue.find(({ id }) => id === found.id)!

  // The run speaks with the voice that it began with. Where another one was chosen since, its audio is no use.
  const runVoice = state.batchVoices[job.id]
  const ownVoice = isOpen || holdsSettings(job.snapshot) ? jobVoice(present, job) : undefined
  const isSameVoice = !runVoice || !ownVoice || soundsAlike(runVoice, ownVoice)
  const numbered = numberScenes(update.generatedScenes ?? [])
  const generated = isSameVoice ? numbered : dropVoicedAudio(numbered)

  const queue = changeById(present.queue, job.id, (old) =>
    patched(old, {
      title: holdsScript(old.snapshot?.scenes) ? old.title : update.generatedTitle || old.title,
      ...(hasScenes && receiveScenes(present, old, ownVoice ? undefined : runVoice, generated, update)),
      status: update.status,
      progress: update.progress,
      progressMessage: update.progressMessage,
      errorMessage: update.errorMessage,
      durationSec: update.durationSec ?? old.durationSec,
      outputPath: update.outputPath ?? old.outputPath,
      srtOutputPath: update.srtOutputPath ?? old.srtOutputPath,
      coverOutputPath: update.coverOutputPath ?? old.coverOutputPath,
      captionOutputPath: update.captionOutputPath ?? old.captionOutputPath,
    }),
  )
  if (!hasScenes) return { queue }

  const mode = resolveJobWorkspaceMode(job)
  if (isOpen) {
    const shown = showGenerated(state, mode, generated, update)
    // The script window holds texts that are being typed; it only ever gets audio.
    const keepsScript = state.isScriptModalOpen && replacesScript(state.scenes, generated, update)
    return keepsScript ? { queue } : { queue, ...shown }
  }
  const waiting = state.modeWorkspaces[mode]
  if (mode === liveWorkspaceMode(state) || waiting.activeQueueJobId !== job.id) return { queue }
  const shown = showGenerated(waiting, mode, generated, update)
  return { queue, modeWorkspaces: { ...state.modeWorkspaces, [mode]: { ...waiting, ...shown } } }
}
