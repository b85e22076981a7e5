import { useUiLang } from '../store/index.ts'
import { Spinner } from '../ui/index.ts'
import { BrandBlock } from './top-bar/brand-block.tsx'
import { WindowButtons } from './top-bar/window-buttons.tsx'

/** Stands in place of the studio until her work is there, which would replace whatever she did before. */
export function OpeningWork() {
  const { t } = useUiLang()
  return (
    <>
      <header className="topbar">
        <div className="topbar-group">
          <BrandBlock />
        </div>
        <div className="topbar-group">
          <WindowButtons />
        </div>
      </header>
      <div className="opening-work">
        <Spinner />
        {t('Đang mở công việc của bạn...', 'Opening your work...')}
      </div>
    </>
  )
}
