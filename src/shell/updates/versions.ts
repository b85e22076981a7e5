/** The three numbers of a version text; what doesn't begin with a digit counts as 0. */
export function parseSemver(text: unknown): [major: number, minor: number, patch: number] {
  const pieces = String(text ?? '')
    .replace(/^v/i, '')
    .split('.')
  const numberAt = (index: number) => Number(/^\d+/.exec(pieces[index] ?? '')?.[0] ?? 0)
  return [numberAt(0), numberAt(1), numberAt(2)]
}

/** Above 0 when the first version is the newer one, below 0 when it is the older one. */
export function compareSemver(one: unknown, other: unknown): number {
  const others = parseSemver(other)
  return (
    parseSemver(one)
      .map((part, index) => part - others[index]!)
      .find((difference) => difference !== 0) ?? 0
  )
}
