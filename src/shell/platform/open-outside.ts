import { dirname } from 'node:path'
import { pathToFileURL } from 'node:url'
import { launchProgram, runChild } from '../../host/index.ts'

interface OpenCommand {
  program: string
  args: string[]
  /** The arguments reach Windows as they stand, quotes included. */
  verbatim?: true
}

/** The program that opens a folder or an address, or shows a file selected in its folder. */
export function openCommand(
  platform: NodeJS.Platform,
  what: 'folder' | 'address' | 'selected',
  target: string,
): OpenCommand {
  if (platform === 'darwin') return { program: 'open', args: what === 'selected' ? ['-R', target] : [target] }
  if (platform === 'win32') {
    // The file manager misreads addresses that hold a query.
    if (what === 'address') return { program: 'rundll32.exe', args: ['url.dll,FileProtocolHandler', target] }
    // It ends a path at its first comma, unless there are quotes around the path alone.
    const path = `"${target}"`
    return {
      program: 'explorer.exe',
      args: [what === 'selected' ? `/select,${path}` : path],
      verbatim: true,
    }
  }
  return { program: 'xdg-open', args: [what === 'selected' ? dirname(target) : target] }
}

/**
 * How macOS opens a page in the user's own browser: it may have handed it to the studio's copy of the same program.
 * Nothing for what isn't hers to see.
 */
export function ownBrowserCommand(browserPath: string, address: string): OpenCommand | undefined {
  const app = browserPath.replace(/(?<=\.app)\/.*/, '')
  if (/^(?:https?|file):/i.test(address)) return { program: 'open', args: ['-na', app, '--args', address] }
  return /^\w+:\/\/new-?tab/.test(address) ? { program: 'open', args: ['-na', app] } : undefined
}

/** Asks the desktop's file manager to select a file; whether there is one that can. */
async function selectInFileManager(path: string): Promise<boolean> {
  // A comma would begin the next entry of the list.
  const address = pathToFileURL(path).href.replaceAll(',', '%2C')
  const manager = ['--dest=org.freedesktop.FileManager1', '/org/freedesktop/FileManager1']
  const call = ['org.freedesktop.FileManager1.ShowItems', `array:string:${address}`, 'string:']
  const args = ['--session', '--print-reply', ...manager, ...call]
  return (await runChild('dbus-send', args, { timeoutMs: 3000 })).code === 0
}

async function open(what: 'folder' | 'address' | 'selected', target: string): Promise<boolean> {
  const { program, args, verbatim } = openCommand(process.platform, what, target)
  // What opens here is the user's own and stays when the studio ends.
  return launchProgram(program, args, { windowsVerbatimArguments: verbatim })
}

/** Opens a folder in the system's file manager. */
export const openFolderOutside = (path: string) => open('folder', path)

/** Opens an address in the user's browser; the caller has checked it. */
export const openAddressOutside = (address: string) => open('address', address)

/** Shows a file or folder selected in the system's file manager. */
export async function revealOutside(path: string): Promise<boolean> {
  if (process.platform === 'linux' && (await selectInFileManager(path))) return true
  return open('selected', path)
}
