import { useRef } from 'react'
import type { Scene } from '../../shared/index.ts'
import { useLumetraStore } from './use-lumetra-store.ts'

/**
 * The scenes for what the script window covers. They stand still while it is open: else every letter typed there
 * would draw the whole timeline anew.
 */
export function useScenesBehindScript(): Scene[] {
  const isCovered = useLumetraStore((studio) => studio.isScriptModalOpen)
  const held = useRef<Scene[] | null>(null)
  const scenes = useLumetraStore((studio) => (isCovered && held.current) || studio.scenes)
  held.current = isCovered ? scenes : null
  return scenes
}
