/*
 * Draws two sections of the guide from the texts in guide-texts.ts: cards for the tools that both
 * modes share, and the lists of shortcuts and tips. The texts are pairs with Vietnamese first,
 * spread into t while rendering, so a switch of language needs no other data. Clicks in the first
 * section go through leaveFor, which closes the guide on the way; the second section is for
 * reading only.
 */
import {
  ArrowRight,
  BookA,
  Cpu,
  Keyboard,
  MessageCircleQuestionMark,
  Mic,
  SlidersHorizontal,
  Type,
} from 'lucide-react'
import { useUiLang } from '../../store/index.ts'
import { Button, Icon } from '../../ui/index.ts'
import { Heading, Ticked } from './guide-parts.tsx'
import { LUMETRA_GUIDE_SHORTCUTS, LUMETRA_GUIDE_TIPS, TOOL_CARDS } from './guide-texts.ts'
import { leaveFor } from './leave-guide.ts'

/**
 * Matched to TOOL_CARDS by position: the first card gets Mic, the second Type, the third Cpu.
 * Reorder both together, and add an icon with each new card, because the exclamation mark at the
 * lookup keeps the compiler from reporting a missing one.
 */
const TOOL_ICONS = [Mic, Type, Cpu]

/** What both kinds of video have in common; a click leads to its settings. */
export function SharedTools() {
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
              <Icon icon={TOOL_ICONS[index]!} /> <b className="guide-title">{t(...card.title)}</b>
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

/** What saves time once one knows it. */
export function KeysAndTips() {
  // Shortcuts use their key text as React key and tips use their Vietnamese text, so neither may
  // occur twice in its list.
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
