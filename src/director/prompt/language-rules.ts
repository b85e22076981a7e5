import { lengthUnit, type PromptChoices, type PromptInput } from './input.ts'

/** In which language the answer is written, and for articles how long it is. */
export function languageRules(input: PromptInput, choices: PromptChoices): string {
  const { language, isForeign } = choices
  const rules = isForeign ? foreignRules(language) : vietnameseRules(input.needsTranslation)
  const isArticle = input.form === 'news' || input.form === 'sales'
  return isArticle ? `${rules}\n${durationNote(input, lengthUnit(choices))}` : rules
}

function vietnameseRules(needsTranslation: boolean): string {
  const translation = needsTranslation
    ? 'Nguồn là tiếng nước ngoài: dịch và viết mọi trường chữ bằng tiếng Việt. Không để sót câu tiếng Anh hay từ chưa dịch, chỉ giữ tên riêng của tổ chức và thương hiệu.'
    : 'Bài báo tiếng nước ngoài thì kịch bản vẫn phải là tiếng Việt.'
  return `NGÔN NGỮ (bắt buộc)
- ${translation}
- Mọi trường chữ, kể cả chapterPill, là tiếng Việt đủ mọi dấu; riêng imageSearchQuery là tiếng Anh. Cấm viết không dấu như "gia vang tang manh".
- Mỗi câu ttsSpokenText kết thúc bằng dấu chấm hoặc dấu hỏi.`
}

function foreignRules(language: PromptChoices['language']): string {
  const { englishName, nativeName, code, defaultSourcePrefix, defaultDatePrefix } = language
  return `TARGET LANGUAGE: ${englishName} (${nativeName}, ${code})
- Write every text field in ${englishName}; only imageSearchQuery is always English. Translate the source faithfully and keep all its facts, names and figures.
- displayHeadline: one key phrase in ${englishName} stands between <hl> and </hl>.
- ttsSpokenText: spoken ${englishName}, the way a native newsreader says it.
- suggestedSourceLabel begins with "${defaultSourcePrefix}", a date in suggestedDateBadge with "${defaultDatePrefix}".
- It must sound 100% natural in ${englishName}. Never leave a Vietnamese word or an untranslated sentence in these fields; the Vietnamese examples below only show the manner.`
}

function durationNote({ plan, isFullLength }: PromptInput, unit: string): string {
  const { targetSec, minScenes, maxScenes, totalWordsTarget } = plan
  const size = `${targetSec} giây, ${minScenes}-${maxScenes} cảnh, ~${totalWordsTarget} ${unit}`
  return isFullLength
    ? `- Độ dài bản tin đầy đủ: ${size}. Giữ mọi ý chính và chi tiết quan trọng, không cắt bớt.`
    : `- Độ dài đã chọn: ${size}. Cô đọng cả bài gốc trong ${targetSec} giây, giữ chi tiết đáng giá nhất.`
}
