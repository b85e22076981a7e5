/*
 * Shows the terms of use in a dialog with two modes, chosen by whether the store has them as
 * accepted. Before that it shows whatever the open flag says, and the ways to close it are off, so
 * that the tick and the accept button lead on. Afterwards it shows on request and closes freely.
 * Notice and sections follow the interface language, which the switch in the head can change while
 * the dialog is up.
 */
import { Check, FileCheck2, Scale, ShieldAlert, ShieldCheck } from 'lucide-react'
import { useState } from 'react'
import {
  LEGAL_TERMS_VERSION,
  lastingStorage,
  persistLegalTermsAcceptance,
  useLumetraStore,
  useUiLang,
} from '../../store/index.ts'
import { Button, Checkbox, Dialog, Icon } from '../../ui/index.ts'
import { LanguageSwitch } from '../language-switch.tsx'
import { LEGAL_TERMS } from './terms-texts.ts'

/** The terms of use: before the first start they have to be accepted, later they can be read again. */
export function LegalTermsModal() {
  const { t, language } = useUiLang()
  const isOpen = useLumetraStore((studio) => studio.isLegalModalOpen)
  const setOpen = useLumetraStore((studio) => studio.setLegalModalOpen)
  const isAccepted = useLumetraStore((studio) => studio.legalTermsAccepted)
  const setAccepted = useLumetraStore((studio) => studio.setLegalTermsAccepted)
  // The store gives only the first value, at mounting: ticked for terms that were accepted before,
  // empty otherwise. A change of language keeps the tick, since the state belongs to the component
  // and not to the text.
  const [isTicked, setTicked] = useState(isAccepted)
  // The hooks stand above this line, because React needs the same ones in the same order on each
  // render. Terms that are not accepted ignore isOpen.
  if (isAccepted && !isOpen) return null

  // This alone hides nothing before acceptance, as the test above needs isAccepted too.
  const close = () => setOpen(false)
  const accept = () => {
    // Stored before the page state changes: if this threw, the dialog would stay and the store
    // would not count the terms as accepted.
    persistLegalTermsAcceptance(lastingStorage())
    setAccepted(true)
    close()
  }
  // Read on each render, so a new language swaps the texts at once.
  const { notice, sections } = LEGAL_TERMS[language]
  return (
    <Dialog
      title={t('Điều Khoản Sử Dụng & Cam Kết Bản Quyền', 'Terms of Use & Copyright Compliance')}
      icon={Scale}
      className="terms"
      aria-labelledby={undefined}
      aria-label={t('Điều khoản sử dụng & Cam kết bản quyền', 'Terms of Use & Copyright Compliance')}
      width={720}
      closesOutside={isAccepted}
      closesOnEscape={isAccepted}
      closeButton={isAccepted ? undefined : 'none'}
      closeLabel={t('Đóng (Esc)', 'Close (Esc)')}
      onClose={close}
      head={<LanguageSwitch />}
      foot={
        <>
          <Checkbox className="terms-tick" checked={isTicked} onChange={setTicked}>
            {t(
              'Tôi đã đọc, hiểu và đồng ý hoàn toàn với Điều khoản Sử dụng, Cam kết Bản quyền nội dung và Thông báo giấy phép bên thứ ba của Lumetra Studio PRO.',
              'I have read, understood, and agree to the Terms of Use, Content Copyright Responsibility, and Third-Party License Notices of Lumetra Studio PRO.',
            )}
          </Checkbox>
          <span className="line hint">
            <Icon icon={ShieldCheck} />
            {t(
              'Xem đầy đủ giấy phép tại THIRD-PARTY-NOTICES.txt',
              'Full license texts in THIRD-PARTY-NOTICES.txt',
            )}
          </span>
          {isAccepted && (
            <Button kind="ghost" className="push" onClick={close}>
              {t('Đóng', 'Close')}
            </Button>
          )}
          <Button
            kind="primary"
            className={isAccepted ? undefined : 'push'}
            disabled={!isTicked}
            onClick={accept}
          >
            <Icon icon={Check} />{' '}
            {isAccepted
              ? t('Xác nhận & Đóng', 'Confirm & Close')
              : t('Đồng ý & Bắt đầu sử dụng', 'Accept & Continue')}
          </Button>
        </>
      }
    >
      <p className="hint">
        {isAccepted
          ? `${t('Phiên bản điều khoản: ', 'Terms version: ')}${LEGAL_TERMS_VERSION}${t(' · Đã xác nhận', ' · Accepted')}`
          : t(
              'Vui lòng đọc và xác nhận 1 lần trước khi bắt đầu sử dụng Lumetra Studio PRO',
              'Please review and accept once before using Lumetra Studio PRO',
            )}
      </p>
      <div className="note note-warn">
        <Icon icon={ShieldAlert} /> {notice}
      </div>
      {sections.map(({ heading, body }, index) => (
        <section key={heading} className="card">
          <h4 className="card-title terms-heading">
            <Icon icon={FileCheck2} /> {`${index + 1}. ${heading}`}
          </h4>
          <p className="selectable">{body}</p>
        </section>
      ))}
    </Dialog>
  )
}
