/*
 * Gives the window its minimize, maximize and close buttons; the first two ask the back end
 * directly.
 */
import { Minus, Square, X } from 'lucide-react'
import { Icon, IconButton } from '../../ui/index.ts'
import { closeStudioWindow } from '../close-window.ts'

/** The buttons that the frameless window lacks. */
export function WindowButtons() {
  // Closing takes its own route through `closeStudioWindow`, so a change to how the studio closes
  // belongs there and not in this button.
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
