import { FileVideo, Rocket, Sparkles, Square, X } from 'lucide-react'
import { joinsWebPictures } from '../../../shared/index.ts'
import { FetchButton } from '../../sources/index.ts'
import { openProjectId, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Icon, IconButton, Note, Progress } from '../../ui/index.ts'
import { isWorking, studioExport } from '../../workflows/index.ts'
import { handleGenerateScriptAndVoice } from '../script/build-script.ts'
import { revealFile } from './output-folder.tsx'

/** The narrowest bar that still reads as a bar, in percent. */
const LEAST_PROGRESS = 4

/** How far the running export is, or why the last one of this project failed. */
export function ExportProgress() {
  const { t } = useUiLang()
  const progress = useLumetraStore((studio) => studio.renderProgress)
  const isRendering = useLumetraStore((studio) => studio.isRendering)
  const bestEncoder = useLumetraStore((studio) => studio.hardware?.bestEncoder)
  const hasFilm = useLumetraStore((studio) => studio.lastExportPath !== '')
  const isOnScreen = useLumetraStore((studio) => studio.renderedProjectId === openProjectId(studio))
  const scanned = useLumetraStore(({ assets, ocrScanningAssetId, ocrProgressPct }) =>
    assets.some(({ id }) => id === ocrScanningAssetId) ? ocrProgressPct : 0,
  )
  const { setRenderProgress } = useLumetraStore.getState()
  // What was stopped leaves nothing behind, and an export that is over belongs to its own project.
  const isOver = progress?.status === 'cancelled' || (progress?.status === 'done' && !hasFilm) || !isOnScreen
  if (!isRendering && (!progress || isOver)) return null
  const percent = progress?.progress ?? 0
  const stage =
    isRendering && scanned
      ? t(`Đang tìm phụ đề cũ… ${scanned}%`, `Finding old subtitles… ${scanned}%`)
      : `${progress?.activeEncoder || bestEncoder || 'FFmpeg'}: ${percent}%`
  const tone = progress?.status === 'done' ? 'ok' : progress?.status === 'error' ? 'error' : undefined
  return (
    <div className="stack export-progress">
      <div className="line num">
        <span className="cut">{stage}</span>
        {isRendering && progress?.etaSeconds !== undefined && (
          <span className="hint push">
            {t(`~${progress.etaSeconds}s nữa`, `~${progress.etaSeconds}s left`)}
          </span>
        )}
      </div>
      <Progress label={stage} value={Math.max(LEAST_PROGRESS, percent)} tone={tone} />
      {progress?.errorMessage && (
        <Note tone={progress.status === 'done' ? 'warn' : 'error'}>
          {progress.errorMessage}
          {!isRendering && (
            <IconButton
              size="sm"
              className="push"
              label={t('Đóng thông báo', 'Dismiss notification')}
              onClick={() => setRenderProgress(null)}
            >
              <Icon icon={X} />
            </IconButton>
          )}
        </Note>
      )}
    </div>
  )
}

/** The files that the last export made. */
export function ExportComplete() {
  const { t } = useUiLang()
  const isRendering = useLumetraStore((studio) => studio.isRendering)
  const movie = useLumetraStore((studio) => studio.lastExportPath)
  const subtitles = useLumetraStore((studio) => studio.lastSrtPath)
  if (isRendering || !(movie || subtitles)) return null
  return (
    <Note tone="ok">
      <span className="export-complete">{t('Đã xuất xong', 'Export Complete')}</span>
      {movie && (
        <Button
          size="sm"
          title={t('Hiển thị file MP4 vừa xuất', 'Show exported MP4 file')}
          onClick={() => revealFile(movie)}
        >
          <Icon icon={FileVideo} /> {t('Mở MP4', 'Open MP4')}
        </Button>
      )}
      {subtitles && (
        <Button
          size="sm"
          title={t('Mở vị trí file phụ đề .SRT', 'Reveal .SRT subtitle file')}
          onClick={() => revealFile(subtitles)}
        >
          .SRT
        </Button>
      )}
    </Note>
  )
}

/** Writes and voices the script. */
export function BuildScriptButton() {
  const { t } = useUiLang()
  const isAnalyzing = useLumetraStore((studio) => studio.isAnalyzing)
  const isSynthesizing = useLumetraStore((studio) => studio.isSynthesizing)
  const isBusy = useLumetraStore((studio) => isWorking(studio) || studio.isRendering)
  const findsPictures = useLumetraStore(joinsWebPictures)
  const scanned = useLumetraStore((studio) => studio.ocrProgressPct)
  const writing = scanned
    ? t(`Đang tìm phụ đề cũ… ${scanned}%`, `Finding old subtitles… ${scanned}%`)
    : findsPictures
      ? t('Đang viết & tìm ảnh...', 'Writing & finding photos...')
      : t('Đang viết...', 'Writing...')
  const words = isAnalyzing
    ? writing
    : isSynthesizing
      ? t('Đang tạo voice...', 'Voicing...')
      : t('Tạo Kịch Bản & Voice', 'Build Script & Voice')
  return (
    <FetchButton
      size="lg"
      busy={isAnalyzing || isSynthesizing}
      disabled={isBusy}
      title={t(
        'AI phân tích video/bài báo ở cột trái, viết kịch bản và tự động lồng tiếng Voice',
        'AI analyzes the source in the left panel, writes the script, and synthesizes voiceover',
      )}
      onClick={handleGenerateScriptAndVoice}
    >
      {!isAnalyzing && !isSynthesizing && <Icon icon={Sparkles} />} {words}
    </FetchButton>
  )
}

/** Exports the project on screen; while that runs, stops it. */
export function ExportSelectedButton() {
  const { t } = useUiLang()
  const isBusy = useLumetraStore(isWorking)
  const isRendering = useLumetraStore((studio) => studio.isRendering)
  const percent = useLumetraStore((studio) => studio.renderProgress?.progress ?? 0)
  return (
    <Button
      kind={isRendering ? 'danger' : 'primary'}
      size="lg"
      className="num"
      // An export that waits for its script can be stopped too.
      disabled={isBusy && !isRendering}
      onClick={() => studioExport.toggle()}
    >
      {isRendering ? (
        <>
          <Icon icon={Square} solid /> {t(`HỦY (${percent}%)`, `CANCEL (${percent}%)`)}
        </>
      ) : (
        <>
          <Icon icon={Rocket} /> {t('Xuất đang chọn', 'Export Selected')}
        </>
      )}
    </Button>
  )
}
