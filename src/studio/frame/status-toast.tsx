import { useEffect, useLayoutEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { useLumetraStore, useUiLang } from '../store/index.ts'
import { Toast } from '../ui/index.ts'

/** How long a message stays that reports no failure, in milliseconds. */
const staysFor = 4500

const tones = { info: 'info', success: 'ok', error: 'error' } as const

/** The place that the script window keeps for messages; over its foot they would cover what runs there. */
function useMessagePlace(): Element | null {
  const isScriptOpen = useLumetraStore((studio) => studio.isScriptModalOpen)
  const [place, setPlace] = useState<Element | null>(null)
  useLayoutEffect(() => {
    setPlace(isScriptOpen ? document.querySelector('[data-message-place]') : null)
  }, [isScriptOpen])
  return place
}

/** The one message of the studio, at the bottom left. A failure stays until it is dismissed or replaced. */
export function StatusToast() {
  const { t } = useUiLang()
  const toast = useLumetraStore((studio) => studio.statusToast)
  const setStatusToast = useLumetraStore((studio) => studio.setStatusToast)
  const place = useMessagePlace()
  useEffect(() => {
    if (!toast || toast.kind === 'error') return
    const timer = setTimeout(() => setStatusToast(null), staysFor)
    return () => clearTimeout(timer)
  }, [toast, setStatusToast])

  if (!toast) return null
  const titles = {
    info: t('Thông báo', 'Notice'),
    ok: t('Hoàn tất', 'Done'),
    error: t('Lỗi', 'Error'),
  }
  const tone = tones[toast.kind] ?? 'info'
  const message = (
    <Toast
      className="status-toast"
      tone={tone}
      title={titles[tone]}
      closeLabel={t('Đóng thông báo', 'Dismiss notification')}
      onClose={() => setStatusToast(null)}
    >
      {toast.message}
    </Toast>
  )
  return place ? createPortal(message, place) : message
}
