/** Font stacks of the overlay; the first family is a video font that ships with the studio. */
export const HEADLINE_FONTS = '"Be Vietnam Pro", Montserrat, "Segoe UI", Arial, sans-serif'
export const PILL_FONTS = '"Be Vietnam Pro", "Segoe UI", Arial, sans-serif'
export const SLANTED_BADGE_FONTS = '"Be Vietnam Pro", Montserrat, Arial, sans-serif'
export const BADGE_FONTS = '"Be Vietnam Pro", Arial, sans-serif'
