const fields =
  'input, textarea, select, [contenteditable]:not([contenteditable="false"]), [data-local-input="true"]'

/** Whether a key belongs to an open dialog or to the field that has the focus, so that no shortcut of the
 * window may act on it. */
export function isShortcutBlocked(event: KeyboardEvent): boolean {
  if (document.querySelector('[role="dialog"], [role="alertdialog"]')) return true
  const target =
    event.target instanceof Element && event.target !== document.body ? event.target : document.activeElement
  return target?.closest(fields) != null
}
