import { useMemo } from 'react'
import { useShallow } from 'zustand/react/shallow'
import {
  type ArticleTexts,
  findCorrectedFigure,
  findOutdatedFigure,
  type Scene,
} from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Note } from '../../ui/index.ts'

/** Says that a headline still names a figure that was corrected in its line. */
export function OutdatedFigure({ scene }: { scene: Scene }) {
  const { t } = useUiLang()
  const figure = findOutdatedFigure(scene)
  if (!figure) return null
  return <Note tone="warn">{t(`Tiêu đề còn ghi ${figure}`, `The headline still says ${figure}`)}</Note>
}

const articleTexts = ({
  inputSourceMode,
  sourceUrl,
  topicPrompt,
  lastAnalyzedSignature,
}: ArticleTexts): ArticleTexts => ({ inputSourceMode, sourceUrl, topicPrompt, lastAnalyzedSignature })

/** Says that a line still names a figure that was corrected in its article. */
export function CorrectedFigure({ scene }: { scene: Scene }) {
  const { t } = useUiLang()
  const article = useLumetraStore(useShallow(articleTexts))
  const figure = useMemo(() => findCorrectedFigure(scene, article), [scene, article])
  if (!figure) return null
  return (
    <Note tone="warn">{t(`Bài gốc không còn ghi ${figure}`, `The article no longer says ${figure}`)}</Note>
  )
}
