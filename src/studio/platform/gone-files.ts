import { useEffect, useState } from 'react'
import { buildLocalMediaUrl } from '../../shared/index.ts'
import { toPageAddress } from './page-address.ts'

/** Whether a file can't be read any more. */
export async function isFileGone(path: string): Promise<boolean> {
  const answer = await fetch(toPageAddress(buildLocalMediaUrl(path)), { method: 'HEAD' }).catch(
    () => undefined,
  )
  return answer?.ok === false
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
