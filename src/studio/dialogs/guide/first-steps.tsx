/*
 * Draws the opening sections of the guide: the cards for the two modes and the four quick steps.
 * The texts come from guide-texts as pairs of Vietnamese and English, which are spread into t to
 * pick the language. The icons are kept here and joined to the texts by mode or by position.
 * Clicks go through leaveFor, either to a mode or to the dialog for the keys.
 */
import {
  ArrowRight,
  CirclePlay,
  CloudUpload,
  FileVideo,
  KeyRound,
  Layers,
  Lightbulb,
  Newspaper,
  Sparkles,
} from 'lucide-react'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Badge, Button, classes, Icon } from '../../ui/index.ts'
import { Heading, Ticked } from './guide-parts.tsx'
import { MODE_CARDS, QUICK_STEPS } from './guide-texts.ts'
import { leaveFor } from './leave-guide.ts'

/**
 * Looked up by the mode of a card, so a further mode needs an icon here as well.
 */
const MODE_ICONS = { video: FileVideo, article: Newspaper }
/**
 * Matched to QUICK_STEPS by index alone: the first icon, the key, belongs to the step about the
 * API key. Reorder both together. A fifth step would get undefined as its icon, and the assertion
 * at the lookup keeps the compiler quiet about it.
 */
const STEP_ICONS = [KeyRound, Layers, CloudUpload, CirclePlay]

/** The two kinds of video that the studio makes; a click leads to one. */
export function Modes() {
  const { t } = useUiLang()
  // Marks the card of the open mode with a border class and a badge. That card stays clickable and
  // calls leaveFor like the other one.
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

/** From nothing to an MP4. */
export function QuickStart() {
  const { t } = useUiLang()
  // Only index 0 gets the button to the key settings, so the step about keys must stay first. The
  // Vietnamese title is the React key and has to differ from step to step.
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
