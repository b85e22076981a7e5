import {
  ArrowRight,
  BookA,
  BookOpen,
  Check,
  ChevronDown,
  CirclePlay,
  CloudUpload,
  Cpu,
  FileVideo,
  Keyboard,
  KeyRound,
  Layers,
  Lightbulb,
  MessageCircleQuestionMark,
  Mic,
  Newspaper,
  SlidersHorizontal,
  Sparkles,
  Type,
  X,
} from 'lucide-react'
import { type ReactNode, useRef, useState } from 'react'
import { ECOSYSTEM_STORE_HOME_URL, type InputSourceMode } from '../../../shared/index.ts'
import { type InspectorTab, useLumetraStore, useUiLang } from '../../store/index.ts'
import {
  Badge,
  Button,
  classes,
  DialogFrame,
  Icon,
  IconButton,
  type IconProps,
  LumetraLogo,
} from '../../ui/index.ts'
import { renderQaAnswerText } from './answer-text.tsx'
import './guide.css'
import {
  LUMETRA_GUIDE_SHORTCUTS,
  LUMETRA_GUIDE_TIPS,
  MODE_CARDS,
  QUICK_STEPS,
  TOOL_CARDS,
} from './guide-texts.ts'
import { LUMETRA_GUIDE_QA_ITEMS } from './questions.ts'

const COUNT = LUMETRA_GUIDE_QA_ITEMS.length
const MODE_ICONS = { video: FileVideo, article: Newspaper }
const STEP_ICONS = [KeyRound, Layers, CloudUpload, CirclePlay]
const TOOL_ICONS = [Mic, Type, Cpu]

/** Closes the guide and goes to the place that it speaks of. */
const leaveFor = {
  mode(mode: InputSourceMode) {
    const studio = useLumetraStore.getState()
    studio.setInputSourceMode(mode)
    studio.setSourcePanelCollapsed(false)
    studio.setGuideModalOpen(false)
  },
  inspectorTab(tab: InspectorTab) {
    const studio = useLumetraStore.getState()
    studio.setInspectorCollapsed(false)
    studio.setActiveInspectorTab(tab)
    studio.setGuideModalOpen(false)
  },
  dialog(dialog: 'keys' | 'dictionary' | 'terms') {
    const studio = useLumetraStore.getState()
    studio.setGuideModalOpen(false)
    if (dialog === 'keys') studio.setApiModalOpen(true)
    if (dialog === 'dictionary') studio.setPronunciationDictOpen(true)
    if (dialog === 'terms') studio.setLegalModalOpen(true)
  },
}

function Heading({ icon, text, children }: { icon: IconProps['icon']; text: string; children?: ReactNode }) {
  return (
    <div className="line guide-heading">
      <Icon icon={icon} /> <h4>{text}</h4> {children}
    </div>
  )
}

function Ticked({ children }: { children: ReactNode }) {
  return (
    <li className="guide-ticked">
      <Icon icon={Check} className="is-ok" /> <span>{children}</span>
    </li>
  )
}

function Modes() {
  const { t } = useUiLang()
  const current = useLumetraStore((studio) => studio.inputSourceMode)
  return (
    <section className="stack">
      <Heading
        icon={Sparkles}
        text={t(
          '2 Chức Năng Tạo Video Chính (Thanh Chuyển Chế Độ Ở Giữa)',
          '2 Primary Video Creation Modes (Center Top Switcher)',
        )}
      >
        <span className="hint push">
          {t(
            'Nhấp vào thẻ bất kỳ để chuyển thẳng vào chế độ đó',
            'Click any card to switch straight into that mode',
          )}
        </span>
      </Heading>
      <div className="guide-cards is-two">
        {MODE_CARDS.map((card) => (
          <button
            key={card.mode}
            type="button"
            className={classes('card guide-card', card.mode === current && 'is-selected')}
            onClick={() => leaveFor.mode(card.mode)}
          >
            <span className="line">
              <span className="hint">{t(...card.stepBadge)}</span>
              {card.mode === current && <Badge tone="accent">{t('ĐANG MỞ', 'ACTIVE')}</Badge>}
            </span>
            <span className="line">
              <Icon icon={MODE_ICONS[card.mode]} />
              <span>
                <b className="guide-title">{t(...card.title)}</b>
                <span>{t(...card.tagline)}</span>
              </span>
            </span>
            <span className="hint">{t(...card.bestFor)}</span>
            <ul>
              {card.highlights.map((line) => (
                <Ticked key={line[0]}>{t(...line)}</Ticked>
              ))}
            </ul>
            <b className="line">
              {t(...card.ctaLabel)} <Icon icon={ArrowRight} />
            </b>
          </button>
        ))}
      </div>
    </section>
  )
}

