/*
 * Shows the store dialog while the studio's isStoreModalOpen is set, with either the live page or
 * the built-in catalogue inside. The switch goes one way: once offline, the dialog stays so until
 * it is closed and opened again.
 */
import { useState } from 'react'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { DialogFrame } from '../../ui/index.ts'
import './catalogue.css'
import { FIRST_PLACE, type PlaceState } from './catalogue.ts'
import { LivePage } from './live-page.tsx'
import { OfflineCatalogue } from './offline-catalogue.tsx'

/** The open catalogue: the maker's page, or the built-in one from the moment that this one fails. */
function OpenStore({ place, onClose }: { place: PlaceState; onClose: () => void }) {
  const { t } = useUiLang()
  // Asked once per opening. Only a plain false counts as offline; otherwise the live page gets its
  // try.
  const [isOffline, setOffline] = useState(() => navigator.onLine === false)
  return (
    <DialogFrame
      aria-label={t('Cửa hàng phần mềm VANTORELISK', 'VANTORELISK App Store')}
      className="store"
      width={1180}
      closesOutside
      onClose={onClose}
    >
      {isOffline ? (
        <OfflineCatalogue place={place} onClose={onClose} />
      ) : (
        <LivePage onOffline={() => setOffline(true)} onClose={onClose} />
      )}
    </DialogFrame>
  )
}

/** The maker's other programs. */
export function EcosystemStoreModal() {
  const isOpen = useLumetraStore((studio) => studio.isStoreModalOpen)
  const setOpen = useLumetraStore((studio) => studio.setStoreModalOpen)
  // Kept above the condition, so the place in the catalogue survives closing, while OpenStore
  // starts afresh each time.
  const place = useState(FIRST_PLACE)
  return isOpen ? <OpenStore place={place} onClose={() => setOpen(false)} /> : null
}
