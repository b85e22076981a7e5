import { useRef, useState } from 'react'
import { type ApiKeyTestResult, type CredentialPoolStatus, errorText } from '../../../shared/index.ts'
import { type StatusToast, tell, useLumetraStore } from '../../store/index.ts'

type Results = Readonly<Record<number, ApiKeyTestResult>>

/** What is wrong with a key, as far as the page can tell it in English. */
const FLAWS_IN_ENGLISH: Readonly<Record<string, string>> = {
  quota: 'It is rate limited. Try again in a few minutes, or use another key.',
  network: 'Gemini could not be reached. Check your connection and test the key again.',
  invalid: 'It is wrong or disabled. Create a new one in Google AI Studio.',
}

/** What the key dialog does with the keys, and how far it is. It goes on while the dialog is hidden. */
export function useKeyChanges() {
  const [saving, setSaving] = useState(false)
  const [testingIndex, setTestingIndex] = useState<number | null>(null)
  const [testingAll, setTestingAll] = useState(false)
  const [results, setResults] = useState<Results>({})
  const isTesting = useRef(false)
  /** Keys were saved while a test of the former ones ran. */
  const isTestDue = useRef(false)
  /** The last failure that was told; it goes with the next try. */
  const told = useRef<StatusToast>(null)

  const tellFailure = (vi: string, en = vi) => {
    tell('error', vi, en)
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
      tellFailure(errorText(error))
      return false
    } finally {
      setSaving(false)
    }
  }

  /** Answers what is known of the keys that are still there. */
  const runTest = async (
    ask: () => Promise<ApiKeyTestResult[]>,
    take: (fresh: Results) => void,
  ): Promise<ApiKeyTestResult[]> => {
    if (isTesting.current) return []
    isTesting.current = true
    forgetFailure()
    try {
      const answers = await ask()
      // Tests name keys by their places, and another key may stand there by now.
      const { maskedKeys } = useLumetraStore.getState().credentialStatus
      const current = answers.filter(({ index, masked }) => maskedKeys[index] === masked)
      take(Object.fromEntries(current.map((result) => [result.index, result])))
      return current
    } catch (error) {
      tellFailure(errorText(error))
      return []
    } finally {
      isTesting.current = false
      setTestingIndex(null)
      setTestingAll(false)
      if (isTestDue.current) void testSaved()
    }
  }

  const testAll = () => {
    setTestingAll(true)
    return runTest(() => window.lumetraApi.testAllGeminiApiKeys(), setResults)
  }

  /** Tests keys that were just saved, and tells which of them can't be used: the dialog may be closed by then. */
  async function testSaved(): Promise<void> {
    isTestDue.current = isTesting.current
    if (isTestDue.current) return
    const flawed = (await testAll()).filter(({ ok }) => !ok)
    const [first] = flawed
    if (!first) return
    const names = flawed.map(({ index }) => `#${index + 1}`).join(', ')
    tellFailure(
      `Đã lưu nhưng chưa dùng được Key ${names}. ${first.message}`,
      `Key ${names} saved, but not usable yet. ${FLAWS_IN_ENGLISH[first.status] ?? FLAWS_IN_ENGLISH.invalid}`,
    )
  }

  return {
    saving,
    testingIndex,
    testingAll,
    results,
    change,
    /** Saves typed keys and tests them at once. */
    async save(request: () => Promise<CredentialPoolStatus>): Promise<boolean> {
      const isSaved = await change(request)
      if (isSaved) void testSaved()
      return isSaved
    },
    testOne(index: number) {
      setTestingIndex(index)
      return runTest(
        async () => [await window.lumetraApi.testGeminiApiKey(index)],
        (fresh) => setResults((known) => ({ ...known, ...fresh })),
      )
    },
    testAll,
  }
}
