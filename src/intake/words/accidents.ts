import { anyOf, wholeWord } from '../../shared/index.ts'

/** An accident or a crime, in words that leave no doubt. */
const TOLD = new RegExp(
  `${wholeWord(
    anyOf([
      ...['tai nạn', 'gặp nạn', 'tử nạn', 'thương vong', 'thi thể', 'bốc cháy', 'hỏa hoạn', 'án mạng'],
      ...['bị bắt', 'bắt giữ', 'tạm giam', 'khởi tố', 'truy nã', 'bị can', 'bị cáo', 'hầu tòa', 'lĩnh án'],
    ]),
  )}|${wholeWord(`${anyOf(['xe', 'ô tô', 'tàu', 'container'])}(?:\\s+\\p{L}+){0,4}\\s+${anyOf(['lật', 'tông', 'đâm', 'húc'])}`)}`,
  'iu',
)

/** Whatever a headline may have of one. */
const TRACE = new RegExp(
  wholeWord(
    anyOf([
      ...[
        'nạn',
        'thương',
        'thi thể',
        'chết',
        'tử vong',
        'mạng',
        'cháy',
        'hỏa hoạn',
        'nổ',
        'lật',
        'tông',
        'đâm',
      ],
      ...[
        'húc',
        'lao',
        'rơi',
        'sập',
        'lở',
        'lũ',
        'bão',
        'ngập',
        'đuối',
        'mất tích',
        'cứu',
        'xe',
        'tàu',
        'bắt',
      ],
      ...['giam', 'tố', 'truy', 'bị can', 'bị cáo', 'tòa', 'án', 'tù', 'tội', 'lừa', 'trộm', 'cướp', 'giết'],
      ...['công an', 'cảnh sát', 'csgt'],
    ]),
  ),
  'iu',
)

/** Whether a text tells of an accident or a crime that has no place in a story. */
export const isOtherAccident = (story: string, text: string): boolean =>
  TOLD.test(text.normalize('NFC')) && !TRACE.test(story.normalize('NFC'))
