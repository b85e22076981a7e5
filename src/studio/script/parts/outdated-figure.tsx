import { findOutdatedFigure, type Scene } from '../../../shared/index.ts'
import { useUiLang } from '../../store/index.ts'
import { Note } from '../../ui/index.ts'

/** Says that a headline still names a figure that was corrected in its line. */
export function OutdatedFigure({ scene }: { scene: Scene }) {
  const { t } = useUiLang()
  const figure = findOutdatedFigure(scene)
  if (!figure) return null
  return <Note tone="warn">{t(`Tiêu đề còn ghi ${figure}`, `The headline still says ${figure}`)}</Note>
}
