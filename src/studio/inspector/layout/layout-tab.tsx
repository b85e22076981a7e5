import { LayoutTemplate, Move } from 'lucide-react'
import { getTemplateById, getTemplatesByMode, type MotionStyle } from '../../../shared/index.ts'
import { type StageTarget, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Field, FoldingSection, Select } from '../../ui/index.ts'
import { useActiveScene } from '../active-scene.ts'
import { sectionOf } from '../stage-targets.ts'
import type { InspectorTabProps } from '../template-inspector-panel.tsx'
import { describeTemplate, TemplateCard } from '../templates/template-card.tsx'
import { listMotionStyles } from '../text/motion-styles.ts'

function TemplateList() {
  const { isEn } = useUiLang()
  const mode = useLumetraStore((studio) => studio.mode)
  const chosenId = useLumetraStore((studio) => studio.selectedTemplateId)
  const { setSelectedTemplateId } = useLumetraStore.getState()
  const chosen = describeTemplate(getTemplateById(chosenId), isEn)
  return (
    <>
      <div className="halves">
        {getTemplatesByMode(mode).map((template) => (
          <TemplateCard
            key={template.id}
            template={template}
            isChosen={template.id === chosenId}
            onChoose={setSelectedTemplateId}
          />
        ))}
      </div>
      <p className="hint">
        {chosen.title}: {chosen.tagline}
      </p>
    </>
  )
}

/** How the video is laid out, and how the selected scene is framed. */
export function LayoutTab({ isOpen, onToggle, marked }: InspectorTabProps & { marked: StageTarget | null }) {
  const { t } = useUiLang()
  const count = useLumetraStore((studio) => getTemplatesByMode(studio.mode).length)
  const scene = useActiveScene()
  const { updateScene } = useLumetraStore.getState()
  return (
    <>
      <FoldingSection
        icon={LayoutTemplate}
        heading={t(`Bố Cục Khung Video (${count})`, `Video Layouts (${count})`)}
        open={isOpen('layouts')}
        onToggle={() => onToggle('layouts')}
        target={marked === 'background'}
        {...sectionOf('background')}
      >
        <TemplateList />
      </FoldingSection>
      {scene && (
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
        </FoldingSection>
      )}
    </>
  )
}
