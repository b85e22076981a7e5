import { getFfmpegPath, runChild } from '../../host/index.ts'

const HELP_TIMEOUT_MS = 10_000

/** The option by which the ffmpeg of this computer reads its filters from a file: older ones have one just for that. */
export async function findFilterScriptOption(): Promise<string> {
  const help = await runChild(getFfmpegPath(), ['-hide_banner', '-h', 'long'], { timeoutMs: HELP_TIMEOUT_MS })
  const own = '-filter_complex_script'
  return help.stdout.includes(own) ? own : '-/filter_complex'
}
