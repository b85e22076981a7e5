/*
 * Lets the user choose the kind of video and one of the layouts for that kind. TemplatesCard draws
 * the folding frame and, while it is folded, the chosen layout alone; TemplateList holds the
 * switch and the cards. Mode and chosen layout live in the store, and both are changed inside
 * changeLayout. A change of kind goes through changeKind, which also tells the user when the
 * channel name has changed with it.
 */
import { LayoutTemplate } from 'lucide-react'
import { getTemplateById, getTemplatesByMode, type TemplateMode } from '../../../shared/index.ts'
import { changeLayout } from '../../look/index.ts'
import { isProgramName, tell, useLumetraStore, useUiLang } from '../../store/index.ts'
import { FoldingSection, Segments } from '../../ui/index.ts'
import type { InspectorTabProps } from '../inspector-tabs.ts'
import { describeTemplate, TemplateCard } from '../templates/template-card.tsx'

/** Each kind of video has a name, number and logo of its own: those of another shop must not come unseen. */
function changeKind(mode: TemplateMode): void {
  const { brandKit, setMode } = useLumetraStore.getState()
  // Kept before the switch, because setMode can put another brand kit in place.
  const former = brandKit.channelBadge
  changeLayout(() => setMode(mode))
  // The store has to be asked again: the brandKit read above is still the one from before the
  // switch. This relies on changeLayout having run its callback by the time it returns.
  const { channelBadge } = useLumetraStore.getState().brandKit
  // There is nothing to tell if the name stayed the same, or if the former one was a name of the
  // program and not the user's own.
  if (channelBadge === former || isProgramName(former)) return
  tell(
    'info',
    `Video này giờ mang tên ${channelBadge}, không còn là ${former}. Muốn khác, hãy sửa ở “3. Chữ & Logo”.`,
    `This video now bears the name ${channelBadge}, no longer ${former}. To change it, open "3. Text & Logo".`,
  )
}

function TemplateList() {
  const { t, isEn } = useUiLang()
  const mode = useLumetraStore((studio) => studio.mode)
  const chosenId = useLumetraStore((studio) => studio.selectedTemplateId)
  const { setSelectedTemplateId } = useLumetraStore.getState()
  // Looked up by id and not in the list below, so the hint describes the chosen layout even if the
  // list of this mode does not hold it.
  const chosen = describeTemplate(getTemplateById(chosenId), isEn)
  return (
    <>
      <Segments<TemplateMode>
        label={t('Loại video', 'Kind of video')}
        value={mode}
        choices={[
          { value: 'news', label: t('Tin tức', 'News') },
          { value: 'sales', label: t('Bán hàng', 'Sales') },
        ]}
        // Choosing the same kind again must not bring its first template back.
        onChange={(next) => next !== mode && changeKind(next)}
      />
      <div className="halves">
        {getTemplatesByMode(mode).map((template) => (
          <TemplateCard
            key={template.id}
            template={template}
            isChosen={template.id === chosenId}
            onChoose={(id) => changeLayout(() => setSelectedTemplateId(id))}
          />
        ))}
      </div>
      <p className="hint">
        {chosen.title}: {chosen.tagline}
      </p>
    </>
  )
}

/** The layouts of the project's mode, to choose one; folded, only the chosen one shows. */
export function TemplatesCard({ isOpen, onToggle }: InspectorTabProps) {
  const { t, isEn } = useUiLang()
  // The selector gives a number and not the list, so the card is redrawn only when the count
  // differs, even if each call builds a new array.
  const count = useLumetraStore((studio) => getTemplatesByMode(studio.mode).length)
  const template = useLumetraStore((studio) => getTemplateById(studio.selectedTemplateId))
  // The same key must be used for reading and for toggling, or the section would not react to its
  // own heading.
  const isListed = isOpen('layouts')
  // Shared by the heading and the folded card. A click on that card opens the list; the id it
  // passes is ignored, so no layout is changed.
  const toggle = () => onToggle('layouts')
  return (
    <div className="templates">
      <FoldingSection
        icon={LayoutTemplate}
        heading={t(`Bố Cục Khung Video (${count})`, `Video Layouts (${count})`)}
        open={isListed}
        onToggle={toggle}
        does={
          isListed
            ? [
                t('Thu gọn', 'Collapse'),
                t('Thu gọn danh sách bố cục khung video', 'Collapse video layout list'),
              ]
            : [
                t('Mở chọn', 'Choose'),
                t('Mở rộng để chọn bố cục khung video khác', 'Expand to pick another video layout'),
              ]
        }
      >
        <TemplateList />
      </FoldingSection>
      {!isListed && (
        <TemplateCard
          template={template}
          isChosen
          title={t('Bấm để mở rộng danh sách bố cục khung video', 'Click to expand video layouts')}
          summary={`${describeTemplate(template, isEn).summary} · ${t('Bấm để đổi mẫu', 'Click to change')}`}
          onChoose={toggle}
        />
      )}
    </div>
  )
}
