import { Search, X } from 'lucide-react'
import type { Scene } from '../../../shared/index.ts'
import { fileName, runsAnywhere, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Icon, IconButton, Spinner } from '../../ui/index.ts'
import { handleFindSceneWebImage } from './find-web-photo.ts'

function Slot({
  label,
  path,
  empty,
  removeLabel,
  onRemove,
}: {
  label: string
  path: string | undefined
  empty: string
  removeLabel: string
  onRemove: () => void
}) {
  return (
    <div className="card line scene-slot" title={path}>
      <span className="cut grow">
        {label}: {fileName(path ?? '') || empty}
      </span>
      {path && (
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
  const isSearching = useLumetraStore((studio) => runsAnywhere(studio, 'picture'))
  const { updateScene } = useLumetraStore.getState()
  const number = scene.index + 1
  return (
    <>
      <span className="field-label">
        {isArticle
          ? t(`Ảnh minh họa cho cảnh #${number}`, `Illustration Photo for Scene #${number}`)
          : t(`Video / Ảnh gắn cho cảnh #${number}`, `Assigned Video / Photo for Scene #${number}`)}
      </span>
      <div className="halves">
        <Slot
          label={t('K1', 'S1')}
          path={scene.mediaPath}
          empty={t('Chưa gắn', 'Unassigned')}
          removeLabel={t('Gỡ media Khung 1 khỏi cảnh này', 'Remove Slot 1 media from scene')}
          onRemove={() =>
            updateScene(scene.id, { mediaAssetId: undefined, mediaPath: undefined, delogoRegions: undefined })
          }
        />
        <Slot
          label={t('K2', 'S2')}
          path={scene.secondaryMediaPath}
          empty={t('Tự động', 'Auto')}
          removeLabel={t('Gỡ media Khung 2 khỏi cảnh này', 'Remove Slot 2 media from scene')}
          onRemove={() =>
            updateScene(scene.id, { secondaryMediaAssetId: undefined, secondaryMediaPath: undefined })
          }
        />
      </div>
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
