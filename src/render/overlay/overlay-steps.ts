import { isDualStackTemplate } from '../../shared/index.ts'
import { bodyChrome } from './body-chrome.ts'
import type { DrawingContext } from './drawing-context.ts'
import {
  blueMapChrome,
  broadcastChrome,
  editorialChrome,
  headlineTopChrome,
  splitShinChrome,
} from './framed-chrome.ts'
import {
  classicChrome,
  dantriChrome,
  dualStackChrome,
  fadeChrome,
  showbizChrome,
  vireoChrome,
} from './news-chrome.ts'
import { sensitiveShield } from './sensitive-shield.ts'
import { staticTextSteps } from './static-text.ts'

type Chrome = (context: DrawingContext) => string[]

/** These keep their frame in both phases. */
const FRAMED = new Map<string, Chrome>([
  ['sales_blue_map', blueMapChrome],
  ['sales_split_shin', splitShinChrome],
  ['news_headline_top', headlineTopChrome],
  ['news_vtv_broadcast', broadcastChrome],
  ['news_editorial_card', editorialChrome],
])

const HOOKS = new Map<string, Chrome>([
  ['news_showbiz_deeplove', showbizChrome],
  ['news_vireo28', vireoChrome],
  ['news_dantri', dantriChrome],
])

function chromeOf({ tpl, isCleanSoundbiteBody, isPhase1, hookLayout, isFadeDeck }: DrawingContext): Chrome {
  const framed = FRAMED.get(tpl.id)
  if (framed && !isCleanSoundbiteBody) return framed
  if (!isPhase1) return bodyChrome
  const hook = HOOKS.get(tpl.id)
  if (hook) return hook
  if (isDualStackTemplate(tpl.id)) return dualStackChrome
  return hookLayout === 'full_bleed_fade' || isFadeDeck ? fadeChrome : classicChrome
}

/** Everything that is painted over a scene: its template's chrome, the shield, the user's own text. */
export function overlaySteps(context: DrawingContext): string[] {
  return [...chromeOf(context)(context), ...sensitiveShield(context), ...staticTextSteps(context)]
}
