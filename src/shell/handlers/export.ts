import type { Render } from '../../render/index.ts'
import type { BridgeHandlers } from './contract.ts'

/** Answers the page's requests for a finished video. */
export function exportHandlers(render: Render) {
  return {
    exportStudioProject: (origin, request) =>
      render.exportStudioProject(request, (event) => origin.push('onRenderProgress', event)),
    cancelActiveRender: (_origin, jobId) => render.cancelActiveRender(jobId),
  } satisfies Partial<BridgeHandlers>
}
