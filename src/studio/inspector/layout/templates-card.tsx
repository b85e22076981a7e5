import { LayoutTemplate } from 'lucide-react'
import { getTemplateById, getTemplatesByMode } from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { FoldingSection } from '../../ui/index.ts'
import type { InspectorTabProps } from '../inspector-tabs.ts'
import { describeTemplate, TemplateCard } from '../templates/template-card.tsx'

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

/** The layouts of the project's mode, to choose one. */
export function TemplatesCard({ isOpen, onToggle }: InspectorTabProps) {
  const { t } = useUiLang()
  const count = useLumetraStore((studio) => getTemplatesByMode(studio.mode).length)
  return (
    <FoldingSection
      icon={LayoutTemplate}
      heading={t(`Bố Cục Khung Video (${count})`, `Video Layouts (${count})`)}
      open={isOpen('layouts')}
      onToggle={() => onToggle('layouts')}
    >
      <TemplateList />
    </FoldingSection>
  )
}
