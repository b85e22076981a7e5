/*
 * Shows what is attached to a scene's two frames and lets the user take each off or look for a new
 * picture. SceneMedia reads the paths from the scene it is given, and Slot draws one of them with
 * its remove button. Removing writes to the store through updateScene, and the scene that comes
 * back then shows the slot as empty. The red cross uses the same Slot, but only while the scene
 * has one.
 */
import { Search, X } from 'lucide-react'
import type { Scene } from '../../../shared/index.ts'
import { fileName, runsAnywhere, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Icon, IconButton, Spinner } from '../../ui/index.ts'
import { handleFindSceneWebImage } from './find-web-photo.ts'

/** One thing that lies in a scene's picture, with the button that takes it off. */
function Slot({
  words,
  title,
  removeLabel,
  onRemove,
}: {
  words: string
  /**
   * Carries the full path for hovering, as the words hold just the file name.
   */
  title?: string
  removeLabel: string
  /** Missing where nothing can be taken off. */
  onRemove?: (() => void) | false
}) {
  // The callers write a condition followed by && and the handler, so an empty slot passes false
  // here and gets no button.
  return (
    <div className="card line scene-slot" title={title}>
      <span className="cut grow">{words}</span>
      {onRemove && (
        <IconButton size="sm" label={removeLabel} onClick={onRemove}>
          <Icon icon={X} />
        </IconButton>
      )}
    </div>
  )
}

/** The pictures or clips of a scene's two frames, and a way to a new one. */
export function SceneMedia({ scene }: { scene: Scene }) {
  const { t } = useUiLang()
  const isArticle = useLumetraStore((studio) => studio.inputSourceMode === 'article')
  // While such a search runs, the button below is disabled and shows a spinner, so a second one
  // cannot be started from here.
  const isSearching = useLumetraStore((studio) => runsAnywhere(studio, 'picture'))
  const { updateScene } = useLumetraStore.getState()
  // A missing path becomes an empty string, so one comparison with '' covers both a scene that
  // never had a medium and one whose medium was removed.
  const { id, index, mediaPath = '', secondaryMediaPath = '', safetyRedX } = scene
  const number = index + 1
  // Removing clears the asset id and the path together, so neither is left pointing at the old
  // medium. Frame 1 also drops delogoRegions; removing frame 2 leaves them alone.
  return (
    <>
      <span className="field-label">
        {isArticle
          ? t(`Ảnh minh họa cho cảnh #${number}`, `Illustration Photo for Scene #${number}`)
          : t(`Video / Ảnh gắn cho cảnh #${number}`, `Assigned Video / Photo for Scene #${number}`)}
      </span>
      <div className="halves">
        <Slot
          words={`${t('K1', 'S1')}: ${fileName(mediaPath) || t('Chưa gắn', 'Unassigned')}`}
          title={mediaPath}
          removeLabel={t('Gỡ media Khung 1 khỏi cảnh này', 'Remove Slot 1 media from scene')}
          onRemove={
            mediaPath !== '' &&
            (() =>
              updateScene(id, { mediaAssetId: undefined, mediaPath: undefined, delogoRegions: undefined }))
          }
        />
        <Slot
          words={`${t('K2', 'S2')}: ${fileName(secondaryMediaPath) || t('Tự động', 'Auto')}`}
          title={secondaryMediaPath}
          removeLabel={t('Gỡ media Khung 2 khỏi cảnh này', 'Remove Slot 2 media from scene')}
          onRemove={
            secondaryMediaPath !== '' &&
            (() => updateScene(id, { secondaryMediaAssetId: undefined, secondaryMediaPath: undefined }))
          }
        />
      </div>
      {safetyRedX && (
        <Slot
          words={t('Dấu X đỏ', 'Red cross')}
          removeLabel={t('Gỡ dấu X đỏ khỏi cảnh này', 'Remove red cross from scene')}
          onRemove={() => updateScene(id, { safetyRedX: false })}
        />
      )}
      <Button
        disabled={isSearching}
        title={t(
          'Tìm nhanh ảnh báo chí/web theo nội dung tiêu đề cảnh này',
          'Search web/press photos matching this scene headline',
        )}
        onClick={() => void handleFindSceneWebImage()}
      >
        {isSearching ? <Spinner /> : <Icon icon={Search} />}{' '}
        {t('Tìm Ảnh Web Cho Cảnh Này', 'Find Web Photo for Scene')}
      </Button>
    </>
  )
}
