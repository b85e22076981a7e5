import { readFileSync } from 'node:fs'
import { errorText } from '../../shared/index.ts'
import { getEdgeTtsWorkerScriptPath } from '../places/speech-places.ts'
import { isFile } from '../places/system.ts'
import { hasCurrentEdgeTts, resolveEdgeTtsPythonExecutable } from '../programs/python-runtimes.ts'

/*
 * The two roads to the online voices: a Python package, and the program's own client. That client talks only to a
 * service that the user describes in a JSON file, which LUMETRA_EDGE_SERVICE names; none is built in.
 */

const TEXTS = [
  'TRUSTED_CLIENT_TOKEN',
  'CHROMIUM_FULL_VERSION',
  'SEC_MS_GEC_VERSION',
  'BING_HOST',
  'BING_WS_PATH',
  'BING_VOICES_PATH',
  'EDGE_ORIGIN',
  'EDGE_UA',
] as const
const WORDS = [
  'SHA256_ADJUSTMENT',
  'SHA256_SIGMA1_ADJUSTMENT',
  'SHA256_SIGMA0_ADJUSTMENT',
  'CS64_FACTOR',
  'CS64_ADJUSTMENT0',
  'CS64_ADJUSTMENT1',
  'E',
  'O',
  'L1',
  'L2',
  'L3',
  'L4',
  'Q1',
  'Q2',
  'Q3',
  'Q4',
  'R1',
  'R2',
  'R3',
  'R4',
] as const

/** What the program's own client must know about a service; numbers are unsigned 32-bit words. */
export type EdgeServiceSettings = Record<(typeof TEXTS)[number], string> &
  Record<(typeof WORDS)[number], number> & {
    SHA256_STATE: number[]
    SHA256_SCHEDULE: number[]
    CS64_COEFFICIENTS: [number, number][]
    port: number
  }

const isWord = (value: unknown) => Number.isInteger(value) && (value as number) >>> 0 === value
const areWords = (value: unknown, count: number) =>
  Array.isArray(value) && value.length === count && value.every(isWord)
const arePairs = (value: unknown, count: number) =>
  Array.isArray(value) && value.length === count && value.every((pair) => areWords(pair, 2))

/** The keys that are missing or have no usable value. */
function findGaps(given: Record<string, unknown>): string[] {
  return [
    ...TEXTS.filter((key) => typeof given[key] !== 'string' || given[key] === ''),
    ...WORDS.filter((key) => !isWord(given[key])),
    ...(areWords(given.SHA256_STATE, 8) ? [] : ['SHA256_STATE']),
    ...(areWords(given.SHA256_SCHEDULE, 14) ? [] : ['SHA256_SCHEDULE']),
    ...(arePairs(given.CS64_COEFFICIENTS, 14) ? [] : ['CS64_COEFFICIENTS']),
  ]
}

/** Texts may hold the token and the versions by their names in braces: "Reader/{CHROMIUM_MAJOR_VERSION}". */
function withNamedParts(settings: EdgeServiceSettings): EdgeServiceSettings {
  const { TRUSTED_CLIENT_TOKEN, CHROMIUM_FULL_VERSION } = settings
  const parts: Record<string, string> = {
    TRUSTED_CLIENT_TOKEN,
    CHROMIUM_FULL_VERSION,
    CHROMIUM_MAJOR_VERSION: CHROMIUM_FULL_VERSION.split('.')[0]!,
  }
  const filled = TEXTS.map((key) => [
    key,
    settings[key].replace(/\{(\w+)\}/g, (whole, name) => parts[name] ?? whole),
  ])
  return { ...settings, ...Object.fromEntries(filled) }
}

/** The service that the user has described, or nothing; a description with gaps is named in the log. */
export function readEdgeServiceSettings(
  file = process.env.LUMETRA_EDGE_SERVICE,
): EdgeServiceSettings | undefined {
  if (!file) return undefined
  try {
    const given = { port: 443, ...JSON.parse(readFileSync(file, 'utf8')) }
    const gaps = findGaps(given)
    if (!gaps.length) return withNamedParts(given)
    console.warn(`[lumetra] ${file} has no usable ${gaps.join(', ')}`)
  } catch (error) {
    console.warn('[lumetra] LUMETRA_EDGE_SERVICE:', errorText(error))
  }
  return undefined
}

/** The Python that has the package of the online voices, or nothing. */
export function findEdgeTtsPython(): string | undefined {
  const python = resolveEdgeTtsPythonExecutable()
  return python && hasCurrentEdgeTts(python) ? python : undefined
}

/** Whether any road leads to the online voices. */
export function isEdgeTtsAvailable(): boolean {
  const hasWorker = isFile(getEdgeTtsWorkerScriptPath()) && findEdgeTtsPython() !== undefined
  return hasWorker || readEdgeServiceSettings() !== undefined
}
