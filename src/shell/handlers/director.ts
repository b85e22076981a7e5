import type { Director } from '../../director/index.ts'
import type { DirectorResult } from '../../shared/index.ts'
import type { BridgeHandlers } from './contract.ts'

/** Answers the page's requests for scripts; a fault of the director becomes an answer that says so. */
export function directorHandlers(director: Director): BridgeHandlers {
  return {
    generateDirectorScript: (_origin, request) => director.generateDirectorScript(request).catch(failed),
  }
}

function failed(error: unknown): DirectorResult {
  console.error('[director]', error)
  return {
    ok: false,
    usedModel: '',
    projectTitle: '',
    suggestedSourceLabel: '',
    suggestedDateBadge: '',
    scenes: [],
    errorMessage: 'Chưa viết được kịch bản vì có lỗi trong chương trình. Hãy thử lại hoặc đổi nguồn.',
  }
}
