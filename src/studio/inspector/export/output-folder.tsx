import { Folder, FolderOpen } from 'lucide-react'
import { useEffect, useId, useRef, useState } from 'react'
import { errorText } from '../../../shared/index.ts'
import { tell, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Icon, Input, Note } from '../../ui/index.ts'
import { cleanFolder } from './typed-folder.ts'

const report = (error: unknown): void => tell('error', errorText(error))

/** Shows a file in its folder in the system's file manager. */
export function revealFile(path: string): void {
  window.lumetraApi.revealFile(path).catch(report)
}

const REFUSED = [
  'Đường dẫn thư mục lưu chưa đúng. Bấm “Chọn lưu” để chọn thư mục trên máy.',
  'This folder path is not valid. Click "Choose Folder" to pick one on this computer.',
] as const

/** Makes a folder the one that videos go to; answers why it was refused, with the old folder back in its field. */
async function saveFolder(path: string, refusal: string): Promise<string> {
  const { saveOutputDirPreference, getDefaultOutputDir } = window.lumetraApi
  const reason = await saveOutputDirPreference(path).then((isSaved) => (isSaved ? '' : refusal), errorText)
  if (!reason) return ''
  const kept = await getDefaultOutputDir().catch(() => '')
  if (kept) useLumetraStore.getState().setOutputDir(kept)
  return reason
}

/** Where the MP4 goes. */
export function OutputFolder() {
  const { t } = useUiLang()
  const id = useId()
  const folder = useLumetraStore((studio) => studio.outputDir)
  const { setOutputDir } = useLumetraStore.getState()
  const isTyped = useRef(false)
  const [refusal, setRefusal] = useState('')
  const isRendering = useLumetraStore((studio) => studio.isRendering)
  useEffect(() => {
    // The export uses the old folder, so the refused one is history.
    if (isRendering) setRefusal('')
  }, [isRendering])

  const save = async (path: string) => {
    const reason = await saveFolder(path, t(...REFUSED))
    setRefusal(reason)
    return !reason
  }
  const saveTyped = async () => {
    const { outputDir } = useLumetraStore.getState()
    const typed = cleanFolder(outputDir)
    if (!isTyped.current || !typed) return
    isTyped.current = false
    if (typed !== outputDir) setOutputDir(typed)
    return save(typed)
  }
  const pick = async () => {
    try {
      const chosen = await window.lumetraApi.selectOutputFolder(folder)
      if (!chosen) return
      setOutputDir(chosen)
      await save(chosen)
    } catch (error) {
      setRefusal(errorText(error))
    }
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
            setRefusal('')
            setOutputDir(event.target.value)
          }}
          onBlur={() => void saveTyped()}
          onKeyDown={async (event) => {
            if (event.key !== 'Enter') return
            const field = event.currentTarget
            const typed = cleanFolder(folder)
            isTyped.current ||= typed !== ''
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
          onClick={pick}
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
      {refusal && <Note tone="error">{refusal}</Note>}
    </>
  )
}
