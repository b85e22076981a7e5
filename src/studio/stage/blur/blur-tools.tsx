import { Eraser, Trash2 } from 'lucide-react'
import { useActiveScene, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Icon, IconButton, Segments, ToolbarGroup } from '../../ui/index.ts'

/** In a narrow window the bar scrolls. */
const showWhole = (element: HTMLElement | null) =>
  element?.scrollIntoView({ block: 'nearest', inline: 'nearest' })

/** Covers old text of a clip: draws boxes for the scene or the whole video, and takes them away. */
export function BlurTools() {
  const { t } = useUiLang()
  const scene = useActiveScene()
  const projectBoxes = useLumetraStore((studio) => studio.projectDelogoRegions.length)
  const isDrawing = useLumetraStore((studio) => studio.stageToolMode === 'delogo')
  const scope = useLumetraStore((studio) => studio.delogoScope)
  const ratio = useLumetraStore((studio) => studio.aspectRatio)
  const isVideo = useLumetraStore((studio) => studio.inputSourceMode === 'video')
  if (!isVideo) return null
  const { setStageToolMode, setDelogoScope, clearSceneStageDelogoRegions, clearProjectDelogoRegions } =
    useLumetraStore.getState()
  const sceneBoxes = scene?.stageDelogoRegions?.length ?? 0
  const total = projectBoxes + sceneBoxes + (scene?.delogoRegions?.length ?? 0)
  const words = t('Làm mờ chữ cũ', 'Blur Old Text')
  return (
    <ToolbarGroup>
      <Button
        size="sm"
        kind="ghost"
        aria-label={words}
        aria-pressed={isDrawing}
        title={t(
          `Bật chế độ khoanh chuột lên khung ${ratio} để làm mờ chữ / phụ đề gốc (bấm lại để thoát)`,
          `Draw blur boxes on the ${ratio} monitor to hide old subtitles or logos (click again to exit)`,
        )}
        onClick={() => setStageToolMode(isDrawing ? 'preview' : 'delogo')}
      >
        <Icon icon={Eraser} /> <span className="bar-word">{words}</span>
        {total > 0 && ` (${total})`}
      </Button>
      {isDrawing && (
        <Segments
          ref={showWhole}
          className={scope === 'project' ? 'blur-scope is-project' : 'blur-scope'}
          label={t('Vùng làm mờ dùng cho', 'The blur box is for')}
          value={scope}
          onChange={setDelogoScope}
          choices={[
            { value: 'scene', label: t('Cảnh này', 'This Scene') },
            { value: 'project', label: t('Toàn video', 'Whole Video') },
          ]}
        />
      )}
      {scene && sceneBoxes > 0 && (
        <Button
          size="sm"
          kind="ghost"
          title={t('Xóa vùng làm mờ riêng của cảnh này', 'Clear blur boxes on this scene')}
          onClick={() => clearSceneStageDelogoRegions(scene.id)}
        >
          {t('Xóa mờ', 'Clear Blur')}
        </Button>
      )}
      {projectBoxes > 0 && (
        <IconButton
          size="sm"
          label={t('Xóa toàn bộ vùng làm mờ toàn dự án', 'Clear all project-wide blur boxes')}
          onClick={clearProjectDelogoRegions}
        >
          <Icon icon={Trash2} />
        </IconButton>
      )}
    </ToolbarGroup>
  )
}
