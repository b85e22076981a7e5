import { getFfmpegPath, runChild, shortRuns } from '../../host/index.ts'
import type { MediaProbeInfo } from '../../shared/index.ts'
import type { WorkFiles } from '../compiler/work-files.ts'

const DECODING_TIMEOUT_MS = 10_000

/**
 * Finds pictures and clips that were cut off, as by a broken download. Their headers look sound, but a render
 * would wait for ever for frames that never come.
 */
export class DamageCheck {
  readonly #workDir: string
  readonly #files: WorkFiles
  readonly #answers = new Map<string, Promise<boolean>>()

  constructor(workDir: string, files: WorkFiles) {
    this.#workDir = workDir
    this.#files = files
  }

  /** Whether a file can be shown; of a damaged clip, whether the wanted stretch is there. */
  async canShow(path: string, facts: MediaProbeInfo, stretch: readonly number[] = [0]): Promise<boolean> {
    if (facts.kind === 'image') return this.#showsAt(path, 0)
    if (await this.#showsAt(path, Math.max(0, facts.duration - 1))) return true
    const moments = stretch.map(Number).filter((sec) => sec >= 0 && sec < facts.duration)
    return (await Promise.all(moments.map((sec) => this.#showsAt(path, sec)))).every(Boolean)
  }

  #showsAt(path: string, sec: number): Promise<boolean> {
    const key = `${sec} ${path}`
    const answer = this.#answers.get(key) ?? this.#decode(path, sec)
    this.#answers.set(key, answer)
    return answer
  }

  async #decode(path: string, sec: number): Promise<boolean> {
    const seek = sec > 0 ? ['-ss', sec.toFixed(3)] : []
    const input = ['-v', 'quiet', '-threads', '1', ...seek, '-i', this.#files.nameOf(path)]
    const { stdout } = await shortRuns.run(() =>
      runChild(getFfmpegPath(), [...input, '-map', '0:v:0', '-frames:v', '1', '-f', 'framecrc', '-'], {
        cwd: this.#workDir,
        timeoutMs: DECODING_TIMEOUT_MS,
      }),
    )
    // Lines of the header begin with "#", each other line is a frame.
    return /^[^#\s]/m.test(stdout.toString())
  }
}
