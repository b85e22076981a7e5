import { LanguageSwitch } from '../../dialogs/index.ts'
import { Divider } from '../../ui/index.ts'
import { ThemeDots } from './appearance.tsx'
import { BrandBlock } from './brand-block.tsx'
import { CatalogueButton, DictionaryButton, GuideButton, KeyPill } from './dialog-buttons.tsx'
import { HistoryButtons } from './history-buttons.tsx'
import { ModeTabs } from './mode-tabs.tsx'
import { VersionPill } from './version-pill.tsx'
import { WindowButtons } from './window-buttons.tsx'

/** The strip across the top: who made it, undo and redo, the two modes, the studio's dialogs, looks and language,
 * the window. */
export function TopBar() {
  return (
    <header className="topbar">
      <div className="topbar-group">
        <BrandBlock />
        <VersionPill />
        <Divider />
        <HistoryButtons />
      </div>
      <ModeTabs />
      <div className="topbar-group">
        <KeyPill />
        <DictionaryButton />
        <GuideButton />
        <CatalogueButton />
        <ThemeDots />
        <LanguageSwitch />
        <Divider />
        <WindowButtons />
      </div>
    </header>
  )
}
