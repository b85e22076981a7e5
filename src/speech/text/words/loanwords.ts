import { textPattern, WORD_END } from '../reading.ts'
import { WORDS } from '../word-list.ts'
import { anyCase, type LexiconRow } from './lexicon-row.ts'

/** English words that Vietnamese scripts use as they are. */
export const LOANWORDS: readonly LexiconRow[] = [
  anyCase('profiles?', 'pờ rồ phai'),
  anyCase('videos?', 'vi đê ô'),
  anyCase('clips?', 'cờ líp'),
  anyCase('comments?', 'com men'),
  anyCase('likes?', 'lai'),
  anyCase('shares?', 'se'),
  anyCase('trailers?', 'trây lơ'),
  anyCase('slides?', 'sờ lai'),
  anyCase('files?', 'phai'),
  anyCase('keys?', 'ki'),
  anyCase('links?', 'linh'),
  anyCase('apps?', 'áp'),
  anyCase('webs?', 'oép'),
  anyCase('downloads?', 'đao lốt'),
  anyCase('setups?', 'sét ắp'),
  anyCase('updates?', 'ắp đết'),
  anyCase('uploads?', 'ắp lốt'),
  anyCase('tests?', 'tét'),
  anyCase('tabs?', 'táp'),
  anyCase('checks?', 'chếch'),
  anyCase('reviews?', 'ri viu'),
  // "Full HD" has a reading of its own.
  anyCase('full(?!\\s{1,3}HD)', 'phun'),
  anyCase('online', 'on lai'),
  anyCase('offline', 'óp lai'),
  anyCase('fanpages?', 'phan pết'),
  anyCase('templates?', 'tem pờ lết'),
  anyCase('emails?', 'i meo'),
]

/** After the name of a file the dot is spoken; alone, the ending is a word like others. */
const extension = (key: string, spoken: string): readonly LexiconRow[] => [
  { find: textPattern(`\\.(?:${key})${WORD_END}`, 'giu'), spoken: ` ${WORDS.dot} ${spoken}`, mark: '.' },
  anyCase(key, spoken),
]

export const FILE_EXTENSIONS: readonly LexiconRow[] = [
  ...extension('docx?', 'đóc'),
  ...extension('xlsx?', 'ếch xeo'),
  ...extension('pptx?', 'pao poi'),
  ...extension('mp4', 'em pê bốn'),
  ...extension('mp3', 'em pê ba'),
  ...extension('mov', 'em ô vê'),
  ...extension('jpe?g', 'gi pê gờ'),
  ...extension('png', 'bê en gờ'),
  ...extension('zip', 'díp'),
  ...extension('pdf', 'bê đê ép'),
]

/** Terms that are read before the loanwords. */
export const TECHNICAL_TERMS: readonly LexiconRow[] = [
  anyCase('api', 'ây pi ai'),
  anyCase('a\\s{0,3}\\.\\s{0,3}p\\s{0,3}\\.\\s{0,3}i\\.?', 'ây pi ai'),
  anyCase('gmail', 'gờ meo'),
]

/** Names that Vietnamese letters cannot spell. */
export const PRODUCT_NAMES: readonly LexiconRow[] = [
  anyCase('Lumetra', 'Lu mê tra'),
  anyCase('Vantorelisk', 'Van to rê lít'),
  anyCase('websites?', 'oép xai'),
  anyCase('VN-?Index', 'vi en in đếch'),
]
