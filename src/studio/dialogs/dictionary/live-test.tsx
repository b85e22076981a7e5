/*
 * Keeps a test sentence, asks the app how it would be spoken with the given config, and shows the
 * answer. The hook owns the state and the requests, and the component only draws what the hook
 * returns, so the caller must run the hook and pass its result on. A change of the sentence or the
 * config starts a new pause, and only the newest request may write its answer.
 */
import { useEffect, useState } from 'react'
import type { PronunciationDictConfig } from '../../../shared/index.ts'
import { useUiLang } from '../../store/index.ts'
import { Button, Spinner, TextArea } from '../../ui/index.ts'
import { SAMPLE_SENTENCE_VI } from './reading-rules.ts'

/** Typing sends no request for each letter. */
const PAUSE_MS = 110

/** A sentence and how it will be spoken with the dictionary as it is edited. Both outlive the dialog. */
export function useLiveTest(isOpen: boolean, config: PronunciationDictConfig) {
  const [text, setText] = useState(SAMPLE_SENTENCE_VI)
  const [spoken, setSpoken] = useState('')
  const [isBusy, setBusy] = useState(false)

  useEffect(() => {
    if (!isOpen) return
    // A blank sentence needs no request. Busy is cleared here because the cleanup has cut off any
    // earlier request, whose own finally will no longer do it.
    if (!text.trim()) {
      setSpoken('')
      setBusy(false)
      return
    }
    let isLatest = true
    // Three letters typed 50 ms apart lead to one request, 110 ms after the third.
    const timer = setTimeout(() => {
      setBusy(true)
      window.lumetraApi
        .previewPronunciationDict({ text, lang: 'vi-VN', config })
        .then((answer) => isLatest && answer.ok && setSpoken(answer.output ?? ''))
        // The last reading stays; the next letter asks again.
        .catch(() => {})
        .finally(() => isLatest && setBusy(false))
    }, PAUSE_MS)
    // Clearing the timer stops a request not yet sent; the flag silences one already on its way,
    // so a slow old answer can't replace a newer one or stop its spinner.
    return () => {
      isLatest = false
      clearTimeout(timer)
    }
  }, [isOpen, text, config])

  return { text, setText, spoken, isBusy }
}

/** The sentence above, its reading below. */
export function LiveTest({ text, setText, spoken, isBusy }: ReturnType<typeof useLiveTest>) {
  const { t } = useUiLang()
  return (
    <section className="stack">
      <div className="line">
        <h4 className="dialog-heading grow">{t('KIỂM TRA CÁCH ĐỌC TRỰC TIẾP', 'LIVE PRONUNCIATION TEST')}</h4>
        <Button size="sm" kind="ghost" onClick={() => setText(SAMPLE_SENTENCE_VI)}>
          {t('Nạp câu mẫu', 'Load sample')}
        </Button>
      </div>
      <TextArea
        rows={3}
        data-local-input="true"
        aria-label={t('Câu thử', 'Test sentence')}
        placeholder={t(
          'Nhập câu bất kỳ để kiểm tra AI sẽ đọc thành gì...',
          'Type any sentence to preview spoken output...',
        )}
        value={text}
        onChange={(event) => setText(event.target.value)}
      />
      <div className="card">
        <span className="line hint">
          {t('AI SẼ ĐỌC THÀNH:', 'AI WILL SPEAK AS:')} {isBusy && <Spinner />}
        </span>
        <p className="selectable spoken-text" aria-live="polite">
          {text.trim() && (spoken || '...')}
        </p>
      </div>
    </section>
  )
}
