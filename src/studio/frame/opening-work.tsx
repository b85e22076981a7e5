import { useUiLang } from '../store/index.ts'
import { LumetraLogo, Spinner } from '../ui/index.ts'

/** Stands in place of the studio until her work is there, which would replace whatever she did before. */
export function OpeningWork() {
  const { t } = useUiLang()
  return (
    <div className="opening-work" role="status">
      <LumetraLogo />
      <span className="opening-work-words">
        <Spinner />
        {t('Đang mở công việc của bạn...', 'Opening your work...')}
      </span>
    </div>
  )
}
