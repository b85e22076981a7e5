import { deepFreeze } from '../plain-data.ts'

/*
 * Google's models. Google switches each off one day: then its successor's name goes here, and nowhere else. Who had chosen
 * the former one gets the first of the list.
 */

/**
 * They write scripts and judge pictures, each in place of the other when that fails. The first has to take a JSON schema and
 * a thinking level; the second is told in words what its answer should look like.
 */
export const GEMINI_MODELS = deepFreeze([
  {
    id: 'gemini-3.5-flash-lite',
    label: 'Gemini 3.5 Flash Lite (Nhanh • Google Search)',
    labelEn: 'Gemini 3.5 Flash Lite (Fast • Google Search)',
  },
  {
    id: 'gemini-3.1-flash-lite',
    label: 'Gemini 3.1 Flash Lite (Dự phòng ổn định)',
    labelEn: 'Gemini 3.1 Flash Lite (Stable fallback)',
  },
] as const)

export const PRIMARY_MODEL = GEMINI_MODELS[0].id
export const STABLE_MODEL = GEMINI_MODELS[1].id

/** They write down what is said in a recording, the best listener first. */
export const TRANSCRIPT_MODELS: readonly string[] = ['gemini-3.5-flash', PRIMARY_MODEL, STABLE_MODEL]
