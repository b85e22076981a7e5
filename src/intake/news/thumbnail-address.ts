const FOLDERS = 'logos?|brand|icons?|avatars?|badges?|certs?'

/** Addresses that are never the picture of an article. */
const PREVIEW_THUMB_JUNK_REGEX = new RegExp(
  [
    'favicon|sprite|spacer|blank\\.gif|gravatar|adsense|doubleclick|placeholder',
    // A phone is called like the invisible picture that counts readers.
    '^https?://(?:[^/?#]*\\.)?pixel\\.|/pixel(?:\\.[a-z\\d]+)?(?=$|[?#])',
    // Not "601x1024".
    '(?<!\\d)1x1(?!\\d)',
    `/(?:${FOLDERS})/`,
    '/logo|logo[-_.]|[-_.]logo(?:[-_.]|$)',
    'default[-_]?(?:thumb|avatar|image|img|og)|no[-_]?image',
    '\\.(?:svg|pdf|mp4|webm|m3u8|mp3|wav|ogg)(?:[?#]|$)',
  ].join('|'),
  'i',
)

/** Whether a picture may stand beside an article in the list. */
export function isValidArticlePreviewThumbnailUrl(value: unknown): boolean {
  const text = String(value ?? '').trim()
  return /^https?:\/\//i.test(text) && !PREVIEW_THUMB_JUNK_REGEX.test(text)
}
