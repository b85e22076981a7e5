/*
 * Draws the studio's top strip from small components that take no props: those with changing
 * content read it from the shared store themselves. Clicks on undo, redo, the mode, the theme or
 * the language go to store actions, and the changed value comes back through the same selectors,
 * so no component here keeps state of its own. The brand block and the window buttons act outside
 * the store instead, on a web page and on the window. Texts come in Vietnamese and English pairs,
 * from which `t` picks.
 */
import { FileVideo, KeyRound, Minus, Newspaper, Redo2, Square, Undo2, X } from 'lucide-react'
import { type InputSourceMode, MAKER_DOMAIN, type ThemeMode, type UiLanguage } from '../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../store/index.ts'
import { Badge, Button, classes, Divider, Icon, IconButton, Tabs } from '../ui/index.ts'
import { closeStudioWindow } from './close-window.ts'
import { LumetraLogo } from './lumetra-logo.tsx'
import { openWebPage } from './web-page.ts'

/** The strip across the top: who made it, undo and redo, the two modes, looks and language, the window. */
export function TopBar() {
  // The mode tabs stand as a direct child between the two groups, so the header lays out three
  // parts. The order of the elements is also the order in which the keyboard reaches them.
  return (
    <header className="topbar">
      <div className="topbar-group">
        <BrandBlock />
        <Version />
        <Divider />
        <History />
      </div>
      <ModeTabs />
      <div className="topbar-group">
        <KeyCount />
        <ThemeDots />
        <LanguageSwitch />
        <Divider />
        <WindowButtons />
      </div>
    </header>
  )
}

/**
 * The whole block is one button, so a click on the logo, the name or either line opens the page.
 * Its content is built from spans because a button may hold no block elements such as div.
 */
function BrandBlock() {
  const { t } = useUiLang()
  // The constant holds the bare domain, as the last brand line shows it, so the scheme is added
  // here. The tooltip and the click share this address and cannot drift apart.
  const home = `https://${MAKER_DOMAIN}`
  return (
    <button
      type="button"
      className="brand"
      title={t(
        `Truy cập trang chủ ${home} — Hệ sinh thái Vantorelisk`,
        `Visit ${home} — Vantorelisk Ecosystem`,
      )}
      onClick={() => openWebPage(home)}
    >
      <LumetraLogo className="brand-logo-md" />
      <span>
        <span className="brand-name">
          Lumetra <Badge tone="accent">PRO</Badge>
        </span>
        <span className="brand-line">VANTORELISK</span>
        <span className="brand-line">
          {t('Tin nhanh, hình chuẩn', 'Fast news, sharp pictures')}
          <span className="from-1280"> · {MAKER_DOMAIN} ↗</span>
        </span>
      </span>
    </button>
  )
}

/**
 * The version arrives in the store only after the back end has answered, so the first drawing
 * usually has none to show.
 */
function Version() {
  const version = useLumetraStore((studio) => studio.appVersion)
  // Without a version the badge is left out altogether, or a lone "v" would stand in the strip. A
  // stored "2.1.0" appears as "v2.1.0".
  return version ? <Badge className="num">v{version}</Badge> : null
}

/**
 * Undo and redo mirror each other: the flag decides whether a button works and which title it
 * gets, while the count only supplies the number.
 */
function History() {
  const { t } = useUiLang()
  const canUndo = useLumetraStore((studio) => studio.canUndo)
  const canRedo = useLumetraStore((studio) => studio.canRedo)
  const undoCount = useLumetraStore((studio) => studio.undoCount)
  const redoCount = useLumetraStore((studio) => studio.redoCount)
  const undo = useLumetraStore((studio) => studio.undo)
  const redo = useLumetraStore((studio) => studio.redo)
  // Four kinds of running work are folded into one boolean inside the selector, so the buttons are
  // redrawn when the answer flips and not for each flag. If an analysis ends while rendering goes
  // on, the result stays true and both buttons stay disabled.
  const isBusy = useLumetraStore(
    (studio) => studio.isAnalyzing || studio.isSynthesizing || studio.isRendering || studio.isBatchRunning,
  )
  // This text serves as tooltip and as accessible name, since the button itself shows just an icon
  // and perhaps a number. With three steps to go back it reads "Undo (Ctrl+Z) · 3 steps" in
  // English.
  const undoTitle = canUndo
    ? t(`Hoàn tác (Ctrl+Z) · ${undoCount} bước`, `Undo (Ctrl+Z) · ${undoCount} steps`)
    : t('Hoàn tác (Ctrl+Z) · Chưa có thao tác nào', 'Undo (Ctrl+Z) · Nothing to undo')
  const redoTitle = canRedo
    ? t(
        `Làm lại (Ctrl+Y / Ctrl+Shift+Z) · ${redoCount} bước`,
        `Redo (Ctrl+Y / Ctrl+Shift+Z) · ${redoCount} steps`,
      )
    : t('Làm lại (Ctrl+Y)', 'Redo (Ctrl+Y)')
  // A count of 0 makes `undoCount > 0 && undoCount` false, which React draws as nothing; without
  // the comparison a 0 would appear beside the icon. The role and label tell assistive technology
  // that the two buttons belong together.
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset brings looks of its own
    <div
      className="topbar-history"
      role="group"
      aria-label={t('Lịch sử chỉnh sửa (Hoàn tác / Làm lại)', 'Edit History (Undo / Redo)')}
    >
      <Button
        kind="ghost"
        className="num"
        disabled={!canUndo || isBusy}
        title={undoTitle}
        aria-label={undoTitle}
        onClick={() => undo()}
      >
        <Icon icon={Undo2} /> {undoCount > 0 && undoCount}
      </Button>
      <Button
        kind="ghost"
        className="num"
        disabled={!canRedo || isBusy}
        title={redoTitle}
        aria-label={redoTitle}
        onClick={() => redo()}
      >
        <Icon icon={Redo2} /> {redoCount > 0 && redoCount}
      </Button>
    </div>
  )
}

