/*
 * Embeds the store page in a frame and talks to it by window messages. A cover hides the frame
 * until the page reports that it is ready. A timeout, a failed probe request, a frame error or the
 * user's own click calls onOffline, and the parent then swaps in the built-in catalogue.
 */
import { useEffect, useRef, useState } from 'react'
import { MAKER_DOMAIN } from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Spinner } from '../../ui/index.ts'
import { openVerifiedStoreUrl } from './app-queries.ts'

const STORE_ORIGIN = `https://${MAKER_DOMAIN}`
const READY_LIMIT_MS = 8000

type LivePageProps = { onOffline: () => void; onClose: () => void }

/** The maker's store page in a frame. It has to say that it is ready; otherwise the built-in catalogue comes. */
export function LivePage({ onOffline, onClose }: LivePageProps) {
  const { t, language } = useUiLang()
  const frame = useRef<HTMLIFrameElement>(null)
  const [isReady, setReady] = useState(false)
  // Built once, because a new address would reload the frame. A later change of language goes by
  // message instead, and a later change of theme does not reach the page.
  const [address] = useState(() => {
    const { theme } = useLumetraStore.getState()
    const wishes = new URLSearchParams({ app: 'lumetra', lang: language, theme, embed: '1', bridge: '1' })
    return `${STORE_ORIGIN}/app-store?${wishes}`
  })
  const actions = useRef({ onOffline, onClose })
  // Renewed at every render, so the effects call the latest callbacks without depending on them.
  // As dependencies they would restart the timer whenever the parent passes new functions.
  actions.current = { onOffline, onClose }

  useEffect(() => {
    const onMessage = ({ origin, data }: MessageEvent) => {
      // Null needs its own test, since its typeof is 'object' too and reading type from it would
      // throw.
      if (origin !== STORE_ORIGIN || typeof data !== 'object' || data === null) return
      if (data.type === 'qerv-store-ready') setReady(true)
      if (data.type === 'qerv-store-open-url' && typeof data.url === 'string') openVerifiedStoreUrl(data.url)
      if (data.type === 'qerv-store-close') actions.current.onClose()
    }
    window.addEventListener('message', onMessage)
    return () => window.removeEventListener('message', onMessage)
  }, [])

  useEffect(() => {
    if (isReady) return
    // Becoming ready reruns the effect, whose cleanup stops this timer.
    const timer = setTimeout(() => actions.current.onOffline(), READY_LIMIT_MS)
    return () => clearTimeout(timer)
  }, [isReady])

  useEffect(() => {
    // A frame also reports a page as loaded that could not be reached.
    const asking = new AbortController()
    const { signal } = asking
    // In no-cors mode an error status still resolves, so only a request that fails outright lands
    // in the catch. Aborting rejects as well, hence the test of the signal.
    fetch(address, { mode: 'no-cors', credentials: 'omit', signal }).catch(() => {
      if (!signal.aborted) actions.current.onOffline()
    })
    return () => asking.abort()
  }, [address])

  useEffect(() => {
    const message = { type: 'qerv-store-set-lang', lang: language }
    // Runs once on becoming ready and again at each change of language; before that, the page
    // might not be listening yet.
    if (isReady) frame.current?.contentWindow?.postMessage(message, STORE_ORIGIN)
  }, [isReady, language])

  return (
    <>
      <iframe
        ref={frame}
        className="store-frame"
        title="VANTORELISK App Store"
        src={address}
        sandbox="allow-scripts allow-forms allow-same-origin"
        onError={onOffline}
      />
      {!isReady && (
        <div className="store-cover-page">
          <span className="line">
            <Spinner />
            {t(`Đang tải VANTORELISK App Store từ ${MAKER_DOMAIN}...`, 'Loading VANTORELISK App Store...')}
          </span>
          <span className="line">
            <Button onClick={onOffline}>{t('Mở bản Offline', 'Offline Mode')}</Button>
            <Button kind="ghost" onClick={onClose}>
              {t('Đóng', 'Close')}
            </Button>
          </span>
        </div>
      )}
    </>
  )
}
