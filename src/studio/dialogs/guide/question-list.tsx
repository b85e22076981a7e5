/*
 * Lists the guide's questions as folds below a heading with one button for all of them. The ids of
 * the opened answers live in one set: a click on a fold flips its id, and the button fills or
 * empties the whole set.
 */
import { MessageCircleQuestionMark } from 'lucide-react'
import { useState } from 'react'
import { useUiLang } from '../../store/index.ts'
import { Button, Fold } from '../../ui/index.ts'
import { renderQaAnswerText } from './answer-text.tsx'
import { Heading } from './guide-parts.tsx'
import { LUMETRA_GUIDE_QA_ITEMS } from './questions.ts'

const COUNT = LUMETRA_GUIDE_QA_ITEMS.length

/** Questions that open into their answers. */
export function Questions() {
  const { t } = useUiLang()
  const [open, setOpen] = useState<ReadonlySet<string>>(new Set())
  // Comparing sizes is enough because the set takes its ids from the list. With 14 of 15 open the
  // button still expands; at 15 it collapses.
  const isAllOpen = open.size === COUNT
  const toggle = (id: string) => {
    const next = new Set(open)
    // delete tells whether the id was there, so an open answer folds here and a folded one is
    // added. The change is made on a copy, since React skips the update when it gets the same set
    // back.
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
            <Fold
              heading={
                <>
                  <span className="num guide-number">{String(index + 1).padStart(2, '0')}</span> {t(qVi, qEn)}
                </>
              }
              open={open.has(id)}
              onToggle={() => toggle(id)}
            >
              <p className="selectable">{renderQaAnswerText(t(aVi, aEn))}</p>
            </Fold>
          </div>
        ))}
      </div>
    </>
  )
}
