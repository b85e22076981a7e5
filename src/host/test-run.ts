/** Whether an automated test started this process; news then fetches no pictures from the web by itself. */
export function isTestRun(): boolean {
  return Boolean(process.env.LUMETRA_TEST_RUN)
}
