/*
 * Lets the user type or pick the folder for exported videos and open it. The store's outputDir is
 * the text in the field, and it changes with each keystroke, before the folder is accepted.
 * saveFolder is where the main process accepts or refuses a path; a refusal goes to refuseFolder,
 * which reports it and puts the kept folder back into the field. Typed text is saved on Enter or
 * on leaving the field, a picked folder at once.
 */
import { Folder, FolderOpen } from 'lucide-react'
import { useId, useRef } from 'react'
import { errorText } from '../../shared/index.ts'
import { tell, useLumetraStore, useUiLang } from '../store/index.ts'
import { Button, Icon, Input } from '../ui/index.ts'

const report = (error: unknown): void => tell('error', errorText(error))

/** Shows a file in its folder in the system's file manager. */
export function revealFile(path: string): void {
  window.lumetraApi.revealFile(path).catch(report)
}

/** Keeps a refused folder's reason beside the export, and shows the folder that still counts. */
async function refuseFolder(reason: string): Promise<void> {
  const { setRenderProgress, setOutputDir, setStatusToast } = useLumetraStore.getState()
  setRenderProgress({ itemId: 'output-folder', status: 'error', progress: 0, errorMessage: reason })
  setStatusToast({ kind: 'error', message: reason })
  // If this question fails too, the empty string leaves the refused text in the field.
  const kept = await window.lumetraApi.getDefaultOutputDir().catch(() => '')
  if (kept) setOutputDir(kept)
}

async function saveFolder(path: string): Promise<boolean> {
  try {
    // A refusal can come as false or as a thrown error. Both end in refuseFolder and a result of
    // false, so callers need no catch of their own.
    if (await window.lumetraApi.saveOutputDirPreference(path)) return true
    await refuseFolder('Đường dẫn thư mục lưu chưa đúng. Bấm “Chọn lưu” để chọn thư mục trên máy.')
  } catch (error) {
    await refuseFolder(errorText(error))
  }
  return false
}

async function handlePickOutputFolder(): Promise<void> {
  try {
    const folder = await window.lumetraApi.selectOutputFolder(useLumetraStore.getState().outputDir)
    // No folder means nothing was picked, and the former one stays.
    if (!folder) return
    // Shown before it is saved; if saving is refused, refuseFolder replaces it again.
    useLumetraStore.getState().setOutputDir(folder)
    await saveFolder(folder)
  } catch (error) {
    await refuseFolder(errorText(error))
  }
}

/** Where the MP4 goes. */
export function OutputFolder() {
  const { t } = useUiLang()
  const id = useId()
  const folder = useLumetraStore((studio) => studio.outputDir)
  const { setOutputDir } = useLumetraStore.getState()
  // A ref and not state, because saveTyped must see the new value at once, within the same event
  // and without a redraw.
  const isTyped = useRef(false)

  const saveTyped = async () => {
    const typed = useLumetraStore.getState().outputDir.trim()
    // Leaving the field unchanged saves nothing, and neither does an empty field.
    if (!isTyped.current || !typed) return
    // Cleared before the saving starts, so a second call in the meantime returns early.
    isTyped.current = false
    return saveFolder(typed)
  }
  return (
    <>
      <div className="line">
        <Icon icon={FolderOpen} />
        <label className="field-label" htmlFor={id}>
          {t('Lưu:', 'Save:')}
        </label>
        <Input
          id={id}
          className="grow output-folder"
          value={folder}
          placeholder="Desktop/Lumetra_Exports"
          title={t(
            'Đường dẫn thư mục xuất MP4 (có thể dán trực tiếp hoặc bấm Chọn lưu)',
            'MP4 output folder path (paste directly or click Choose Folder)',
          )}
          onChange={(event) => {
            isTyped.current = true
            setOutputDir(event.target.value)
          }}
          onBlur={() => void saveTyped()}
          onKeyDown={async (event) => {
            if (event.key !== 'Enter') return
            const field = event.currentTarget
            const typed = folder.trim()
            // Enter also saves a path that was not edited, as long as it is not empty.
            isTyped.current ||= typed !== ''
            // Must come before blur, whose handler calls saveTyped as well. By then the mark is
            // cleared, so the folder is saved once, and this call holds the result that decides on
            // the success message.
            const saved = saveTyped()
            field.blur()
            if (await saved) {
              tell('success', `Đã lưu thư mục xuất: ${typed}`, `Saved export folder: ${typed}`)
            }
          }}
        />
      </div>
      <div className="halves">
        <Button
          size="sm"
          title={t('Mở hộp thoại chọn thư mục lưu video', 'Choose folder to save exported videos')}
          onClick={handlePickOutputFolder}
        >
          <Icon icon={Folder} /> {t('Chọn lưu', 'Choose Folder')}
        </Button>
        <Button
          size="sm"
          title={t('Mở thư mục chứa video đã xuất', 'Open exported video folder')}
          onClick={() => {
            if (folder) window.lumetraApi.openFolder(folder).catch(report)
          }}
        >
          <Icon icon={FolderOpen} /> {t('Mở lưu', 'Open Folder')}
        </Button>
      </div>
    </>
  )
}
