import { keepSame, type NewsVisualConfig, type ProjectSettings, patched } from '../../../shared/index.ts'

/* Each template has places of its own, so what was dragged there counts there alone. */

type Moves = NonNullable<NewsVisualConfig['offsetsElsewhere']>

/** What was dragged in each template, by their ids. */
export function movesOf({
  selectedTemplateId,
  newsVisualConfig: { elementOffsets, offsetsElsewhere = {} },
}: Pick<ProjectSettings, 'selectedTemplateId' | 'newsVisualConfig'>): Moves {
  return elementOffsets ? { ...offsetsElsewhere, [selectedTemplateId]: elementOffsets } : offsetsElsewhere
}

/** What a template shows, with its own of these moves; the others wait for theirs. */
export function withMoves(visual: NewsVisualConfig, templateId: string, moves: Moves): NewsVisualConfig {
  const { [templateId]: elementOffsets, ...others } = moves
  const offsetsElsewhere = Object.keys(others).length > 0 ? others : undefined
  return keepSame(visual, patched(visual, { elementOffsets, offsetsElsewhere }))
}
