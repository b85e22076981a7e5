/*
 * Holds the pronunciation dictionary under edit and carries it to and from window.lumetraApi.
 * Opening loads it into both draft and stored; edits then touch draft alone, while a word being
 * typed waits in pair and shows up merged in edited. Saving sends edited, takes the answer's
 * config as the new draft and stored, and passes the narrations that now sound different to
 * takeNewPronunciation before closing. Unsaved work is found by comparing draft with stored and by
 * looking for text in pair.
 */
import { useCallback, useLayoutEffect, useMemo, useState } from 'react'
import {
  DEFAULT_PRONUNCIATION_CONFIG,
  errorText,
  isStrictUppercaseAiMapping,
  type PronunciationDictConfig,
  type PronunciationEntry,
  type PronunciationRules,
} from '../../../shared/index.ts'
import { tell } from '../../store/index.ts'
import { takeNewPronunciation } from '../../workflows/index.ts'
import { buildAffectedTextMatcher } from './affected-texts.ts'
import { isWholePair, MOST_ENTRIES, NO_PAIR, withPair } from './dictionary-edits.ts'

type Dictionary = PronunciationDictConfig

/** Tells what a save did, with the number of words in force, of narrations to read again and of films to make again. */
function tellSaved({ enabled, entries }: Dictionary, marked: number, films: number): void {
  const words = entries.filter((entry) => entry.enabled).length
  // A count of 0 leaves its whole sentence out of the message.
  tell(
    'success',
    `Đã lưu Từ điển phát âm (${enabled ? 'Đang bật' : 'Đang tắt'} · ${words} từ cá nhân). Áp dụng đồng nhất cho cả 3 chế độ giọng (Edge · CPU · GPU).${marked ? ` Đã đánh dấu ${marked} câu cần tạo lại giọng.` : ''}${films ? ` ${films} video đã xuất sẽ được làm lại.` : ''}`,
    `Saved Pronunciation Dictionary (${enabled ? 'Enabled' : 'Disabled'} · ${words} custom terms). Applied to all 3 voice modes.${marked ? ` Marked ${marked} voiced line(s) for re-voicing.` : ''}${films ? ` ${films} finished video(s) will be made again.` : ''}`,
  )
}

const tellFull = () =>
  tell(
    'error',
    `Từ điển đã đủ ${MOST_ENTRIES} từ. Hãy xóa bớt một từ rồi thêm lại.`,
    `The dictionary is full (${MOST_ENTRIES} terms). Remove one, then add again.`,
  )

