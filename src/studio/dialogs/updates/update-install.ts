/*
 * Keeps the state of the update check and of the installation. A successful check writes its
 * finding to the store, and install takes it from there, saves the workspace and then calls the
 * back end. Progress comes back through a listener that lives as long as the component.
 */
import { useEffect, useState } from 'react'
import { errorText, type UpdateInstallProgress } from '../../../shared/index.ts'
import { flushWorkspaceSessionAsync, tell, useLumetraStore } from '../../store/index.ts'

const NOT_SAVED = 'Chưa lưu được công việc nên chưa cập nhật. Hãy kiểm tra dung lượng ổ đĩa rồi thử lại.'

/** Looking for a new version and bringing it; both go on while the dialog is closed. */
export function useUpdateInstall() {
  const [isChecking, setChecking] = useState(false)
  const [isInstalling, setInstalling] = useState(false)
  const [progress, setProgress] = useState<UpdateInstallProgress | null>(null)
  const [error, setError] = useState('')

  // Puts the percentage back to 0, so the steps ticked so far go out again.
  const fail = (message: string) => {
    setInstalling(false)
    setError(message)
    setProgress({ stage: 'error', percent: 0, message })
  }

  // The empty list keeps it to one subscription per mounting; what onUpdaterProgress returns
  // serves as the clean-up.
  useEffect(
    () =>
      window.lumetraApi.onUpdaterProgress((event) => {
        setProgress(event)
        if (event.stage !== 'error') return
        setInstalling(false)
        setError(event.message)
        // After an update that was taken back nobody has opened the dialog yet.
        if (!useLumetraStore.getState().isUpdateModalOpen) tell('error', event.message)
      }),
    [],
  )

  return {
    isChecking,
    isInstalling,
    progress,
    error,
    async check() {
      setError('')
      setChecking(true)
      try {
        const found = await window.lumetraApi.updaterCheck()
        // What is known of an update stays when nobody answers.
        if (found.success) useLumetraStore.getState().setUpdateInfo(found)
        else setError(found.error ?? '')
      } catch (reason) {
        setError(errorText(reason))
      } finally {
        setChecking(false)
      }
    },
    async install() {
      const { updateInfo } = useLumetraStore.getState()
      if (!updateInfo) return
      setError('')
      setInstalling(true)
      setProgress({
        stage: 'downloading',
        percent: 4,
        message: 'Đang kết nối máy chủ tải bản nâng cấp tốc độ cao...',
      })
      try {
        // Comes before the call to the back end: work that could not be saved ends the
        // installation here.
        if (!(await flushWorkspaceSessionAsync())) return fail(NOT_SAVED)
        const answer = await window.lumetraApi.updaterInstall(updateInfo)
        // A success leaves isInstalling on; only a failure, returned, thrown or reported as an
        // event, turns it off.
        if (!answer.success) fail(answer.error || 'Không thể cài đặt bản cập nhật.')
      } catch (reason) {
        fail(errorText(reason))
      }
    },
  }
}
