import { Layers, type LucideIcon, Mic, Type } from 'lucide-react'
import type { InspectorTab, StageTarget } from '../store/index.ts'
import type { InspectorSection } from './stage-targets.ts'

/** What every card of a tab gets from the panel. */
export interface InspectorTabProps {
  isOpen: (section: InspectorSection) => boolean
  onToggle: (section: InspectorSection) => void
  /** What was just picked on the stage; its card shows a mark. */
  marked: StageTarget | null
}

type Words = readonly [vi: string, en: string]

export interface InspectorTabWords {
  id: InspectorTab
  icon: LucideIcon
  title: Words
  label: Words
  tooltip: Words
}

export const INSPECTOR_TABS: readonly [InspectorTabWords, InspectorTabWords, InspectorTabWords] = [
  {
    id: 'audio',
    icon: Mic,
    title: ['1. DỰNG & GIỌNG ĐỌC', '1. SCRIPT & VOICE'],
    label: ['1. Giọng & AI', '1. Voice & AI'],
    tooltip: ['1. Dựng & Giọng đọc', '1. Script & Voice'],
  },
  {
    id: 'template',
    icon: Layers,
    title: ['2. THIẾT LẬP NỀN', '2. LAYOUT & BACKDROP'],
    label: ['2. Khung & Nền', '2. Backdrop'],
    tooltip: ['2. Thiết Lập Nền', '2. Layout & Backdrop'],
  },
  {
    id: 'graphics',
    icon: Type,
    title: ['3. CHỮ, PHỤ ĐỀ & LOGO', '3. TEXT, CAPTIONS & LOGO'],
    label: ['3. Chữ & Logo', '3. Text & Logo'],
    tooltip: ['3. Chữ, Phụ Đề & Logo', '3. Text, Captions & Logo'],
  },
]

/** The tab that is shown for a stored value; older ones included. */
export function resolveShownTab(stored: string | null | undefined): InspectorTab {
  if (stored === 'audio') return 'audio'
  return stored === 'graphics' || stored === 'subtitles' ? 'graphics' : 'template'
}
