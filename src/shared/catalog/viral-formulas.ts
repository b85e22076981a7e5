/*
 * Supplies the formulas for building a news script, their English names and a lookup by id. A
 * stored id goes through `getViralFormulaSpec`, which returns a whole row including the guidance
 * text. Each guidance binds the model to what the source states; keep that sentence when rewording
 * one, since the rest of the text pushes towards tension, contrast or emotion.
 */
import { deepFreeze } from '../plain-data.ts'
import type { ViralFormula } from '../records/index.ts'

/** How hook and arc of a script are built; the guidance goes to the model. */
export const VIRAL_NEWS_FORMULAS: readonly ViralFormula[] = deepFreeze([
  {
    id: 'breaking_urgent',
    label: 'Tin Nóng 3 Giây (Breaking)',
    shortBadge: '3s Hook',
    promptGuidance:
      'Open within the first 3 seconds with the sharpest, most concrete breaking fact or figure in the source: no greeting, no preamble. Write punchy sentences of 12 to 22 words and let the tension rise from one to the next. Use only facts that the source states; never invent a figure, a name or an urgency it does not have.',
  },
  {
    id: 'curiosity_mystery',
    label: 'Góc Nhìn Bất Ngờ (Tò Mò)',
    shortBadge: 'Twist',
    promptGuidance:
      'Open with an unexpected contrast or an open question that real facts of the source support, then reveal the key details beat by beat. Give the decisive payoff near the end, so that viewers watch to 100 %. Use only facts that the source states; a question that the source cannot answer must not be raised.',
  },
  {
    id: 'debate_reaction',
    label: 'Tranh Luận Đa Chiều (Viral)',
    shortBadge: 'Debate',
    promptGuidance:
      'Frame the story around its central dilemma, or around a surprising public reaction that the source reports. Set out two clear angles briefly and fairly, and end with a natural question that invites comments. Use only facts and opinions found in the source; never make up a reaction or a quote.',
  },
  {
    id: 'fast_digest',
    label: 'Điểm Tin Tốc Độ (60s Fact)',
    shortBadge: 'Fast',
    promptGuidance:
      'Keep a very crisp, dense digest pace: lead with who, what, where and the key number if the source gives one. Stack quick, verifiable facts without filler and finish with a crisp bottom line. Use only facts that the source states.',
  },
  {
    id: 'story_emotional',
    label: 'Kể Chuyện Cuốn Hút (Story)',
    shortBadge: 'Story',
    promptGuidance:
      'Tell the real event like a gripping short documentary: a vivid opening scene, a clear turning point, the human impact and a memorable closing line. Draw scenes, feelings and words only from facts of the source; never dramatise beyond them.',
  },
])

/**
 * Keyed by the ids of the table above, but typed with plain strings, so the compiler does not
 * report a formula that lacks a row here. The badges are texts of their own and no translation of
 * `shortBadge`: `curiosity_mystery` has `Twist` there and `MYSTERY` here.
 */
export const VIRAL_FORMULA_EN: ReadonlyMap<string, { label: string; badge: string }> = new Map([
  ['breaking_urgent', { label: 'Breaking Urgent Hook', badge: 'BREAKING' }],
  ['curiosity_mystery', { label: 'Curiosity / Mystery Loop', badge: 'MYSTERY' }],
  ['debate_reaction', { label: 'Debate / Public Reaction', badge: 'DEBATE' }],
  ['fast_digest', { label: '60s Fast Digest', badge: 'DIGEST' }],
  ['story_emotional', { label: 'Emotional Storytelling', badge: 'STORY' }],
])

/** The formula of an id; an unknown id gives the first one. */
export function getViralFormulaSpec(id: string | null | undefined): ViralFormula {
  // Matches exactly, so null, undefined or an id in other case gives `breaking_urgent`. A caller
  // that must know whether the id was found has to compare it with the id of the result. The first
  // row is thus the default, and moving another one to the top changes the script style for
  // unknown ids.
  return VIRAL_NEWS_FORMULAS.find((formula) => formula.id === id) ?? VIRAL_NEWS_FORMULAS[0]!
}
