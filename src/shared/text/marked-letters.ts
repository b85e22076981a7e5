/** The lower-case letters that carry a Vietnamese mark, precomposed. */
export const MARKED_LETTERS = 'àáạảãâầấậẩẫăằắặẳẵèéẹẻẽêềếệểễìíịỉĩòóọỏõôồốộổỗơờớợởỡùúụủũưừứựửữỳýỵỷỹđ'

const MARKED_LETTER_RE = new RegExp(`[${MARKED_LETTERS}]`, 'iu')

/** Whether a text, in composed letters, has any letter with a Vietnamese mark. */
export const hasMarkedLetter = (text: string): boolean => MARKED_LETTER_RE.test(text)
