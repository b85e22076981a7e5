/*
 * Shows the user guide as a dialog while a flag in the store is set, and nothing otherwise. The
 * outer component reads the flag and hands the inner one a single close callback, which serves
 * both the frame and the X in the header. The body stacks the sections in reading order, and the
 * header button scrolls down to the questions. The footer leads out of the guide: the terms go
 * through leaveFor, which clears the flag, while the store address opens in a window of its own
 * and leaves the guide open.
 */
import { BookOpen, ChevronDown, MessageCircleQuestionMark, X } from 'lucide-react'
import { useRef } from 'react'
import { ECOSYSTEM_STORE_HOME_URL } from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, DialogFrame, Icon, IconButton, LumetraLogo } from '../../ui/index.ts'
import { Modes, QuickStart } from './first-steps.tsx'
import './guide.css'
import { leaveFor } from './leave-guide.ts'
import { Questions } from './question-list.tsx'
import { LUMETRA_GUIDE_QA_ITEMS } from './questions.ts'
import { KeysAndTips, SharedTools } from './tools-and-keys.tsx'

/**
 * Taken from the list itself, so the numbers in the header follow when a question is added or
 * removed; with 15 entries the button reads "FAQ (15 Q&A)".
 */
const COUNT = LUMETRA_GUIDE_QA_ITEMS.length

function Guide({ onClose }: { onClose: () => void }) {
  const { t } = useUiLang()
  // Points at the section around the questions once it is mounted. It is null before that, hence
  // the optional call in the click handler.
  const questions = useRef<HTMLElement>(null)
  return (
    <DialogFrame
      aria-labelledby="lumetra-guide-title"
      className="guide"
      width={1180}
      closesOutside
      onClose={onClose}
    >
      <header className="dialog-head">
        <LumetraLogo size="sm" />
        <span className="grow guide-head">
          <h3 id="lumetra-guide-title" className="dialog-title cut">
            {t('HƯỚNG DẪN SỬ DỤNG — LUMETRA STUDIO PRO', 'USER GUIDE — LUMETRA STUDIO PRO')}
          </h3>
          <span className="hint cut">
            {t(
              `Trọng tâm 2 chế độ tạo video chính (Video · Bài Báo), lộ trình 4 bước & ${COUNT} câu Hỏi đáp`,
              `Guide to the 2 core video modes (Video · Articles), 4-step quickstart & ${COUNT} Q&A`,
            )}
          </span>
        </span>
        <Button onClick={() => questions.current?.scrollIntoView({ behavior: 'smooth', block: 'start' })}>
          <Icon icon={MessageCircleQuestionMark} /> {t(`Hỏi đáp nhanh (${COUNT} Q&A)`, `FAQ (${COUNT} Q&A)`)}
          <Icon icon={ChevronDown} />
        </Button>
        <IconButton label={t('Đóng hướng dẫn', 'Close guide')} onClick={onClose}>
          <Icon icon={X} />
        </IconButton>
      </header>
      <div className="dialog-body guide-body">
        <Modes />
        <QuickStart />
        <SharedTools />
        <KeysAndTips />
        <section ref={questions} className="stack">
          <Questions />
        </section>
        <div className="line">
          <Icon icon={BookOpen} />
          <span className="hint">
            {t(
              'Lumetra Studio PRO · Hệ sinh thái phần mềm Vantorelisk',
              'Lumetra Studio PRO · Vantorelisk Desktop Suite',
            )}
          </span>
          <Button size="sm" kind="ghost" className="push" onClick={() => leaveFor.dialog('terms')}>
            {t('Điều khoản & Bản quyền', 'Terms & Licenses')}
          </Button>
          <Button
            size="sm"
            kind="ghost"
            onClick={() => window.open(ECOSYSTEM_STORE_HOME_URL, '_blank', 'noopener,noreferrer')}
          >
            {ECOSYSTEM_STORE_HOME_URL.replace('https://', '')} ↗
          </Button>
        </div>
      </div>
    </DialogFrame>
  )
}

/** Explains the studio and leads to the places that it speaks of. It always opens at its top, with all answers folded. */
export function HelpGuideModal() {
  const isOpen = useLumetraStore((studio) => studio.isGuideModalOpen)
  const setOpen = useLumetraStore((studio) => studio.setGuideModalOpen)
  // Returning null unmounts the guide, which drops its scroll position and the set of opened
  // answers. Hiding it by style instead would bring both back at the next opening.
  return isOpen ? <Guide onClose={() => setOpen(false)} /> : null
}
