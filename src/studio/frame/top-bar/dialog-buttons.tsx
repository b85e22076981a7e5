/*
 * Holds the buttons of the top strip that open dialogs. Each click only sets an open flag in the
 * store to true; the dialogs are mounted by the frame the whole time and show themselves when
 * wanted. Closing is not done from here.
 */
import { BookA, BookOpen, KeyRound, Store } from 'lucide-react'

import { ECOSYSTEM_APPS } from '../../dialogs/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Badge, Button, Icon, IconButton, Pill } from '../../ui/index.ts'

/** How many Gemini keys there are; opens their dialog. */
export function KeyPill() {
  const { t } = useUiLang()
  // This one number drives the whole pill: at 0 it warns and its title invites to add keys, while
  // at 2 it names the two keys in use and offers to manage them.
  const count = useLumetraStore((studio) => studio.credentialStatus.totalKeys)
  const setOpen = useLumetraStore((studio) => studio.setApiModalOpen)
  // Both the long and the short label are in the markup at once, and their classes leave it to the
  // style sheet which one is seen at a given window width.
  return (
    <Pill
      warn={count === 0}
      title={
        count > 0
          ? t(
              `Đang dùng AI Online (${count} Gemini Key). Bấm để thêm/xóa Key.`,
              `Using Online AI (${count} Gemini keys). Click to manage keys.`,
            )
          : t(
              'Đang chạy Offline miễn phí (0 Key). Bấm để nhập Gemini Key.',
              'Running in free Offline mode (0 keys). Click to add Gemini keys.',
            )
      }
      onClick={() => setOpen(true)}
    >
      <Icon icon={KeyRound} />
      <span className="from-1536">{t('Quản lý API Key', 'API Keys')}</span>
      <span className="below-1536">API Key</span>
      <Badge className="num">{count}</Badge>
    </Pill>
  )
}

/** Opens the pronunciation dictionary. */
export function DictionaryButton() {
  const { t } = useUiLang()
  // The flag is read for `aria-pressed` alone. The click sets true instead of toggling, so
  // pressing again while the dialog is open leaves it open.
  const isOpen = useLumetraStore((studio) => studio.isPronunciationDictOpen)
  const setOpen = useLumetraStore((studio) => studio.setPronunciationDictOpen)
  return (
    <Button
      kind="ghost"
      aria-pressed={isOpen}
      aria-label={t('Từ điển phát âm', 'Pronunciation Dictionary')}
      title={t(
        'Từ điển phát âm & Đọc chuẩn Tiếng Việt (Áp dụng cả 3 chế độ giọng)',
        'Pronunciation Dictionary & Smart Reading (All 3 Voice Modes)',
      )}
      onClick={() => setOpen(true)}
    >
      <Icon icon={BookA} /> <span className="from-1280">{t('Từ điển', 'Dict')}</span>
    </Button>
  )
}

/** Opens the guide. */
export function GuideButton() {
  const { t } = useUiLang()
  const isOpen = useLumetraStore((studio) => studio.isGuideModalOpen)
  const setOpen = useLumetraStore((studio) => studio.setGuideModalOpen)
  // The accessible name is given separately because the visible word depends on a width class and
  // may leave the icon alone.
  return (
    <Button
      kind="ghost"
      aria-pressed={isOpen}
      aria-label={t('Hướng dẫn sử dụng', 'Feature Guide')}
      title={t('Hướng dẫn sử dụng & 15 Q&A — Lumetra PRO', 'User Guide & 15 Q&A — Lumetra PRO')}
      onClick={() => setOpen(true)}
    >
      <Icon icon={BookOpen} /> <span className="from-1536">{t('Hướng dẫn', 'Guide')}</span>
    </Button>
  )
}

/** Opens the catalogue of the maker's programs. */
export function CatalogueButton() {
  const { t } = useUiLang()
  const isOpen = useLumetraStore((studio) => studio.isStoreModalOpen)
  const setOpen = useLumetraStore((studio) => studio.setStoreModalOpen)
  // Counted from the catalogue itself, so the number in the tooltip follows when an entry is added
  // or removed.
  const count = ECOSYSTEM_APPS.length
  return (
    <IconButton
      aria-pressed={isOpen}
      label={t('Cửa hàng hệ sinh thái Vantorelisk', 'VANTORELISK Ecosystem Store')}
      title={t(
        `Cửa hàng hệ sinh thái Vantorelisk (${count} phần mềm)`,
        `VANTORELISK Ecosystem Store (${count} Apps)`,
      )}
      onClick={() => setOpen(true)}
    >
      <Icon icon={Store} />
    </IconButton>
  )
}
