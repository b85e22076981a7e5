import type { TestProject } from 'vitest/node'
import './page-address.ts'
import { startPageServer } from './page-server.ts'

/** One server of pages for all tests: each of its own would bundle the same packages again. */
export default async function servePages(project: TestProject): Promise<() => Promise<void>> {
  const { address, stop } = await startPageServer()
  project.provide('pageServer', address)
  return stop
}
