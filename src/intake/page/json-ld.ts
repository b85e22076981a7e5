import { readAttributes, scanTags, type Tag } from './html-tags.ts'

/* The data that a page gives about itself in JSON. */

type JsonLdNode = Record<string, unknown>

const MAX_DEPTH = 3

/** The content of each JSON-LD block that can be parsed. */
export function readJsonLdBlocks(html: string, tags: readonly Tag[] = scanTags(html)): unknown[] {
  const blocks: unknown[] = []
  for (const [index, tag] of tags.entries()) {
    if (tag.name !== 'script' || tag.isClosing) continue
    const type = readAttributes(html.slice(tag.start, tag.end)).find(({ name }) => name === 'type')?.value
    if (type?.trim().toLowerCase() !== 'application/ld+json') continue
    try {
      blocks.push(JSON.parse(html.slice(tag.end, tags[index + 1]?.start).trim()))
    } catch {
      // Sites break their own data now and then; the page itself still has the article.
    }
  }
  return blocks
}

/** All records of a JSON-LD value in one list; those inside another come before it. */
export function flattenJsonLdNodes(value: unknown, depth = 0): JsonLdNode[] {
  if (value === null || typeof value !== 'object' || depth > MAX_DEPTH) return []
  if (Array.isArray(value)) return value.flatMap((element) => flattenJsonLdNodes(element, depth + 1))
  const node = value as JsonLdNode
  const graph = node['@graph']
  return [...(Array.isArray(graph) ? flattenJsonLdNodes(graph, depth + 1) : []), node]
}

const listOf = (value: unknown): unknown[] =>
  value === undefined || value === null ? [] : Array.isArray(value) ? value : [value]

/** The types of a record as texts. */
export const typesOf = (node: JsonLdNode): string[] => listOf(node['@type']).map(String)

/** The picture addresses of a record, which stand there as texts or as records with a `url`. */
export function picturesOfNode(node: JsonLdNode): string[] {
  return listOf(node.image)
    .map((picture) =>
      picture !== null && typeof picture === 'object' ? (picture as JsonLdNode).url : picture,
    )
    .filter((address): address is string => typeof address === 'string')
}
