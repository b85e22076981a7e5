/** A font file and the family name that subtitles must call it by. */
export interface FontCandidate {
  /** A whole path, or a name in the fonts folder. */
  file: string
  family: string
}

interface ScriptFonts {
  script: string
  letters: RegExp
  candidates: readonly FontCandidate[]
}

const windows = (file: string, family: string): FontCandidate => ({
  file: `C:/Windows/Fonts/${file}`,
  family,
})
const shipped = (file: string, family: string): FontCandidate => ({ file, family })

const CJK_WINDOWS = windows('msyhbd.ttc', 'Microsoft YaHei')
const CJK_LINUX: FontCandidate = {
  file: '/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc',
  family: 'Noto Sans CJK JP',
}
const ANY_MACOS: FontCandidate = {
  file: '/System/Library/Fonts/Supplemental/Arial Unicode.ttf',
  family: 'Arial Unicode MS',
}
const ARIAL_BOLD = windows('arialbd.ttf', 'Arial')
const TAHOMA_BOLD = windows('tahomabd.ttf', 'Tahoma')

export const LAST_FONT = windows('segoeui.ttf', 'Segoe UI')

/**
 * Fonts for scripts other than Latin; the first row with a letter of the text counts. One font draws the whole
 * text, so each of them holds Latin letters too: a product's name must not become a row of boxes.
 */
export const SCRIPT_FONTS: readonly ScriptFonts[] = [
  {
    script: 'kana',
    letters: /[\u3040-\u30ff]/,
    candidates: [windows('YuGothB.ttc', 'Yu Gothic'), CJK_WINDOWS, CJK_LINUX, ANY_MACOS],
  },
  {
    script: 'cjk',
    letters: /[\u3400-\u4dbf\u4e00-\u9fff]/,
    candidates: [
      CJK_WINDOWS,
      windows('msyh.ttc', 'Microsoft YaHei'),
      windows('simsunb.ttf', 'SimSun'),
      CJK_LINUX,
      ANY_MACOS,
    ],
  },
  {
    script: 'hangul',
    letters: /[\uac00-\ud7af\u1100-\u11ff]/,
    candidates: [
      windows('malgunbd.ttf', 'Malgun Gothic'),
      windows('malgun.ttf', 'Malgun Gothic'),
      CJK_LINUX,
      ANY_MACOS,
    ],
  },
  {
    script: 'thai',
    letters: /[\u0e00-\u0e7f]/,
    candidates: [
      TAHOMA_BOLD,
      windows('LeelaUIb.ttf', 'Leelawadee UI'),
      shipped('scripts/NotoSansThai-Bold.ttf', 'Noto Sans Thai'),
      ANY_MACOS,
    ],
  },
  {
    script: 'devanagari',
    letters: /[\u0900-\u097f]/,
    candidates: [
      windows('NirmalaB.ttf', 'Nirmala UI'),
      windows('Nirmala.ttc', 'Nirmala UI'),
      shipped('scripts/NotoSansDevanagari-Bold.ttf', 'Noto Sans Devanagari'),
      ANY_MACOS,
    ],
  },
  {
    script: 'arabic',
    letters: /[\u0600-\u06ff\u0750-\u077f]/,
    candidates: [
      TAHOMA_BOLD,
      ARIAL_BOLD,
      LAST_FONT,
      shipped('scripts/NotoSansArabic-Bold.ttf', 'Noto Sans Arabic'),
      ANY_MACOS,
    ],
  },
  {
    script: 'cyrillic',
    letters: /[\u0400-\u04ff]/,
    candidates: [
      windows('segoeuib.ttf', 'Segoe UI'),
      ARIAL_BOLD,
      shipped('Montserrat-Bold.ttf', 'Montserrat'),
      shipped('Inter-Bold.ttf', 'Inter'),
      ANY_MACOS,
    ],
  },
]

export const LATIN_FONTS: Readonly<Record<'bold' | 'regular', readonly FontCandidate[]>> = {
  bold: [
    shipped('BeVietnamPro-Bold.ttf', 'Be Vietnam Pro'),
    shipped('Montserrat-Bold.ttf', 'Montserrat'),
    shipped('Roboto-Bold.ttf', 'Roboto'),
    shipped('Inter-Bold.ttf', 'Inter'),
    LAST_FONT,
  ],
  regular: [
    shipped('Inter-Bold.ttf', 'Inter'),
    shipped('Roboto-Bold.ttf', 'Roboto'),
    windows('seguisb.ttf', 'Segoe UI Semibold'),
  ],
}

/** The fonts that come with the program and that the page loads too. */
export const BUNDLED_FONTS: readonly FontCandidate[] = [
  shipped('BeVietnamPro-Bold.ttf', 'Be Vietnam Pro'),
  shipped('Montserrat-Bold.ttf', 'Montserrat'),
  shipped('Lexend-Bold.ttf', 'Lexend'),
  shipped('Inter-Bold.ttf', 'Inter'),
  shipped('Roboto-Bold.ttf', 'Roboto'),
  shipped('Nunito-Bold.ttf', 'Nunito'),
]
