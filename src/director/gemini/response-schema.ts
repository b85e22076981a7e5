import { DIRECTOR_MOTIONS } from '../media/scene-motion.ts'

/** The part of JSON Schema that answers need. */
export interface JsonSchema {
  type: 'object' | 'array' | 'string' | 'number' | 'integer' | 'boolean'
  enum?: readonly string[]
  properties?: Readonly<Record<string, JsonSchema>>
  required?: readonly string[]
  items?: JsonSchema
}

const TEXT: JsonSchema = { type: 'string' }
const SECONDS: JsonSchema = { type: 'number' }
const POSITION: JsonSchema = { type: 'integer' }
const YES_OR_NO: JsonSchema = { type: 'boolean' }

const SCENE_SCHEMA: JsonSchema = {
  type: 'object',
  properties: {
    phase: { type: 'string', enum: ['hook', 'body'] },
    displayHeadline: TEXT,
    ttsSpokenText: TEXT,
    imageSearchQuery: TEXT,
    assetIndex: POSITION,
    secondaryAssetIndex: POSITION,
    inSec: SECONDS,
    outSec: SECONDS,
    motionStyle: { type: 'string', enum: DIRECTOR_MOTIONS },
    isSoundbite: YES_OR_NO,
    safetyRedX: YES_OR_NO,
    chapterPill: TEXT,
  },
  required: [
    'phase',
    'displayHeadline',
    'ttsSpokenText',
    'imageSearchQuery',
    'motionStyle',
    'isSoundbite',
    'safetyRedX',
  ],
}

/** A whole script. */
export const DIRECTOR_RESPONSE_SCHEMA: JsonSchema = {
  type: 'object',
  properties: {
    projectTitle: TEXT,
    suggestedSourceLabel: TEXT,
    suggestedDateBadge: TEXT,
    scenes: { type: 'array', items: SCENE_SCHEMA },
  },
  required: ['projectTitle', 'suggestedSourceLabel', 'suggestedDateBadge', 'scenes'],
}

/** One spoken hook for a clip that then plays with its own sound. */
export const DIRECTOR_HOOK_ONLY_SCHEMA: JsonSchema = {
  type: 'object',
  properties: {
    projectTitle: TEXT,
    suggestedSourceLabel: TEXT,
    suggestedDateBadge: TEXT,
    displayHeadline: TEXT,
    ttsSpokenText: TEXT,
    hookStartSec: SECONDS,
    hookEndSec: SECONDS,
    imageSearchQuery: TEXT,
    clipPills: { type: 'array', items: TEXT },
  },
  required: [
    'projectTitle',
    'suggestedSourceLabel',
    'suggestedDateBadge',
    'displayHeadline',
    'ttsSpokenText',
    'hookStartSec',
    'hookEndSec',
  ],
}

/** A schema in one line, for the model that is asked without one. */
export function compactShapeOf(schema: JsonSchema): string {
  if (schema.items) return `[${compactShapeOf(schema.items)}]`
  if (!schema.properties) return schema.type
  const fields = Object.entries(schema.properties).map(
    ([name, inner]) => `"${name}":${compactShapeOf(inner)}`,
  )
  return `{${fields.join(',')}}`
}
