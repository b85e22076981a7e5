import { fileInput, getFfmpegPath, getFfprobePath, runChild, shortRuns } from '../../host/index.ts'
import type { MediaProbeInfo } from '../../shared/index.ts'
import type { WorkFiles } from '../compiler/work-files.ts'

const TIMEOUT_MS = 10_000

/**
 * Finds pictures and clips that were cut off, as by a broken download. Their headers look sound, but a render
 * would wait for ever for frames that never come. A busy computer may need too long for an answer; then the file
 * counts as good.
 */
export class DamageCheck {
  readonly #workDir: string
  readonly #files: WorkFiles
  readonly #answers = new Map<string, Promise<MediaProbeInfo | undefined>>()

  constructor(workDir: string, files: WorkFiles) {
    this.#workDir = workDir
    this.#files = files
  }

  /** What can really be seen of a file: nothing of a damaged one, and less of a clip that breaks off. */
  measure(path: string, facts: MediaProbeInfo): Promise<MediaProbeInfo | undefined> {
    const answer = this.#answers.get(path) ?? this.#measure(path, facts)
    this.#answers.set(path, answer)
    return answer
  }

  async #measure(path: string, facts: MediaProbeInfo): Promise<MediaProbeInfo | undefined> {
    const endSec = facts.seen?.endSec ?? facts.duration
    if (await this.#showsAt(path, Math.max(0, endSec - 1))) return facts
    if (facts.kind === 'image' || !(await this.#showsAt(path, 0))) return undefined
    const lastSec = await this.#lastFrameSec(path)
    return lastSec < endSec ? { ...facts, seen: { startSec: 0, ...facts.seen, endSec: lastSec } } : facts
  }

  /** Whether a file holds any sound that can be played. */
  async isHeard(path: string): Promise<boolean> {
    return this.#gives([...fileInput(this.#files.nameOf(path)), '-map', '0:a:0', '-frames:a', '1'])
  }

  /** Whether there is a frame at a moment, or one before it that still stands. */
  async #showsAt(path: string, sec: number): Promise<boolean> {
    const seek = sec > 0 ? ['-noaccurate_seek', '-ss', sec.toFixed(3)] : []
    return this.#gives([...seek, ...fileInput(this.#files.nameOf(path)), '-map', '0:v:0', '-frames:v', '1'])
  }

  async #gives(frames: readonly string[]): Promise<boolean> {
    const args = ['-v', 'quiet', '-threads', '1', ...frames, '-f', 'framecrc', '-']
    const { outcome, stdout } = await this.#run(getFfmpegPath(), args)
    // Lines of the header begin with "#", each other line is a frame.
    return outcome === 'timeout' || /^[^#\s]/m.test(stdout.toString())
  }

  async #lastFrameSec(path: string): Promise<number> {
    const entries = ['-select_streams', 'v:0', '-show_entries', 'packet=pts_time', '-of', 'csv=p=0']
    const args = ['-v', 'quiet', ...entries, ...fileInput(this.#files.nameOf(path))]
    const { outcome, stdout } = await this.#run(getFfprobePath(), args)
    if (outcome !== 'ended') return Number.POSITIVE_INFINITY
    const times = stdout.toString().split(/\s+/).map(Number.parseFloat)
    return times.filter(Number.isFinite).reduce((last, sec) => Math.max(last, sec), 0)
  }

  #run(program: string, args: readonly string[]) {
    return shortRuns.run(() => runChild(program, args, { cwd: this.#workDir, timeoutMs: TIMEOUT_MS }))
  }
}
