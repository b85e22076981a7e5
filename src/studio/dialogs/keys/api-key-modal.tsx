/*
 * Lets the user store Gemini keys, choose the model and see whether scripts are written online.
 * The number of stored keys steers the view: it picks the mode line, decides whether keys can be
 * added, and words the main button. Typed keys go to window.lumetraApi through the save function
 * of useKeyChanges, whose result decides whether the field is emptied. The model takes a shorter
 * path, straight into the store at each change. What is known of stored keys comes back as
 * credentialStatus, with a count, masked forms and an optional warning.
 */
import { ArrowUpRight, KeyRound, Plus, ShieldCheck, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { GEMINI_MODELS, type GeminiModelChoice } from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Badge, Button, Dialog, Field, Icon, Note, Select, TextArea } from '../../ui/index.ts'
import { useKeyChanges } from './key-changes.ts'
import { SavedKeys } from './saved-keys.tsx'

const GOOGLE_AI_STUDIO_KEY_URL = 'https://aistudio.google.com/apikey'

/** Whether scripts are written online, in one line. */
function WritingMode({ totalKeys }: { totalKeys: number }) {
  const { t } = useUiLang()
  return totalKeys > 0 ? (
    <div className="card line">
      <Icon icon={ShieldCheck} className="is-ok" />
      <span className="grow">
        {t(
          'Chế độ AI Online (Gemini): Tự viết kịch bản thông minh',
          'Online AI Mode (Gemini): Smart automated scriptwriting',
        )}
      </span>
      <Badge tone="ok">{`${totalKeys}${t(' Key', ' Keys')}`}</Badge>
    </div>
  ) : (
    <div className="card line">
      <Icon icon={Sparkles} />
      <span className="grow">
        {t(
          'Chế độ Offline (Miễn phí): Dùng kịch bản có sẵn trên máy',
          'Free Offline Mode: Local script templates without API key',
        )}
      </span>
      <Badge>{t('0 Key (Offline)', '0 Keys (Offline)')}</Badge>
    </div>
  )
}

function ModelChoice() {
  const { t } = useUiLang()
  // Model and setter come straight from the store, so a choice counts at once and does not wait
  // for the buttons in the foot. The cast in the handler holds because the options are the ids of
  // GEMINI_MODELS and offline_local; a new option needs a value that belongs to GeminiModelChoice.
  const model = useLumetraStore((studio) => studio.geminiModel)
  const setModel = useLumetraStore((studio) => studio.setGeminiModel)
  return (
    <Field
      label={
        <span className="line">
          {t('Model AI Gemini', 'Gemini AI Model')}
          <span className="push is-ok">{t('Tự động lưu', 'Auto-saved')}</span>
        </span>
      }
    >
      <Select value={model} onChange={(event) => setModel(event.target.value as GeminiModelChoice)}>
        {GEMINI_MODELS.map(({ id, label, labelEn }) => (
          <option key={id} value={id}>
            {t(label, labelEn)}
          </option>
        ))}
        <option value="offline_local">
          {t('Offline Cục Bộ (Không dùng API)', 'Local Offline (No API key)')}
        </option>
      </Select>
    </Field>
  )
}

/** Where a key comes from, with the way there. */
function KeyHelp() {
  // A failure to open the page is swallowed in the click handler, so it does not surface as an
  // unhandled rejection.
  const { t } = useUiLang()
  return (
    <div className="card line">
      <div className="grow">
        <b className="card-title">
          {t(
            'Kết nối Gemini API Key cá nhân / doanh nghiệp (BYOK):',
            'Connect your personal or business Gemini API Key (BYOK):',
          )}
        </b>
        <span className="hint">
          {t('1. Mở Google AI Studio → 2. Bấm', '1. Open Google AI Studio → 2. Click')} <b>Create API key</b>
          {t(
            ' → 3. Dán vào ô dưới. Với mục đích thương mại & bảo mật dữ liệu, nên dùng gói trả phí (Paid Tier) theo điều khoản Google.',
            ' → 3. Paste below. For commercial production & privacy compliance, Google Paid Tier is recommended.',
          )}
        </span>
      </div>
      <Button
        title={t(
          'Mở Google AI Studio để tạo và quản lý Gemini API Key hợp lệ của bạn',
          'Open Google AI Studio to create and manage your valid Gemini API key',
        )}
        onClick={() => void window.lumetraApi.openExternalUrl(GOOGLE_AI_STUDIO_KEY_URL).catch(() => {})}
      >
        {t('Mở AI Studio', 'AI Studio')} <Icon icon={ArrowUpRight} />
      </Button>
    </div>
  )
}

