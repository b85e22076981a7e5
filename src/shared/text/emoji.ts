/** No font of the films has them; signs such as ™ stay. */
const EMOJI_RE =
  /\p{Emoji_Presentation}|\p{Emoji_Modifier}|\p{Extended_Pictographic}\uFE0F|\uFE0F|\u200D|\u20E3/gu

/** A text as films can show it: without emoji, and with single blanks. */
export const withoutEmoji = (text: string): string => text.replace(EMOJI_RE, '').replace(/\s+/g, ' ').trim()
