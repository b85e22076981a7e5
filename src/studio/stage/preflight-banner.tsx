import { KeyRound, WifiOff, X } from 'lucide-react'
import { memo } from 'react'
import { tell, useLumetraStore, useUiLang } from '../store/index.ts'
import { Button, Icon, IconButton } from '../ui/index.ts'

/** Reminds a user without a key how scripts get written. */
export const PreflightApiKeyBanner = memo(function PreflightApiKeyBanner() {
  const { t } = useUiLang()
  const isShown = useLumetraStore(
    (studio) =>
      studio.workspaceHydrated &&
      !((studio.credentialStatus?.totalKeys ?? 0) > 0) &&
      studio.geminiModel !== 'offline_local' &&
      !studio.apiKeyBannerDismissed,
  )
  if (!isShown) return null
  const words = t(
    'Chưa có Gemini API Key — thêm Key miễn phí (30 giây) để AI viết kịch bản tự động, hoặc chọn chạy Offline.',
    'No Gemini API Key yet — add a free key (30s) for AI scripting, or switch to Offline mode.',
  )
  const { setApiModalOpen, setGeminiModel, setApiKeyBannerDismissed } = useLumetraStore.getState()
  return (
    <div className="stage-bar is-warning">
      <Icon icon={KeyRound} />
      <span className="stage-bar-words" title={words}>
        {words}
      </span>
      <Button kind="primary" size="sm" onClick={() => setApiModalOpen(true)}>
        {t('+ Thêm Gemini Key', '+ Add API Key')}
      </Button>
      <Button
        size="sm"
        onClick={() => {
          setGeminiModel('offline_local')
          setApiKeyBannerDismissed(true)
          tell(
            'info',
            'Đã chuyển sang chế độ Offline Cục Bộ (không cần API Key).',
            'Switched to Local Offline mode (no API Key needed).',
          )
        }}
      >
        <Icon icon={WifiOff} /> {t('Dùng Offline', 'Use Offline')}
      </Button>
      <IconButton
        size="sm"
        label={t('Ẩn nhắc nhở này', 'Dismiss reminder')}
        onClick={() => setApiKeyBannerDismissed(true)}
      >
        <Icon icon={X} />
      </IconButton>
    </div>
  )
})
