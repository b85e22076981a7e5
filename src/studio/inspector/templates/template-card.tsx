import type { VideoTemplate } from '../../../shared/index.ts'
import { useUiLang } from '../../store/index.ts'
import { Badge, Card } from '../../ui/index.ts'
import { TemplateLayoutMiniPreview } from './template-layout-mini-preview.tsx'
import { TEMPLATE_VISUAL_META } from './template-visual-meta.ts'

/** The words under which a template is offered; one without words of its own goes by its name. */
export function describeTemplate(template: VideoTemplate, isEn: boolean) {
  const meta = TEMPLATE_VISUAL_META[template.id]
  const tagline = isEn ? template.taglineEn : template.tagline
  if (!meta)
    return { title: isEn ? template.nameEn : template.name, badge: '9:16', summary: tagline, tagline }
  return isEn
    ? { title: meta.shortTitleEn, badge: meta.badgeEn, summary: meta.visualSummaryEn, tagline }
    : { title: meta.shortTitle, badge: meta.badge, summary: meta.visualSummary, tagline }
}

/** A template to choose. */
export function TemplateCard({
  template,
  isChosen,
  summary,
  title: tooltip,
  onChoose,
}: {
  template: VideoTemplate
  isChosen: boolean
  /** Replaces the template's own line. */
  summary?: string
  /** What a click does, when it doesn't choose the template. */
  title?: string
  onChoose: (templateId: string) => void
}) {
  const { isEn } = useUiLang()
  const { title, badge, summary: usual, tagline } = describeTemplate(template, isEn)
  return (
    <Card
      className="template-card"
      pressed={isChosen}
      title={tooltip ?? tagline}
      onClick={() => onChoose(template.id)}
    >
      <TemplateLayoutMiniPreview
        templateId={template.id}
        primaryHex={template.primaryColorHex}
        highlightHex={template.highlightColorHex}
      />
      <span className="template-words">
        <span className="card-title">{title}</span>
        <Badge tone={isChosen ? 'accent' : undefined}>{badge}</Badge>
        <span className="hint">{summary ?? usual}</span>
      </span>
    </Card>
  )
}
