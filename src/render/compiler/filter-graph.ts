/** The inputs and the filter lines of one ffmpeg run, in the order in which they are added. */
export class FilterGraph {
  readonly inputArgs: string[] = []
  readonly lines: string[] = []
  #inputs = 0
  #labels = 0

  /** Adds one input with its options and gives its number. */
  addInput(...args: string[]): number {
    this.inputArgs.push(...args)
    this.#inputs += 1
    return this.#inputs - 1
  }

  /** A label that no other step uses. */
  newLabel(name: string): string {
    this.#labels += 1
    return `${name}_${this.#labels}`
  }

  /** Adds one chain of filters between labels, which stand here without brackets. */
  chain(from: readonly string[], filters: readonly string[], to: readonly string[]): void {
    const labels = (names: readonly string[]) => names.map((name) => `[${name}]`).join('')
    this.lines.push(`${labels(from)}${filters.join(',')}${labels(to)}`)
  }

  /** Adds one chain of filters and gives the new label of its result. */
  apply(from: readonly string[], filters: readonly string[], name: string): string {
    const label = this.newLabel(name)
    this.chain(from, filters, [label])
    return label
  }
}
