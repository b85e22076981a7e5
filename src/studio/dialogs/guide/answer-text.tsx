/** A web address inside an answer. Marks that close a sentence behind it are none of its own. */
const URL_SPLIT_RE = /(https:\/\/[^\s)]*[^\s).,;:!?])/

/** An answer with its web addresses as links, which open in the system's browser. */
export function renderQaAnswerText(text: string) {
  return text.split(URL_SPLIT_RE).map((piece, index) =>
    piece.startsWith('https://') ? (
      // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of a text have no other identity
      <a key={index} className="guide-link" href={piece} target="_blank" rel="noopener noreferrer">
        {piece}
      </a>
    ) : (
      piece
    ),
  )
}
