/*
 * Lists the masked keys with a test and a removal button for each, and buttons above them that
 * test or clear all. It holds no state of its own: the busy flags and the test results come from
 * the object that useKeyChanges returned, and the clicks go back into that object, whose new state
 * draws the rows again. A key is known by its zero-based place in maskedKeys, for its result as
 * well as for the calls to the back end, so the list must keep the stored order.
 */
import { Activity, CircleCheck, CircleX, Trash2, TriangleAlert, X } from 'lucide-react'
import type { ApiKeyTestResult } from '../../../shared/index.ts'
import { useUiLang } from '../../store/index.ts'
import { ArmedButton, Badge, Button, Icon, IconButton, Row, Spinner } from '../../ui/index.ts'
import type { useKeyChanges } from './key-changes.ts'

/** What a test found out about a key. */
function ResultBadge({ result }: { result: ApiKeyTestResult }) {
  const { t } = useUiLang()
  // Built anew on each render, because the words depend on the language and on this result's
  // latency: 420 gives `OK · 420ms`.
  const looks = {
    valid: { icon: CircleCheck, tone: 'ok', words: `OK · ${result.latencyMs}ms` },
    quota: { icon: TriangleAlert, tone: 'warn', words: t('Hết lượt (429)', 'Rate limited (429)') },
    network: { icon: CircleX, tone: 'error', words: t('Lỗi mạng', 'Network error') },
    invalid: { icon: CircleX, tone: 'error', words: t('Key lỗi', 'Invalid key') },
  } as const
  // A status that is not among the four gets the looks of an invalid key; without that the
  // destructuring would throw.
  const { icon, tone, words } = looks[result.status] ?? looks.invalid
  return (
    <Badge tone={tone} title={result.message}>
      <Icon icon={icon} /> {words}
    </Badge>
  )
}

type SavedKeysProps = { maskedKeys: readonly string[]; keys: ReturnType<typeof useKeyChanges> }

/** The stored keys, masked, each with its test and its end. */
export function SavedKeys({ maskedKeys, keys }: SavedKeysProps) {
  const { t } = useUiLang()
  const { saving, testingAll, testingIndex, results } = keys
  // A test of one key does not block removal. The places may shift meanwhile, and runTest then
  // drops an answer whose masked text no longer matches its place.
  const noChange = saving || testingAll
  // Compared with null because 0 is the place of the first key. testOne moves testingIndex before
  // runTest turns a second test down, so the buttons have to be off by then.
  const noTest = noChange || testingIndex !== null
  return (
    <section className="stack">
      <div className="line">
        <span className="grow">{t('Key đã lưu (Mã hóa trên máy):', 'Saved keys (Encrypted locally):')}</span>
        <Button
          size="sm"
          busy={testingAll}
          disabled={noTest}
          title={t(
            'Kiểm tra kết nối trực tiếp toàn bộ Key với Google Gemini (không tốn token)',
            'Verify live connectivity for all keys with Google Gemini (0 token cost)',
          )}
          onClick={keys.testAll}
        >
          {!testingAll && <Icon icon={Activity} />}
          {testingAll ? t('Đang kiểm tra...', 'Testing...') : t('Kiểm tra tất cả', 'Test All')}
        </Button>
        <ArmedButton
          key={maskedKeys.join()}
          size="sm"
          kind="danger"
          disabled={noChange}
          armed={t(`Bấm lần nữa: xóa ${maskedKeys.length} Key`, `Click again: remove ${maskedKeys.length}`)}
          onConfirm={() => keys.change(() => window.lumetraApi.clearGeminiApiKeys())}
        >
          <Icon icon={Trash2} /> {t('Xóa hết', 'Clear All')}
        </ArmedButton>
      </div>
      <div className="key-list">
        {maskedKeys.map((masked, index) => {
          // People count from 1, the calls from 0: the row `#3` tests and removes index 2.
          const number = index + 1
          // Undefined until the key was tested, and again after a change of the keys that worked,
          // which empties the results.
          const result = results[index]
          const isTesting = testingAll || testingIndex === index
          return (
            <Row key={`${number} ${masked}`}>
              <span className="mono cut grow">{`#${number}: ${masked}`}</span>
              {isTesting ? (
                <span className="line hint">
                  <Spinner /> {t('Đang test...', 'Testing...')}
                </span>
              ) : (
                result && <ResultBadge result={result} />
              )}
              <Button
                size="sm"
                disabled={noTest}
                title={t(`Kiểm tra Key #${number}`, `Test Key #${number}`)}
                onClick={() => keys.testOne(index)}
              >
                Test
              </Button>
              <IconButton
                size="sm"
                danger
                disabled={noChange}
                label={t(`Xóa Key #${number}`, `Remove Key #${number}`)}
                onClick={() => keys.change(() => window.lumetraApi.removeGeminiApiKeyAt(index))}
              >
                <Icon icon={X} />
              </IconButton>
            </Row>
          )
        })}
      </div>
    </section>
  )
}
