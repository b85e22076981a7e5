export type DrawablePicture = HTMLImageElement | HTMLVideoElement

/** Hands the pictures of one medium, a photo or every frame of a clip, to those who draw them once more. */
export class PictureFeed {
  #latest: DrawablePicture | undefined
  readonly #followers = new Set<(picture: DrawablePicture) => void>()

  show(picture: DrawablePicture): void {
    this.#latest = picture
    for (const draw of this.#followers) draw(picture)
  }

  /** Draws the latest picture, if there is one, and each that follows; answers how to end that. */
  follow(draw: (picture: DrawablePicture) => void): () => void {
    if (this.#latest) draw(this.#latest)
    this.#followers.add(draw)
    return () => void this.#followers.delete(draw)
  }
}
