import { deepFreeze } from '../plain-data.ts'

export interface BgmCategoryOption {
  id: string
  label: string
  shortLabel: string
  hint: string
}

/** Tabs of the music library, in their order; "all" is the filter that keeps every track. */
export const BGM_CATEGORY_OPTIONS: readonly BgmCategoryOption[] = deepFreeze([
  {
    id: 'all',
    label: 'Tất cả (50)',
    shortLabel: 'Tất cả',
    hint: 'Toàn bộ 50 bài nhạc nền không bản quyền',
  },
  {
    id: 'breaking',
    label: 'Tin Nóng · Giật Gân',
    shortLabel: 'Giật gân',
    hint: 'Breaking news, phá án, cảnh báo, nhịp dồn dập',
  },
  {
    id: 'epic',
    label: 'Hùng Hồn · Thời Sự',
    shortLabel: 'Hùng hồn',
    hint: 'Thời sự lớn, thể thao, quốc tế, khí thế',
  },
  {
    id: 'upbeat',
    label: 'Vui Tươi · Đời Sống',
    shortLabel: 'Vui tươi',
    hint: 'Tin vui, giải trí, showbiz, review bán hàng',
  },
  {
    id: 'emotional',
    label: 'Cảm Xúc · Nhân Văn',
    shortLabel: 'Cảm xúc',
    hint: 'Piano sâu lắng, phóng sự nhân văn, câu chuyện đời',
  },
  {
    id: 'suspense',
    label: 'Điều Tra · Bí Ẩn',
    shortLabel: 'Điều tra',
    hint: 'Pháp luật, bí ẩn, hậu trường, căng thẳng',
  },
  {
    id: 'tech',
    label: 'Công Nghệ · Kinh Tế',
    shortLabel: 'Công nghệ',
    hint: 'AI, chứng khoán, kinh doanh, phân tích hiện đại',
  },
])

export const BGM_CATEGORY_EN: ReadonlyMap<string, Omit<BgmCategoryOption, 'id'>> = new Map([
  ['all', { label: 'All (50)', shortLabel: 'All', hint: 'All 50 royalty-free background tracks' }],
  [
    'breaking',
    {
      label: 'Breaking · Urgent',
      shortLabel: 'Breaking',
      hint: 'Breaking news, alerts, fast driving percussion',
    },
  ],
  [
    'epic',
    {
      label: 'Epic · Broadcast',
      shortLabel: 'Epic',
      hint: 'Major headlines, sports, international, bold energy',
    },
  ],
  [
    'upbeat',
    {
      label: 'Upbeat · Lifestyle',
      shortLabel: 'Upbeat',
      hint: 'Entertainment, showbiz, upbeat vlogs & product reviews',
    },
  ],
  [
    'emotional',
    {
      label: 'Emotional · Story',
      shortLabel: 'Emotional',
      hint: 'Warm piano, human-interest documentaries & stories',
    },
  ],
  [
    'suspense',
    {
      label: 'Investigation · Mystery',
      shortLabel: 'Suspense',
      hint: 'Law, crime, behind-the-scenes tension',
    },
  ],
  ['tech', { label: 'Tech · Finance', shortLabel: 'Tech', hint: 'AI, markets, modern business & analysis' }],
])

/** Ids of tracks that left the library, and the tracks that took their place. */
export const LEGACY_BGM_ID_MAP: ReadonlyMap<string, string> = new Map([
  ['editorial-ambient', 'tech-impact-moderato'],
  ['tech-pulse', 'tech-voxel'],
  ['lofi-focus', 'tech-galactic'],
  ['dramatic-breaking-01', 'breaking-chase-pulse'],
  ['dramatic-breaking-02', 'breaking-volatile'],
  ['suspense-investigation-01', 'suspense-constance'],
  ['suspense-investigation-02', 'suspense-decisions'],
  ['daily-human-01', 'emotional-heartwarming'],
  ['vlog-upbeat-01', 'upbeat-funk-loop'],
  ['vlog-upbeat-02', 'upbeat-super-friendly'],
  ['review-cinematic-01', 'upbeat-vibe-ace'],
])
