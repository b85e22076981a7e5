import { useRef, useState } from 'react'
import { type ApiKeyTestResult, type CredentialPoolStatus, errorText } from '../../../shared/index.ts'
import { type StatusToast, tell, useLumetraStore } from '../../store/index.ts'

type Results = Readonly<Record<number, ApiKeyTestResult>>

/** What the key dialog does with the keys, and how far it is. It goes on while the dialog is hidden. */
export function useKeyChanges() {
  const [saving, setSaving] = useState(false)
  const [testingIndex, setTestingIndex] = useState<number | null>(null)
  const [testingAll, setTestingAll] = useState(false)
  const [results, setResults] = useState<Results>({})
  const isTesting = useRef(false)
  /** The last failure that was told; it goes with the next try. */
  const told = useRef<StatusToast>(null)

  const tellFailure = (error: unknown) => {
    tell('error', errorText(error))
    told.current = useLumetraStore.getState().statusToast
  }
  const forgetFailure = () => {
    const { statusToast, setStatusToast } = useLumetraStore.getState()
    if (statusToast && statusToast === told.current) setStatusToast(null)
  }

  /** Changes the stored keys; whether that worked. */
  const change = async (request: () => Promise<CredentialPoolStatus>): Promise<boolean> => {
    setSaving(true)
    forgetFailure()
    try {
      useLumetraStore.getState().setCredentialStatus(await request())
      setResults({})
      return true
    } catch (error) {
      tellFailure(error)
      return false
    } finally {
      setSaving(false)
    }
  }

  const runTest = async (ask: () => Promise<ApiKeyTestResult[]>, take: (fresh: Results) => void) => {
    if (isTesting.current) return
    isTesting.current = true
    forgetFailure()
    try {
      const answers = await ask()
      // Tests name keys by their places, and another key may stand there by now.
      const { maskedKeys } = useLumetraStore.getState().credentialStatus
      const current = answers.filter(({ index, masked }) => maskedKeys[index] === masked)
      take(Object.fromEntries(current.map((result) => [result.index, result])))
    } catch (error) {
      tellFailure(error)
    } finally {
      isTesting.current = false
      setTestingIndex(null)
      setTestingAll(false)
    }
  }

  return {
    saving,
    testingIndex,
    testingAll,
    results,
    change,
    testOne(index: number) {
      setTestingIndex(index)
      return runTest(
        async () => [await window.lumetraApi.testGeminiApiKey(index)],
        (fresh) => setResults((known) => ({ ...known, ...fresh })),
      )
    },
    testAll() {
      setTestingAll(true)
      return runTest(() => window.lumetraApi.testAllGeminiApiKeys(), setResults)
    },
  }
}
