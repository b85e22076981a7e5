import { lstatSync, mkdirSync, readlinkSync, symlinkSync, unlinkSync } from 'node:fs'
import { dirname, resolve } from 'node:path'

/** Windows lets every user make a junction, but not a symbolic link. */
const FOLDER_LINK_KIND = process.platform === 'win32' ? 'junction' : 'dir'

const sameFolder = (a: string, b: string) => resolve(a).toLowerCase() === resolve(b).toLowerCase()

function linkTarget(link: string): string | undefined {
  try {
    return resolve(dirname(link), readlinkSync(link))
  } catch {
    return undefined
  }
}

/** Makes a link to a folder, or corrects one that leads elsewhere; a real folder or file stays. */
export function ensureFastLink(
  linkPath: string,
  targetPath: string,
  linkKind: 'junction' | 'dir' = FOLDER_LINK_KIND,
): void {
  try {
    const there = lstatSync(linkPath, { throwIfNoEntry: false })
    if (there && !there.isSymbolicLink()) return
    const target = there && linkTarget(linkPath)
    if (target && sameFolder(target, targetPath)) return
    if (there) unlinkSync(linkPath)
    mkdirSync(dirname(linkPath), { recursive: true })
    symlinkSync(resolve(targetPath), linkPath, linkKind)
  } catch {
    // The link only saves a search; without it everything is found a little later.
  }
}

/** Removes a link, never what it leads to. */
export function removeLinkIfSymbolic(path: string): void {
  try {
    if (lstatSync(path).isSymbolicLink()) unlinkSync(path)
  } catch {
    // Nothing there, or not ours to remove.
  }
}
