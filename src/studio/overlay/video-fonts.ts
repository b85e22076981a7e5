const registration = Promise.withResolvers<void>()

/** Settles when the start has registered the fonts of the video, also when some of them failed. */
export const videoFontsReady: Promise<void> = registration.promise

/** The start calls this once its registration of the video fonts has ended, well or badly. */
export const settleVideoFonts = registration.resolve