/**
 * The store holds the chosen mode, and the tabs merely show it and report a new choice to its
 * setter.
 */
function ModeTabs() {
  const { t } = useUiLang()
  const mode = useLumetraStore((studio) => studio.inputSourceMode)
  const setMode = useLumetraStore((studio) => studio.setInputSourceMode)
  // The type argument ties the value, the setter and the choices to the same set of modes, so a
  // misspelt choice fails to compile. The choices are built on each drawing because their texts
  // depend on the language.
  return (
    <Tabs<InputSourceMode>
      className="mode-tabs"
      label={t('Chế độ làm việc chính', 'Primary workspace mode')}
      value={mode}
      onChange={setMode}
      choices={[
        {
          value: 'video',
          label: (
            <>
              <Icon icon={FileVideo} /> Video
            </>
          ),
          title: t(
            'Dựng & lồng tiếng từ nguồn Video có sẵn (hỗ trợ hàng loạt)',
            'Edit & dub from video sources (batch supported)',
          ),
        },
        {
          value: 'article',
          label: (
            <>
              <Icon icon={Newspaper} /> {t('Bài Báo', 'Articles')}
            </>
          ),
          title: t(
            'Chuyển bài báo / RSS thành video bản tin có ảnh & giọng đọc',
            'Turn web articles / RSS feeds into narrated news videos',
          ),
        },
      ]}
    />
  )
}

/**
 * This is a plain fact and not a button: it shows the number of keys and offers no way to change
 * it.
 */
function KeyCount() {
  const { t } = useUiLang()
  const count = useLumetraStore((studio) => studio.credentialStatus.totalKeys)
  // Zero keys give the warning tone and the offline title; with 2 keys the tone is left undefined
  // and the English title reads "Using Online AI (2 Gemini keys)." The explicit space before the
  // badge is needed because JSX drops whitespace at a line break.
  return (
    <span
      className="topbar-fact"
      title={
        count > 0
          ? t(`Đang dùng AI Online (${count} Gemini Key).`, `Using Online AI (${count} Gemini keys).`)
          : t('Đang chạy Offline miễn phí (0 Key).', 'Running in free Offline mode (0 keys).')
      }
    >
      <Icon icon={KeyRound} /> API Key{' '}
      <Badge className="num" tone={count > 0 ? undefined : 'warn'}>
        {count}
      </Badge>
    </span>
  )
}

function ThemeDots() {
  const { t } = useUiLang()
  const theme = useLumetraStore((studio) => studio.theme)
  const setTheme = useLumetraStore((studio) => studio.setTheme)
  // The list is made inside the component because its texts need `t`. Each value is used twice,
  // for the store and as the end of a class name: "cream" gives `theme-cream`, so a further theme
  // also needs a style of that name.
  const themes: { value: ThemeMode; label: string; title: string }[] = [
    {
      value: 'light',
      label: t('Giao diện Sáng', 'Light Theme'),
      title: t('Giao diện Sáng (Trắng tinh)', 'Light Theme (Bright White)'),
    },
    {
      value: 'cream',
      label: t('Giao diện Kem dịu mắt', 'Cream Theme'),
      title: t('Giao diện Kem (Trung tính dịu mắt)', 'Cream Theme (Warm Eye-Comfort Paper)'),
    },
    {
      value: 'dark',
      label: t('Giao diện Tối', 'Dark Theme'),
      title: t('Giao diện Tối (Studio)', 'Dark Theme (Obsidian Studio)'),
    },
  ]
  // Buttons play the part of radio inputs, so the checked state must be given by hand, by
  // comparing each value with the store's theme. They have no text inside, which leaves the label
  // as their only name for a screen reader.
  return (
    <div className="theme-dots" role="radiogroup" aria-label={t('Chọn giao diện màu', 'Appearance Theme')}>
      {themes.map(({ value, label, title }) => (
        // biome-ignore lint/a11y/useSemanticElements: a radio input cannot be drawn as a swatch
        <button
          key={value}
          type="button"
          role="radio"
          className={classes('theme-dot', `theme-${value}`)}
          aria-checked={theme === value}
          aria-label={label}
          title={title}
          onClick={() => setTheme(value)}
        />
      ))}
    </div>
  )
}

/**
 * A choice here changes the language in the store, from which the frame also sets the `lang`
 * attribute of the page.
 */
function LanguageSwitch() {
  const language = useLumetraStore((studio) => studio.language)
  const setLanguage = useLumetraStore((studio) => studio.setLanguage)
  // The label carries both languages at once, so it can be understood before the right one is
  // chosen.
  return (
    <Tabs<UiLanguage>
      className="lang"
      label="Ngôn ngữ / Language"
      value={language}
      onChange={setLanguage}
      choices={[
        { value: 'vi', label: 'VI' },
        { value: 'en', label: 'EN' },
      ]}
    />
  )
}

/**
 * Minimize and maximize call the back end directly, whereas closing goes through a function of the
 * studio's own. `void` drops what the calls return, so the click handlers give nothing back.
 */
function WindowButtons() {
  return (
    <>
      <IconButton label="Minimize" onClick={() => void window.lumetraApi.minimizeWindow()}>
        <Icon icon={Minus} />
      </IconButton>
      <IconButton label="Maximize" onClick={() => void window.lumetraApi.maximizeWindow()}>
        <Icon icon={Square} />
      </IconButton>
      <IconButton label="Close" danger onClick={() => void closeStudioWindow()}>
        <Icon icon={X} />
      </IconButton>
    </>
  )
}
