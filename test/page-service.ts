import type { TestProject } from 'vitest/node'
import { startPageServer } from './page-server.ts'

declare module 'vitest' {
  export interface ProvidedContext {
    /** The address under which every test finds the studio's sources and its kit of controls. */
    pageServer: string
  }
}

/** One server of pages for all tests: each of its own would bundle the same packages again. */
export default async function servePages(project: TestProject): Promise<() => Promise<void>> {
  const { address, stop } = await startPageServer()
  project.provide('pageServer', address)
  return stop
}