/** The user's dictionary under edit: a copy that reaches the back end only when it is saved. */
export function useDictionaryEditor(isOpen: boolean, close: () => void) {
  const [draft, setDraft] = useState<Dictionary>(DEFAULT_PRONUNCIATION_CONFIG)
  /** As it was last loaded or saved; nothing as long as no load has succeeded. */
  const [stored, setStored] = useState<Dictionary>()
  const [warning, setWarning] = useState<string>()
  const [loading, setLoading] = useState(false)
  const [saving, setSaving] = useState(false)
  const [pair, setPair] = useState(NO_PAIR)

  // Runs at every opening, so edits left unsaved at the last closing are replaced by what is
  // loaded.
  useLayoutEffect(() => {
    if (!isOpen) return
    let isWanted = true
    setPair(NO_PAIR)
    setLoading(true)
    window.lumetraApi
      .getPronunciationDict()
      .catch(() => undefined)
      .then((answer) => {
        // The dialog was closed before the answer came; a late one must not overwrite what a newer
        // opening has loaded.
        if (!isWanted) return
        // A failed call and a refusal end alike: the defaults are shown, but stored stays empty,
        // so isLoaded is false.
        const config = answer?.ok ? answer.config : undefined
        setDraft(config ?? DEFAULT_PRONUNCIATION_CONFIG)
        setStored(config)
        setWarning(answer?.warning)
        setLoading(false)
      })
    return () => {
      isWanted = false
    }
  }, [isOpen])

  // With only half a word typed this is draft itself, not a copy.
  const edited = useMemo(() => (isWholePair(pair) ? withPair(draft, pair) : draft), [draft, pair])
  // Compares the order of entries too. Switching a word off and on again counts as no change, as
  // the spreads keep the order of the keys.
  const isChanged = useMemo(
    () => stored !== undefined && JSON.stringify(draft) !== JSON.stringify(stored),
    [draft, stored],
  )

  // Works on the latest state instead of a captured draft, so the callback stays the same between
  // renders and quick changes in a row all count.
  const changeEntry = useCallback(
    (id: string, change: (entry: PronunciationEntry) => PronunciationEntry) =>
      setDraft((now) => ({
        ...now,
        entries: now.entries.map((entry) => (entry.id === id ? change(entry) : entry)),
      })),
    [],
  )
  const toggleEntry = useCallback(
    (id: string) => changeEntry(id, (entry) => ({ ...entry, enabled: !entry.enabled })),
    [changeEntry],
  )
  const toggleCase = useCallback(
    (entry: PronunciationEntry) => {
      // Only switching it off is blocked; such an entry that lacks the flag can still get it.
      if (entry.caseSensitive && isStrictUppercaseAiMapping(entry.from, entry.to)) {
        tell(
          'info',
          'Từ "AI → ây ai" luôn bật phân biệt HOA/thường (Aa) để chỉ đọc "ây ai" khi viết hoa AI, còn "ai" / "Ai" vẫn đọc là ai.',
          '"AI → ây ai" keeps case-sensitive (Aa) locked ON so only uppercase "AI" reads as "ây ai", while "ai" / "Ai" stay "ai".',
        )
        return
      }
      changeEntry(entry.id, (one) => ({ ...one, caseSensitive: !one.caseSensitive }))
    },
    [changeEntry],
  )
  const removeEntry = useCallback(
    (id: string) => setDraft((now) => ({ ...now, entries: now.entries.filter((entry) => entry.id !== id) })),
    [],
  )

  /** Whether the typed word fits in; says so when it doesn't. */
  const fits = () => {
    // With 500 entries a new word makes 501 and is refused, while a correction of a known word
    // stays at 500 and passes. A dictionary loaded with 510 can still be saved, since 510 is not
    // more than its own length.
    const isFull = edited.entries.length > Math.max(MOST_ENTRIES, draft.entries.length)
    if (isFull) tellFull()
    return !isFull
  }

  const save = async () => {
    if (saving || !fits()) return
    setSaving(true)
    try {
      // Sends edited and not draft, so a complete word still in the input row is saved without
      // being added first.
      const answer = await window.lumetraApi.savePronunciationDict(edited)
      if (!answer?.ok || !answer.config) throw new Error('Không thể lưu cấu hình từ điển.')
      const { config } = answer
      const matches = buildAffectedTextMatcher(stored, config)
      setDraft(config)
      setStored(config)
      setPair(NO_PAIR)
      // Here stored is still the value from this render, so the old dictionary is compared with
      // the new one despite setStored above. Without an old one, or with no change that can be
      // heard, this is skipped and both counts are 0.
      const touched = stored && matches && (await takeNewPronunciation(stored, config, matches))
      tellSaved(config, touched?.narrations ?? 0, touched?.films ?? 0)
      close()
    } catch (error) {
      const message = errorText(error)
      tell(
        'error',
        `Không lưu được từ điển phát âm: ${message}`,
        `Failed to save pronunciation dictionary: ${message}`,
      )
    } finally {
      // Runs after a failure too; otherwise the test at the top would turn away every further try.
      setSaving(false)
    }
  }

  return {
    draft,
    /** The draft with the word that is still being typed. */
    edited,
    pair,
    setPair,
    loading,
    saving,
    warning,
    isLoaded: stored !== undefined,
    hasUnsaved: isChanged || Boolean(pair.from.trim() || pair.to.trim()),
    toggleMaster: () => setDraft((now) => ({ ...now, enabled: !now.enabled })),
    toggleRule: (rule: keyof PronunciationRules) =>
      setDraft((now) => ({ ...now, rules: { ...now.rules, [rule]: !now.rules[rule] } })),
    /** Takes the typed word into the draft; whether it did. */
    addPair() {
      // A half-typed word is refused without a message; only a full dictionary is reported.
      if (!isWholePair(pair) || !fits()) return false
      setDraft(edited)
      setPair(NO_PAIR)
      return true
    },
    toggleEntry,
    toggleCase,
    removeEntry,
    save,
  }
}
