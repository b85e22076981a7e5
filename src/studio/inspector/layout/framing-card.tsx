import { Move } from 'lucide-react'
import type { MotionStyle } from '../../../shared/index.ts'
import { sectionOf } from '../../look/index.ts'
import { useActiveScene, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Field, FoldingSection, Select } from '../../ui/index.ts'
import type { InspectorTabProps } from '../inspector-tabs.ts'
import { ClipSound } from './clip-sound.tsx'
import { listMotionStyles } from './motion-styles.ts'
import { SceneLength } from './scene-length.tsx'
import { SceneMedia } from './scene-media.tsx'

/** How the selected scene is framed. */
export function FramingCard({ isOpen, onToggle, marked }: InspectorTabProps) {
  const { t } = useUiLang()
  const scene = useActiveScene()
  const isVideo = useLumetraStore((studio) => studio.inputSourceMode === 'video')
  const { updateScene } = useLumetraStore.getState()
  if (!scene) return null
  return (
    <FoldingSection
      icon={Move}
      heading={t(
        `Khung Hình & Chuyển Động (Cảnh #${scene.index + 1})`,
        `Framing & Motion (Scene #${scene.index + 1})`,
      )}
      open={isOpen('framing')}
      onToggle={() => onToggle('framing')}
      target={marked === 'scene_media'}
      {...sectionOf('scene_media')}
    >
      <Field label={t('Kiểu Khung & Chuyển Động', 'Frame & Motion Style')}>
        <Select
          value={scene.motionStyle}
          onChange={(event) => updateScene(scene.id, { motionStyle: event.target.value as MotionStyle })}
        >
          {listMotionStyles(scene.motionStyle).map(([style, ...words]) => (
            <option key={style} value={style}>
              {t(...words)}
            </option>
          ))}
        </Select>
      </Field>
      <SceneLength scene={scene} />
      {isVideo && <ClipSound scene={scene} />}
      <SceneMedia scene={scene} />
    </FoldingSection>
  )
}
