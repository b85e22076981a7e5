import { useEffect, useSyncExternalStore } from 'react'
import { createPortal } from 'react-dom'
import { useLumetraStore, useUiLang } from '../store/index.ts'
import { Toast } from '../ui/index.ts'

/** How long a message stays that reports no failure, in milliseconds. */
const staysFor = 4500

const tones = { info: 'info', success: 'ok', error: 'error' } as const

const findPlace = () => [...document.querySelectorAll('[data-message-place]')].at(-1) ?? null

/** Windows come and go as children of the body. */
function watchWindows(onChange: () => void): () => void {
  const observer = new MutationObserver(onChange)
  observer.observe(document.body, { childList: true })
  return () => observer.disconnect()
}

/** The one message of the studio, in the place that the topmost window keeps for it, else over the foot of the stage:
 * nowhere does it cover what she works with. A failure stays until it is dismissed or replaced. */
export function StatusToast() {
  const { t } = useUiLang()
  const toast = useLumetraStore((studio) => studio.statusToast)
  const setStatusToast = useLumetraStore((studio) => studio.setStatusToast)
  const place = useSyncExternalStore(watchWindows, findPlace)
  useEffect(() => {
    if (!toast || toast.kind === 'error') return
    const timer = setTimeout(() => setStatusToast(null), staysFor)
    return () => clearTimeout(timer)
  }, [toast, setStatusToast])

  if (!toast || !place) return null
  const titles = {
    info: t('Thông báo', 'Notice'),
    ok: t('Hoàn tất', 'Done'),
    error: t('Lỗi', 'Error'),
  }
  const tone = tones[toast.kind] ?? 'info'
  return createPortal(
    <Toast
      className="status-toast"
      tone={tone}
      title={titles[tone]}
      closeLabel={t('Đóng thông báo', 'Dismiss notification')}
      onClose={() => setStatusToast(null)}
    >
      {toast.message}
    </Toast>,
    place,
  )
}
