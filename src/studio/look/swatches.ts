/** Colours offered for texts. */
export const TEXT_COLOR_SWATCHES: readonly string[] = [
  '#FFFFFF',
  '#FACC15',
  '#FF6B00',
  '#EF4444',
  '#38BDF8',
  '#4ADE80',
  '#F472B6',
  '#0F172A',
]

/** Colours offered for the outline of texts. */
export const OUTLINE_COLOR_SWATCHES: readonly string[] = [
  '#000000',
  '#FFFFFF',
  '#991B1B',
  '#0F172A',
  '#1D4ED8',
  '#EA580C',
]

/** Colours offered for boxes behind texts and for plain backdrops. */
export const BG_COLOR_SWATCHES: readonly string[] = [
  '#000000',
  '#FFFFFF',
  '#700000',
  '#EA580C',
  '#0B67D4',
  '#065F46',
  '#DB2777',
]
