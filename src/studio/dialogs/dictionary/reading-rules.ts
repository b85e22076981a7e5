/*
 * Holds the data for the rule switches and the sentence that the live test starts with. The dialog
 * turns each card into a checkbox, whose key picks the flag in the draft's rules to show and to
 * toggle.
 */
import type { PronunciationRules } from '../../../shared/index.ts'

interface SmartRuleCard {
  /**
   * Also serves as the React key, so no two cards may share one. The type rejects an unknown rule
   * but does not notice a rule without a card: custom has none, and adding a word switches it on.
   */
  key: keyof PronunciationRules
  titleVi: string
  titleEn: string
  /** Examples, the same in both languages. */
  examples: string
}

/** The families of readings that can be switched off. */
export const SMART_RULE_CARDS: readonly SmartRuleCard[] = [
  {
    key: 'currency',
    titleVi: 'Tiền tệ',
    titleEn: 'Currency',
    examples: '250.000đ, VNĐ, 1,3tr, 50k, $100, EUR',
  },
  {
    key: 'decimal',
    titleVi: 'Số thập phân (dấu phẩy)',
    titleEn: 'Decimals (comma)',
    examples: '1,3 → một phẩy ba · 36,5°C · 12,5%',
  },
  {
    key: 'fraction',
    titleVi: 'Phân số & Tỉ lệ',
    titleEn: 'Fractions & Ratios',
    examples: '1/5 → một phần năm · 3/4 · 9/10',
  },
  {
    key: 'date',
    titleVi: 'Ngày tháng năm',
    titleEn: 'Calendar Dates',
    examples: '1/5/1990 → ngày một tháng năm...',
  },
  {
    key: 'time',
    titleVi: 'Giờ giấc',
    titleEn: 'Clock Time',
    examples: '14:30, 8h30 → mười bốn giờ ba mươi phút',
  },
  {
    key: 'units',
    titleVi: 'Đơn vị đo & Ký hiệu',
    titleEn: 'Units & Symbols',
    examples: '°C, %, m², km/h, kg, GB, mAh',
  },
]

/** Touches every rule and one word of the dictionary. */
export const SAMPLE_SENTENCE_VI =
  'Sinh ngày 1/5/1990, lúc 14:30 mua trên Shopee giá 250.000 VNĐ, giảm 12,5%, chỉ còn 1,3 triệu và chiếm 1/5 ngân sách.'
