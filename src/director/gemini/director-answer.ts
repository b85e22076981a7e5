import { type DirectorAnswer, isRecord } from '../../host/index.ts'

export interface DirectorReply {
  answer: DirectorAnswer
  /** The model that gave it. */
  usedModel: string
  /** The model stopped in mid-sentence, twice; its last whole scene is the last one here. */
  isCutOff?: boolean
}

/** The scenes of an answer; empty when it has none. */
export function scenesIn(answer: DirectorAnswer): DirectorAnswer[] {
  return Array.isArray(answer.scenes) ? answer.scenes.filter(isRecord) : []
}