function QuickStart() {
  const { t } = useUiLang()
  return (
    <section className="stack">
      <Heading
        icon={Lightbulb}
        text={t('Quy Trình Tạo Video Nhanh Trong 4 Bước', '4-Step Quick Start Workflow')}
      />
      <ol className="guide-cards is-four">
        {QUICK_STEPS.map(({ title, desc }, index) => (
          <li key={title[0]} className="card guide-card">
            <span className="line hint">
              <Icon icon={STEP_ICONS[index]!} /> {`${t('Bước', 'Step')} ${index + 1}`}
            </span>
            <b className="guide-title">{t(...title)}</b>
            <span>{t(...desc)}</span>
            {index === 0 && (
              <Button onClick={() => leaveFor.dialog('keys')}>
                {t('Mở cài đặt Key', 'Open Key Settings')} <Icon icon={ArrowRight} />
              </Button>
            )}
          </li>
        ))}
      </ol>
    </section>
  )
}

function SharedTools() {
  const { t } = useUiLang()
  return (
    <section className="stack">
      <Heading
        icon={SlidersHorizontal}
        text={t('Hệ Thống Bổ Trợ Dùng Chung Cho Cả 2 Chế Độ', 'Shared Studio Tools Across Both Modes')}
      >
        <Button size="sm" kind="ghost" className="push" onClick={() => leaveFor.dialog('dictionary')}>
          <Icon icon={BookA} /> {t('Mở Từ điển phát âm', 'Open Pronunciation Dict')}
        </Button>
      </Heading>
      <div className="guide-cards">
        {TOOL_CARDS.map((card, index) => (
          <button
            key={card.id}
            type="button"
            className="card guide-card"
            title={t(...card.title)}
            onClick={() => leaveFor.inspectorTab(card.tab)}
          >
            <span className="line">
              <Icon icon={TOOL_ICONS[index]!} /> <b className="cut guide-title">{t(...card.title)}</b>
              <Icon icon={ArrowRight} className="push" />
            </span>
            <span className="hint">{t(...card.subtitle)}</span>
            <ul>
              {card.items.map((line) => (
                <Ticked key={line[0]}>{t(...line)}</Ticked>
              ))}
            </ul>
          </button>
        ))}
      </div>
    </section>
  )
}

function KeysAndTips() {
  const { t } = useUiLang()
  return (
    <section className="guide-keys">
      <div className="card guide-card">
        <Heading icon={Keyboard} text={t('Phím tắt nhanh', 'Keyboard Shortcuts')} />
        <ul>
          {LUMETRA_GUIDE_SHORTCUTS.map(({ keys, desc }) => (
            <li key={keys} className="line">
              <kbd className="kbd">{keys}</kbd> <span className="guide-key">{t(...desc)}</span>
            </li>
          ))}
        </ul>
      </div>
      <div className="card guide-card">
        <Heading icon={MessageCircleQuestionMark} text={t('Mẹo hay khi sử dụng', 'Practical Studio Tips')} />
        <ul>
          {LUMETRA_GUIDE_TIPS.map((tip) => (
            <Ticked key={tip[0]}>{t(...tip)}</Ticked>
          ))}
        </ul>
      </div>
    </section>
  )
}

function Questions() {
  const { t } = useUiLang()
  const [open, setOpen] = useState<ReadonlySet<string>>(new Set())
  const isAllOpen = open.size === COUNT
  const toggle = (id: string) => {
    const next = new Set(open)
    if (!next.delete(id)) next.add(id)
    setOpen(next)
  }
  return (
    <>
      <Heading
        icon={MessageCircleQuestionMark}
        text={t(`${COUNT} Câu Hỏi Thường Gặp (Q&A)`, `${COUNT} Frequently Asked Questions (Q&A)`)}
      >
        <span className="hint">
          {t('— Nhấn vào mũi tên để xem câu trả lời', '— Click any question to reveal the answer')}
        </span>
        <Button
          size="sm"
          kind="ghost"
          className="push"
          onClick={() => setOpen(new Set(isAllOpen ? [] : LUMETRA_GUIDE_QA_ITEMS.map(({ id }) => id)))}
        >
          {isAllOpen ? t('Thu gọn tất cả', 'Collapse all') : t('Mở tất cả', 'Expand all')}
        </Button>
      </Heading>
      <div className="card guide-questions">
        {LUMETRA_GUIDE_QA_ITEMS.map(({ id, qVi, qEn, aVi, aEn }, index) => (
          <div key={id}>
            <button
              type="button"
              className="section-head"
              aria-expanded={open.has(id)}
              onClick={() => toggle(id)}
            >
              <span className="num guide-number">{String(index + 1).padStart(2, '0')}</span> {t(qVi, qEn)}
              <Icon icon={ChevronDown} className="chevron" />
            </button>
            {open.has(id) && <p className="selectable">{renderQaAnswerText(t(aVi, aEn))}</p>}
          </div>
        ))}
      </div>
    </>
  )
}

function Guide({ onClose }: { onClose: () => void }) {
  const { t } = useUiLang()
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
  return isOpen ? <Guide onClose={() => setOpen(false)} /> : null
}
