import { dirname } from 'node:path'

export interface DialogRequest {
  kind: 'open' | 'folder' | 'save'
  title: string
  /** The folder that is shown first; for saving, the proposed file. */
  start?: string
  multiple?: boolean
  filter?: { name: string; extensions: readonly string[] }
  /** The window before which the dialog stays; only Linux needs its number. */
  parent?: string
}

export interface Command {
  program: string
  args: string[]
  env?: Record<string, string>
}

/** What shows file dialogs: one of two programs on Linux, the system itself elsewhere. */
export type DialogTool = 'zenity' | 'kdialog' | 'macos' | 'windows'

/** Titles and paths reach every program as arguments or variables, never as a part of its script. */
const MACOS_SCRIPT = `
on run argv
  activate
  set {dialogKind, heading, startAt, manyFiles} to {item 1 of argv, item 2 of argv, item 3 of argv, item 4 of argv}
  set kinds to {}
  if (count of argv) > 4 then set kinds to items 5 thru -1 of argv
  set place to path to home folder
  if startAt is not "" then set place to POSIX file startAt
  if dialogKind is "folder" then
    set chosen to {choose folder with prompt heading default location place}
  else if dialogKind is "save" then
    set chosen to {choose file name with prompt heading default location place default name (item 5 of argv)}
  else if manyFiles is "yes" then
    set chosen to choose file with prompt heading of type kinds default location place with multiple selections allowed
  else
    set chosen to {choose file with prompt heading of type kinds default location place}
  end if
  set answer to ""
  repeat with entry in chosen
    set answer to answer & POSIX path of entry & linefeed
  end repeat
  return answer
end run`

const WINDOWS_SCRIPT = `
[Console]::OutputEncoding = [Text.Encoding]::UTF8
Add-Type -AssemblyName System.Windows.Forms
$owner = New-Object System.Windows.Forms.Form -Property @{ TopMost = $true }
if ($env:DIALOG_KIND -eq 'folder') {
  $dialog = New-Object System.Windows.Forms.FolderBrowserDialog
  $dialog.Description = $env:DIALOG_TITLE
  $dialog.SelectedPath = $env:DIALOG_START
  if ($dialog.ShowDialog($owner) -eq 'OK') { $dialog.SelectedPath }
  exit
}
if ($env:DIALOG_KIND -eq 'save') {
  $dialog = New-Object System.Windows.Forms.SaveFileDialog
  $dialog.FileName = $env:DIALOG_NAME
} else {
  $dialog = New-Object System.Windows.Forms.OpenFileDialog
  $dialog.Multiselect = $env:DIALOG_MULTIPLE -eq 'yes'
}
$dialog.Title = $env:DIALOG_TITLE
$dialog.InitialDirectory = $env:DIALOG_START
$dialog.Filter = $env:DIALOG_FILTER
if ($dialog.ShowDialog($owner) -eq 'OK') { $dialog.FileNames }`

/** zenity minds the case of endings, and cameras write them in capitals. */
const anyCase = (extension: string) =>
  `*.${extension.replace(/[a-z]/g, (letter) => `[${letter}${letter.toUpperCase()}]`)}`

function zenity({ kind, title, start, multiple, filter, parent }: DialogRequest): Command {
  const args = ['--file-selection', `--title=${title}`]
  if (parent) args.push('--modal', `--attach=${parent}`)
  if (kind === 'folder') args.push('--directory')
  if (kind === 'save') args.push('--save', '--confirm-overwrite')
  if (multiple) args.push('--multiple', '--separator=\n')
  // Without the closing slash the folder itself would be selected in its parent.
  if (start) args.push(`--filename=${kind === 'save' ? start : `${start}/`}`)
  if (filter) args.push(`--file-filter=${filter.name} | ${filter.extensions.map(anyCase).join(' ')}`)
  return { program: 'zenity', args }
}

function kdialog({ kind, title, start, multiple, filter, parent }: DialogRequest): Command {
  const actions = { open: '--getopenfilename', folder: '--getexistingdirectory', save: '--getsavefilename' }
  const args = [...(parent ? ['--attach', parent] : []), '--title', title, actions[kind], start ?? '.']
  if (filter) {
    const endings = filter.extensions.flatMap((ending) => [`*.${ending}`, `*.${ending.toUpperCase()}`])
    args.push(`${endings.join(' ')}|${filter.name}`)
  }
  if (multiple) args.push('--multiple', '--separate-output')
  return { program: 'kdialog', args }
}

function macos({ kind, title, start = '', multiple, filter }: DialogRequest): Command {
  const place = kind === 'save' && start ? dirname(start) : start
  const rest = kind === 'save' ? [start.slice(place.length + 1)] : (filter?.extensions ?? [])
  return {
    program: 'osascript',
    args: ['-e', MACOS_SCRIPT, kind, title, place, multiple ? 'yes' : 'no', ...rest],
  }
}

function windows({ kind, title, start = '', multiple, filter }: DialogRequest): Command {
  const cut = kind === 'save' ? start.lastIndexOf('\\') : start.length
  return {
    program: 'powershell.exe',
    args: ['-NoProfile', '-STA', '-Command', WINDOWS_SCRIPT],
    env: {
      DIALOG_KIND: kind,
      DIALOG_TITLE: title,
      DIALOG_START: start.slice(0, cut),
      DIALOG_NAME: start.slice(cut + 1),
      DIALOG_MULTIPLE: multiple ? 'yes' : 'no',
      DIALOG_FILTER: filter
        ? `${filter.name}|${filter.extensions.map((ending) => `*.${ending}`).join(';')}`
        : '',
    },
  }
}

/** The program that shows a dialog, with its arguments. It prints the chosen paths, one a line. */
export function dialogCommand(tool: DialogTool, request: DialogRequest): Command {
  if (tool === 'zenity') return zenity(request)
  if (tool === 'kdialog') return kdialog(request)
  return tool === 'macos' ? macos(request) : windows(request)
}
