/** Replaces the failure of a step by a sentence that tells the user what to do; the cause goes along for the log. */
export async function orSay<T>(sentence: string, work: Promise<T>): Promise<T> {
  try {
    return await work
  } catch (error) {
    throw new Error(sentence, { cause: error })
  }
}
