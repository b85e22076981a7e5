import { tell } from '../store/index.ts'

/** Names a project whose script or voices were finished while another one was on the screen, with what it lacks. */
export function tellLateScript(title: string, lack = ''): void {
  const note = lack && ` ${lack}`
  tell(
    lack ? 'info' : 'success',
    `Kịch bản của “${title}” đã xong.${note}`,
    `The script of “${title}” is ready.${note}`,
  )
}

/** Tells that a script or its voices came for a project that the user has removed meanwhile. */
export const tellDroppedScript = (): void =>
  tell(
    'info',
    'Đã bỏ qua kịch bản vừa viết vì mục của nó không còn.',
    'Dropped the script just written: its item is gone.',
  )
