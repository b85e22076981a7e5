const FACTORS: Readonly<Record<string, number>> = { k: 1000, m: 1_000_000 }

/** Characters; patterns take long for endless numbers. */
const LONGEST_COUNT = 60

const readDecimal = (text: string) => Number(text.replace(',', '.'))

/** A count as sites write it: "1,2K", "3.5M", "12.345". */
export function extractCompactNumber(value: unknown): number | undefined {
  const text = String(value ?? '')
    .slice(0, LONGEST_COUNT)
    .trim()
  const [, short, unit] = /(?<!\d)(\d+(?:[.,]\d+)?)\s*([km])\b/i.exec(text) ?? []
  if (short && unit) return Math.round(readDecimal(short) * FACTORS[unit.toLowerCase()]!)
  const grouped = /\b\d{1,3}(?:[.,]\d{3})+\b/.exec(text)?.[0]
  if (grouped) return Number(grouped.replace(/[.,]/g, ''))
  const plain = /\d+(?:[.,]\d+)?/.exec(text)?.[0]
  return plain === undefined ? undefined : Math.round(readDecimal(plain))
}
