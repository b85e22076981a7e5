import { useEffect, useState } from 'react'
import { buildLocalMediaUrl } from '../../shared/index.ts'
import { toPageAddress } from './page-address.ts'

const askForFile = (path: string): Promise<Response | undefined> =>
  fetch(toPageAddress(buildLocalMediaUrl(path)), { method: 'HEAD' }).catch(() => undefined)

/** Whether a file can't be read any more. */
export const isFileGone = async (path: string): Promise<boolean> => (await askForFile(path))?.ok === false

/** The size of a file in bytes, a blank and when it was changed last; empty for one that can't be read. */
export async function markOfFile(path: string): Promise<string> {
  const answer = await askForFile(path)
  if (!answer?.ok) return ''
  return ['Content-Length', 'Last-Modified'].map((name) => answer.headers.get(name)).join(' ')
}

/** Whether one of the user's own files is gone; looked up whenever she comes back to the window. */
export function useIsFileGone(path: string): boolean {
  const [gone, setGone] = useState('')
  useEffect(() => {
    if (!path) return
    let isCurrent = true
    const look = async () => {
      const isGone = await isFileGone(path)
      if (isCurrent) setGone(isGone ? path : '')
    }
    void look()
    window.addEventListener('focus', look)
    return () => {
      isCurrent = false
      window.removeEventListener('focus', look)
    }
  }, [path])
  return path !== '' && gone === path
}
