const SLIDER_KEYS = /^(Arrow\w+|Home|End|Page(Up|Down))$/
const ARROWS = /^Arrow/

/** The keys that a control without text uses itself; all others belong to the window. */
const OWN_KEYS: Readonly<Record<string, (event: KeyboardEvent) => boolean>> = {
  range: ({ key }) => SLIDER_KEYS.test(key),
  checkbox: ({ code }) => code === 'Space',
  radio: ({ key, code }) => code === 'Space' || ARROWS.test(key),
  color: ({ key, code }) => code === 'Space' || key === 'Enter',
}

const FIELDS =
  'input, textarea, select, [contenteditable]:not([contenteditable="false"]), [data-local-input="true"]'

/** The dialogs that are open, the lowest first. */
export const openDialogs = (): readonly Element[] => [
  ...document.querySelectorAll('[role="dialog"], [role="alertdialog"]'),
]

/** Whether a key belongs to the field that has the focus. */
export function isFieldKey(event: KeyboardEvent): boolean {
  const target =
    event.target instanceof Element && event.target !== document.body ? event.target : document.activeElement
  const field = target?.closest(FIELDS)
  if (!field) return false
  const usesKey = field instanceof HTMLInputElement ? OWN_KEYS[field.type] : undefined
  return usesKey ? usesKey(event) : true
}

/** Whether a key belongs to an open dialog or to the field that has the focus, so that no shortcut of the
 * window may act on it. */
export const isShortcutBlocked = (event: KeyboardEvent): boolean =>
  openDialogs().length > 0 || isFieldKey(event)
