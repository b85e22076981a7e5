import { Zap } from 'lucide-react'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { classes, Icon, Pill } from '../../ui/index.ts'

/** Opens the update dialog and looks for a new version at once; a failed look changes nothing. */
function openUpdates(): void {
  const { setUpdateModalOpen, setUpdateInfo } = useLumetraStore.getState()
  setUpdateModalOpen(true)
  window.lumetraApi
    .updaterCheck()
    .then((found) => found.success && setUpdateInfo(found))
    .catch(() => {})
}

/** The running version; it turns into the notice of a new one. */
export function VersionPill() {
  const { t } = useUiLang()
  const version = useLumetraStore((studio) => studio.appVersion)
  const hasUpdate = useLumetraStore((studio) => studio.updateInfo?.hasUpdate === true)
  if (!version) return null
  return (
    <Pill
      warn={hasUpdate}
      className={classes('num', hasUpdate && 'update-notice')}
      title={t(
        'Phiên bản & Cập nhật tự động — Bấm để kiểm tra cập nhật',
        'Version & Auto-Update — Click to check for updates',
      )}
      onClick={openUpdates}
    >
      <Icon icon={Zap} /> v{version}
    </Pill>
  )
}
