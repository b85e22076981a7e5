import { useEffect } from 'react'
import { useLumetraStore, useUiLang } from '../store/index.ts'
import { Toast } from '../ui/index.ts'

/** How long a message stays that reports no failure, in milliseconds. */
const staysFor = 4500

const tones = { info: 'info', success: 'ok', error: 'error' } as const

/** The one message of the studio, at the bottom left. A failure stays until it is dismissed or replaced. */
export function StatusToast() {
  const { t } = useUiLang()
  const toast = useLumetraStore((studio) => studio.statusToast)
  const setStatusToast = useLumetraStore((studio) => studio.setStatusToast)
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
  return (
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
}
