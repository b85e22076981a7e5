import type { WorkerLimits } from '../../host/index.ts'
import { EdgeAuditions } from './auditions.ts'
import { EdgeSpeechEngine } from './edge-engine.ts'
import { EdgeRoad } from './edge-road.ts'
import { EdgeWorker } from './edge-worker.ts'
import { AdaptiveEdgeLimiter } from './limiter.ts'
import { LiveEdgeVoices } from './live-voices.ts'

interface EdgeParts {
  /** Seconds of silence after a text. */
  pauseAfter(text: string): number
  limits?: Partial<WorkerLimits>
}

/** The online voices of this installation, made once when the program starts. */
export function openEdgeVoices({ pauseAfter, limits }: EdgeParts) {
  const defaultEdgeLimiter = new AdaptiveEdgeLimiter()
  const workerRoad = new EdgeRoad(defaultEdgeLimiter)
  const worker = new EdgeWorker(workerRoad, limits)
  const live = new LiveEdgeVoices([() => worker.listVoices()])
  const genderOf = (voice: string) => live.genderOf(voice)
  const auditions = new EdgeAuditions({ speakers: [worker.speakSample], genderOf })
  const engine = new EdgeSpeechEngine({ speakers: [worker.speakNarration], pauseAfter, genderOf, auditions })
  return {
    engine,
    listLiveEdgeVoices: () => live.listLiveEdgeVoices(),
    /** For what the user asks anew: what failed a moment ago is then tried again. */
    asNewRequest:
      <Args extends unknown[], Answer>(run: (...args: Args) => Answer) =>
      (...args: Args): Answer => {
        workerRoad.reopen()
        return run(...args)
      },
    /** Ends the worker for good; settles when everything in flight has its answer. */
    async shutdownEdgeTtsDaemon(): Promise<void> {
      worker.shutdownEdgeTtsDaemon()
      await Promise.all([engine.settled(), auditions.settled()])
    },
  }
}
