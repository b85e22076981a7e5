import { Plus } from 'lucide-react'
import { memo, useDeferredValue, useEffect, useMemo, useState } from 'react'
import { findSceneAsset } from '../../shared/index.ts'
import { buildSceneMetrics, findActiveMetric, type SceneMetric, totalDurationOf } from '../stage/index.ts'
import { useLumetraStore, useScenesBehindScript, useUiLang } from '../store/index.ts'
import { Button, Icon } from '../ui/index.ts'
import { useCardOrder } from './card-order.ts'
import { TimelineRuler } from './ruler.tsx'
import { SceneCard } from './scene-card.tsx'
import { TimelineScrubBar } from './scrub-bar.tsx'
import './timeline.css'
import { startTimelineKeys } from './timeline-keys.ts'
import { type TimelineMode, TimelineToolbar } from './timeline-toolbar.tsx'

/** The scenes as cards, and the place for another one. */
const SceneCards = memo(function SceneCards({
  metrics,
  activeSceneId,
}: {
  metrics: readonly SceneMetric[]
  activeSceneId: string | undefined
}) {
  const { t } = useUiLang()
  const assets = useLumetraStore((studio) => studio.assets)
  const { addScene } = useLumetraStore.getState()
  const { handlers, targetIndex } = useCardOrder()
  return (
    <div className="scenes">
      {/* One by one: a card is drawn anew only when one of its own values changes. */}
      {metrics.map(({ scene, index, startSec, durationSec }) => (
        <SceneCard
          key={scene.id}
          {...{ scene, index, startSec, durationSec }}
          asset={findSceneAsset(scene, assets)}
          isSelected={scene.id === activeSceneId}
          isLast={index === metrics.length - 1}
          isDropTarget={index === targetIndex}
          order={handlers}
        />
      ))}
      <Button
        kind="dashed"
        className="scene-add"
        title={t('Thêm một phân cảnh mới vào cuối video', 'Add a new scene at the end')}
        onClick={() => addScene()}
      >
        <Icon icon={Plus} /> {t('Thêm cảnh', 'Add Scene')}
      </Button>
    </div>
  )
})

/** The scenes in playing order, under the stage. It never follows the play time; the small parts in it do. */
export function NleTimelineDock() {
  const { t } = useUiLang()
  const scenes = useScenesBehindScript()
  const selectedSceneId = useLumetraStore((studio) => studio.selectedSceneId)
  const [mode, setMode] = useState<TimelineMode>('cards')
  const metrics = useMemo(() => buildSceneMetrics(scenes), [scenes])
  const activeSceneId = findActiveMetric(metrics, selectedSceneId)?.scene.id
  // A typed letter comes on the screen first, and the many scenes right after it.
  const shown = useDeferredValue(useMemo(() => ({ metrics, activeSceneId }), [metrics, activeSceneId]))
  useEffect(startTimelineKeys, [])
  return (
    <section className="dock" aria-label={t('Dòng thời gian', 'Timeline')}>
      <TimelineToolbar
        activeSceneId={activeSceneId}
        sceneCount={scenes.length}
        totalSec={totalDurationOf(metrics)}
        mode={mode}
        onMode={setMode}
      />
      <TimelineScrubBar sceneMetrics={metrics} />
      {mode === 'trim' ? <TimelineRuler {...shown} /> : <SceneCards {...shown} />}
    </section>
  )
}