/** The user's Gemini keys and the model that writes the scripts. The page never holds a stored key. */
export function ApiKeyModal() {
  const { t } = useUiLang()
  const isOpen = useLumetraStore((studio) => studio.isApiModalOpen)
  const setOpen = useLumetraStore((studio) => studio.setApiModalOpen)
  const status = useLumetraStore((studio) => studio.credentialStatus)
  // One object for the foot and for the list of saved keys, so that both look at the same saving
  // flag.
  const keys = useKeyChanges()
  const [typed, setTyped] = useState('')
  // Has to come after the hooks, since React needs the same hooks in the same order at each
  // render. The component itself stays mounted while the dialog is closed, so typed text that was
  // not sent is there again at the next opening.
  if (!isOpen) return null

  const close = () => setOpen(false)
  const hasKeys = status.totalKeys > 0
  // Trimming is just for this test: three blank lines count as nothing typed, but the text is sent
  // as it was entered.
  const cannotSend = keys.saving || !typed.trim()
  // What is typed while the keys are being saved stays.
  const forgetSent = () => setTyped((now) => (now === typed ? '' : now))
  // Both actions work with the text of the render in which the button was clicked. If "A" was sent
  // and the field reads "A" and "B" by the time saving ends, the two differ and the whole field
  // stays; if it still reads "A", it is emptied.
  const add = async () => {
    // save gets a function and not a running request, so nothing is sent before save calls it.
    // When it reports no success, the text stays in the field for another try.
    if (await keys.save(() => window.lumetraApi.addGeminiApiKeys(typed))) forgetSent()
  }
  // Serves the first save as well as the replacement of all keys. Unlike adding, it closes the
  // dialog on success; on failure it returns early, and both dialog and text remain.
  const replace = async () => {
    if (!(await keys.save(() => window.lumetraApi.saveGeminiApiKeys(typed)))) return
    forgetSent()
    close()
  }
  // With 0 stored keys the main button offers to save and go online; from 1 on it says that it
  // replaces them, because adding then has a button of its own.
  const mainWords = hasKeys
    ? t('Thay Toàn Bộ Key', 'Replace All Keys')
    : t('Lưu & Bật AI Online', 'Save & Enable Online AI')

  return (
    <Dialog
      title={t('Cấu Hình Gemini AI (Tùy Chọn)', 'Gemini AI Configuration (Optional)')}
      icon={KeyRound}
      width={620}
      closesOnEscape={false}
      closeLabel={t('Đóng', 'Close')}
      onClose={close}
      foot={
        <>
          <Button kind="ghost" onClick={close}>
            {t('Đóng', 'Close')}
          </Button>
          {hasKeys && (
            <Button disabled={cannotSend} onClick={add}>
              <Icon icon={Plus} /> {t('Thêm vào Pool', 'Add to Pool')}
            </Button>
          )}
          <Button kind="primary" busy={keys.saving} disabled={cannotSend} onClick={replace}>
            {keys.saving ? t('Đang lưu...', 'Saving...') : mainWords}
          </Button>
        </>
      }
    >
      <WritingMode totalKeys={status.totalKeys} />
      {status.warningMessage && <Note tone="warn">{status.warningMessage}</Note>}
      <ModelChoice />
      {status.maskedKeys.length > 0 && <SavedKeys maskedKeys={status.maskedKeys} keys={keys} />}
      <KeyHelp />
      <Field
        label={t(
          'Nhập Gemini API Key hợp lệ của bạn (hỗ trợ lưu thêm key dự phòng theo từng dự án):',
          'Enter your valid Gemini API Key (optional backup project keys supported, 1 per line):',
        )}
      >
        <TextArea
          mono
          rows={3}
          data-local-input="true"
          data-autofocus
          placeholder={`AIza...${t(
            ' (Không bắt buộc — bỏ trống vẫn dùng được chế độ Offline cục bộ)',
            ' (Optional — leave blank to use local Offline mode)',
          )}`}
          value={typed}
          onChange={(event) => setTyped(event.target.value)}
        />
      </Field>
    </Dialog>
  )
}
