/** No control of the studio leads to project files yet: only code reaches them. */
import { existsSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { homedir } from 'node:os'
import { join } from 'node:path'
import { fileNameFromTitle, orSay, sanitizeLocalMediaPath, writeFileAtomic } from '../../host/index.ts'
import type { BridgeOperations } from '../../shared/index.ts'
import type { FileDialogs } from '../platform/file-dialogs.ts'
import type { WriteFile } from '../stores/json-file.ts'
import { DIALOGS } from './dialogs.ts'

const NO_CONTENT = 'Chưa có nội dung dự án để lưu.'
const NOT_SAVED = 'Chưa lưu được dự án. Hãy kiểm tra dung lượng và quyền ghi của ổ đĩa rồi thử lại.'
const HAS_ENDING = /\.(?:lumetra|json)$/i

/** Asks where to save; a name without an ending gets one, and the dialog asks again when that file exists. */
async function chooseTarget(dialogs: FileDialogs, proposal: string): Promise<string | undefined> {
  const [chosen] = await dialogs.show({ ...DIALOGS.saveProject, start: proposal })
  if (!chosen || HAS_ENDING.test(chosen)) return chosen
  const named = `${chosen}.lumetra`
  return existsSync(named) ? chooseTarget(dialogs, named) : named
}

/** Saves a project where the user wants it. The text is the studio's own business. */
export async function saveProjectFile(
  dialogs: FileDialogs,
  text: unknown,
  suggestedName: unknown,
  write: WriteFile = writeFileAtomic,
): Promise<ReturnType<BridgeOperations['saveProjectFile']>> {
  if (typeof text !== 'string' || text.trim() === '') return { ok: false, errorMessage: NO_CONTENT }
  const name = fileNameFromTitle(String(suggestedName ?? '').replace(HAS_ENDING, ''), 'Du_an_Lumetra')
  const filePath = await chooseTarget(dialogs, join(homedir(), `${name}.lumetra`))
  if (!filePath) return { ok: false }
  await orSay(NOT_SAVED, write(filePath, text))
  return { ok: true, filePath }
}

/** Lets the user pick a project and gives its text. */
export async function openProjectFile(
  dialogs: FileDialogs,
): Promise<ReturnType<BridgeOperations['openProjectFile']>> {
  const [chosen] = await dialogs.show(DIALOGS.openProject)
  const filePath = sanitizeLocalMediaPath(chosen)
  if (!filePath || !existsSync(filePath)) return { ok: false }
  return { ok: true, filePath, dataJson: await readFile(filePath, 'utf8') }
}
