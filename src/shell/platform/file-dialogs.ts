import { runChild } from '../../host/index.ts'
import { type DialogRequest, type DialogTool, dialogCommand } from './dialog-commands.ts'
import { firstExecutable, onSearchPath } from './search-path.ts'

const NO_DIALOG = 'Máy chưa có hộp thoại chọn file. Hãy cài zenity hoặc kdialog rồi thử lại.'

function findTool(env: NodeJS.ProcessEnv): DialogTool | undefined {
  if (process.platform === 'win32') return 'windows'
  if (process.platform === 'darwin') return 'macos'
  const isKde = env.XDG_CURRENT_DESKTOP?.includes('KDE') ?? false
  const tools: DialogTool[] = isKde ? ['kdialog', 'zenity'] : ['zenity', 'kdialog']
  return tools.find((tool) => firstExecutable(onSearchPath(tool, env)))
}

/** Shows the system's own file dialogs, one at a time. */
export class FileDialogs {
  #isOpen = false

  /** The chosen paths; none when the user cancels, or while another dialog is open. */
  async show(request: DialogRequest): Promise<string[]> {
    if (this.#isOpen) return []
    const tool = findTool(process.env)
    if (!tool) throw new Error(NO_DIALOG)
    this.#isOpen = true
    try {
      const { program, args, env } = dialogCommand(tool, request)
      const result = await runChild(program, args, { env: { ...process.env, ...env } })
      if (result.outcome === 'missing') throw new Error(NO_DIALOG)
      const lines = result.stdout.toString('utf8').split(/\r?\n/)
      return result.code === 0 ? lines.filter((line) => line !== '') : []
    } finally {
      this.#isOpen = false
    }
  }
}
