import type { Director } from '../../director/index.ts'
import type { DirectorResult } from '../../shared/index.ts'
import type { BridgeHandlers } from './contract.ts'

const PROGRAM_FAULT = 'Chưa viết được kịch bản vì có lỗi trong chương trình. Hãy thử lại hoặc đổi nguồn.'

/** Has a script written; a fault of the director becomes an answer that says so. */
export const answerWithScript = (
  director: Director,
  ...asked: Parameters<Director['generateDirectorScript']>
): Promise<DirectorResult> => director.generateDirectorScript(...asked).catch(failed)

/** Answers the page's requests for scripts. */
export function directorHandlers(director: Director) {
  return {
    generateDirectorScript: (_origin, request) => answerWithScript(director, request),
  } satisfies Partial<BridgeHandlers>
}

function failed(error: unknown): DirectorResult {
  const isStopped = error instanceof Error && error.name === 'AbortError'
  if (!isStopped) console.error('[director]', error)
  // Only plain errors carry a sentence for the user; all others are faults of the program.
  const isPlain = error instanceof Error && error.name === 'Error'
  return {
    ok: false,
    usedModel: '',
    projectTitle: '',
    suggestedSourceLabel: '',
    suggestedDateBadge: '',
    scenes: [],
    errorMessage: isPlain ? error.message : PROGRAM_FAULT,
  }
}
