/*
 * Lists the script lengths for two editors. The article list is derived from the video list while
 * the module loads: `full_video` is dropped and the other rows are copied, so a new or changed
 * length reaches both.
 */
import { deepFreeze } from '../plain-data.ts'
import type { TargetDurationPreset } from '../records/index.ts'

export interface ScriptDurationOption {
  id: TargetDurationPreset
  label: string
  labelEn: string
  /**
   * Should hold no more than one en dash, since the derived list replaces the first one only:
   * `~6–7 câu` becomes `~6-7 câu`.
   */
  hint: string
  /**
   * Keeps its en dash in both lists, because the copy takes it over unchanged.
   */
  hintEn: string
}

/** Length buttons of the video script editor. */
export const VIDEO_DURATION_OPTIONS: readonly ScriptDurationOption[] = deepFreeze([
  {
    id: 'full_video',
    label: 'Full',
    labelEn: 'Full',
    hint: 'Bình luận trọn thời lượng video gốc',
    hintEn: 'Match full source video length',
  },
  {
    id: 'short',
    label: '30s',
    labelEn: '30s',
    hint: 'Ngắn gọn (~6–7 câu)',
    hintEn: 'Short (~6–7 lines)',
  },
  {
    id: 'standard',
    label: '45s',
    labelEn: '45s',
    hint: 'Chuẩn Viral (~9–10 câu)',
    hintEn: 'Viral Standard (~9–10 lines)',
  },
  {
    id: 'deep',
    label: '60s',
    labelEn: '60s',
    hint: 'Chuyên sâu (~12–13 câu)',
    hintEn: 'Deep Dive (~12–13 lines)',
  },
  {
    id: 'custom',
    label: 'Tùy chỉnh',
    labelEn: 'Custom',
    hint: 'Tự nhập số giây',
    hintEn: 'Enter custom seconds',
  },
])

/** Length buttons of the article script editor; their Vietnamese hints write ranges with a hyphen. */
export const DURATION_PRESET_OPTIONS: readonly ScriptDurationOption[] = deepFreeze(
  VIDEO_DURATION_OPTIONS.filter((option) => option.id !== 'full_video').map((option) => ({
    ...option,
    hint: option.hint.replace('–', '-'),
  })),
)
