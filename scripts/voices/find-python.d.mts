export interface FoundPython {
  command: [string, ...string[]]
  /** What follows "3.". */
  release: number
  makesEnvironments: boolean
}
export function findPythons(): FoundPython[]
export function suitsVoices(release: number): boolean
export function hasVoicesPython(): boolean
