/*
 * Draws the dictionary window and joins its parts. The editor hook holds the draft; the switches,
 * the new word and the list show its state and send changes back through its functions, while the
 * live test follows the edited config. Loading decides what the body shows: first a spinner, then
 * the two columns, with an error note above them if the dictionary did not load. Nothing is drawn
 * while the window is closed, but the state of the hooks lives on.
 */
import { BookOpen, Check, Lightbulb } from 'lucide-react'
import { useCallback, useEffect, useState } from 'react'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Badge, Button, Checkbox, classes, Dialog, Icon, Note, Spinner } from '../../ui/index.ts'
import { useDictionaryEditor } from './dictionary-editor.ts'
import { LiveTest, useLiveTest } from './live-test.tsx'
import { NewWord } from './new-word.tsx'
import { SMART_RULE_CARDS } from './reading-rules.ts'
import { WordList } from './word-list.tsx'

/** How texts are read aloud: the rules, the user's own words, and a sentence to try them on. */
export function PronunciationDictModal() {
  const { t } = useUiLang()
  const isOpen = useLumetraStore((studio) => studio.isPronunciationDictOpen)
  const setOpen = useLumetraStore((studio) => studio.setPronunciationDictOpen)
  // Kept stable with useCallback, since the editor hook receives it as well as the dialog and a
  // new function on each render could set off its effects again.
  const close = useCallback(() => setOpen(false), [setOpen])
  const editor = useDictionaryEditor(isOpen, close)
  // Must come after the editor, whose edited config it speaks with. A change there asks for a new
  // reading of the same sentence, so a switched rule can be heard in the text without typing
  // anything.
  const liveTest = useLiveTest(isOpen, editor.edited)
  const [search, setSearch] = useState('')
  useEffect(() => {
    // The search outlives a closed window because this component only returns null. Without this
    // reset, the window would open again with a list still filtered by the last search.
    if (isOpen) setSearch('')
  }, [isOpen])
  // This return has to stay below all the hooks: React needs the same hooks in the same order on
  // each render, whether the window is open or closed.
  if (!isOpen) return null

  const { draft, loading, saving, isLoaded } = editor
  // With the master switch off, the rules and the personal words are dimmed and inert, but their
  // values stay in the draft and come back with the switch. The switch itself and the live test
  // lie outside those sections and remain usable.
  const isOff = !draft.enabled
  // Save is disabled while loading and after a failed load, so a draft that did not come from the
  // stored dictionary can't be written over it. During a save the columns are inert, which keeps
  // clicks and typing from changing the draft halfway. With unsaved changes closesOutside is
  // false, while the close button in the foot still calls close.
  return (
    <Dialog
      title={t('Từ điển phát âm & Đọc chuẩn Tiếng Việt', 'Pronunciation Dictionary & Smart VN Reading')}
      icon={BookOpen}
      width={1080}
      // A window that shrank with its list would move the next word under the mouse.
      height={720}
      closesOutside={!editor.hasUnsaved}
      closeLabel={t('Đóng (Esc)', 'Close (Esc)')}
      onClose={close}
      foot={
        <>
          <Icon icon={Lightbulb} className="dialog-remark-icon" />
          <span className="hint dialog-remark">
            {t(
              'Chỉ áp dụng cho âm thanh giọng đọc AI (Edge · CPU · GPU) — chữ phụ đề hiển thị trên video vẫn giữ nguyên định dạng gốc (VD: 250.000 VNĐ, Shopee, 14:30).',
              'Applies only to AI voice audio (Edge · CPU · GPU) — displayed video subtitles keep their original formatting (e.g. 250.000 VNĐ, Shopee, 14:30).',
            )}
          </span>
          <Button kind="ghost" onClick={close}>
            {t('Đóng', 'Close')}
          </Button>
          <Button kind="primary" busy={saving} disabled={loading || !isLoaded} onClick={editor.save}>
            {!saving && <Icon icon={Check} />} {t('Lưu từ điển phát âm', 'Save Pronunciation Dictionary')}
          </Button>
        </>
      }
    >
      <p className="hint">
        {t(
          'Chuẩn hóa số, ngày tháng, giờ giấc, tiền tệ & từ viết tắt trước khi đọc — áp dụng đồng nhất cho cả 3 chế độ giọng (Edge · CPU · GPU)',
          'Normalize numbers, dates, times, currencies & custom terms before TTS — applies across all 3 voice modes (Edge · CPU · GPU)',
        )}
      </p>
      {loading ? (
        <span className="line dictionary-loading" role="status">
          <Spinner /> {t('Đang tải từ điển phát âm...', 'Loading pronunciation dictionary...')}
        </span>
      ) : (
        <>
          {!isLoaded && (
            <Note tone="error">
              {t(
                'Chưa tải được từ điển nên chưa thể lưu. Hãy đóng cửa sổ này rồi mở lại.',
                "The dictionary could not be loaded, so it can't be saved. Close this window and open it again.",
              )}
            </Note>
          )}
          {editor.warning && <Note tone="warn">{editor.warning}</Note>}
          <div className="dictionary-columns" inert={saving}>
            <div className="dictionary-column">
              <Checkbox
                className={classes('card', draft.enabled && 'is-selected')}
                checked={draft.enabled}
                onChange={editor.toggleMaster}
              >
                <span className="grow">
                  {t(
                    'Bật tự động chuẩn hóa phát âm (áp dụng cả 3 chế độ giọng)',
                    'Enable automatic pronunciation normalization (applies to all 3 voice modes)',
                  )}
                </span>
                <Badge tone={draft.enabled ? 'accent' : undefined}>
                  {draft.enabled ? t('ĐANG BẬT', 'ACTIVE') : t('ĐANG TẮT', 'OFF')}
                </Badge>
              </Checkbox>
              <section className={classes('stack', isOff && 'is-dimmed')} inert={isOff}>
                <h4 className="dialog-heading">
                  {t('QUY TẮC ĐỌC THÔNG MINH TIẾNG VIỆT', 'SMART VIETNAMESE READING RULES')}
                </h4>
                <div className="halves">
                  {SMART_RULE_CARDS.map(({ key, titleVi, titleEn, examples }) => (
                    <Checkbox
                      key={key}
                      className={classes('card', draft.rules[key] && 'is-selected')}
                      checked={draft.rules[key]}
                      onChange={() => editor.toggleRule(key)}
                    >
                      <span>
                        <b className="card-title">{t(titleVi, titleEn)}</b>
                        <span className="hint">{examples}</span>
                      </span>
                    </Checkbox>
                  ))}
                </div>
              </section>
              <LiveTest {...liveTest} />
            </div>
            <section className={classes('dictionary-column', isOff && 'is-dimmed')} inert={isOff}>
              <div className="line">
                <h4 className="dialog-heading grow">
                  {t('TỪ ĐIỂN CÁ NHÂN (TỪ GỐC → CÁCH ĐỌC)', 'PERSONAL DICTIONARY (SOURCE → SPOKEN)')}
                </h4>
                <Badge>{`${draft.entries.length} ${t('từ', 'terms')}`}</Badge>
              </div>
              <NewWord
                pair={editor.pair}
                onChange={editor.setPair}
                onAdd={() => {
                  const isAdded = editor.addPair()
                  // A search for "zalo" would hide a freshly added "Shopee", so a success clears
                  // it. A refused pair leaves the search alone.
                  if (isAdded) setSearch('')
                  return isAdded
                }}
              />
              <WordList
                entries={draft.entries}
                search={search}
                onSearch={setSearch}
                onToggle={editor.toggleEntry}
                onToggleCase={editor.toggleCase}
                onRemove={editor.removeEntry}
              />
            </section>
          </div>
        </>
      )}
    </Dialog>
  )
}
