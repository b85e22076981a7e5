export const PRIMARY_MODEL = 'gemini-3.5-flash-lite'
/** Knows no schema and no thinking level; the shape of its answer stands in its instructions. */
export const STABLE_MODEL = 'gemini-3.1-flash-lite'
