import { sanitizeLocalMediaPath } from '../../host/index.ts'
import type { SubtitleScan } from '../../intake/index.ts'
import type { OcrProgressEvent } from '../../shared/index.ts'
import type { BridgeHandlers } from './contract.ts'

const BAD_PATH = 'Đường dẫn video không hợp lệ. Hãy thêm lại file vào dự án.'

/** Answers the page's requests for the subtitles that are burnt into a clip. */
export function subtitleHandlers(scan: SubtitleScan, onProgress: (event: OcrProgressEvent) => void) {
  return {
    async detectSubtitlesOcr(_origin, { videoPath, maxRegions, durationSec, forceRescan, searchRegion }) {
      const path = sanitizeLocalMediaPath(videoPath ?? '')
      if (!path) {
        const refusal = { message: BAD_PATH, errorMessage: BAD_PATH }
        return { ok: false, videoPath: '', regions: [], engine: 'fallback', ...refusal }
      }
      // The page knows the clip by the path that it sent.
      const report = (event: OcrProgressEvent) => onProgress({ ...event, videoPath })
      const wishes = { maxRegions, durationSec, forceRescan, searchRegion }
      return scan.detectSubtitleRegionsFromVideo(path, { ...wishes, onProgress: report })
    },
  } satisfies Partial<BridgeHandlers>
}
