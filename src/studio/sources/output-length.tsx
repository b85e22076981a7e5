import type { ReactNode } from 'react'
import { presetToDurationPreset } from '../../shared/index.ts'
import { lengthOfNextScript, useLumetraStore, useUiLang } from '../store/index.ts'
import { Button, Segments } from '../ui/index.ts'

/** Wishes a length in seconds. */
export function chooseOutputLength(seconds: number): void {
  useLumetraStore.getState().setTargetDurationPreset(presetToDurationPreset(seconds), seconds)
}

/** Lets the studio choose length and narration by the material; lit while it does. */
export function AutoLength() {
  const { t } = useUiLang()
  const isAuto = useLumetraStore((studio) => studio.smartEditorialAuto)
  const { setSmartEditorialAuto } = useLumetraStore.getState()
  return (
    <Button
      size="sm"
      className="auto-length"
      aria-pressed={isAuto}
      title={t(
        'Studio tự chọn thời lượng và cách dẫn theo tư liệu',
        'The studio picks length and narration to suit your material',
      )}
      onClick={() => setSmartEditorialAuto(true)}
    >
      {t('Tự động', 'Auto')}
    </Button>
  )
}

/** A few lengths of the film to choose, the whole source among them. */
export function OutputLength({
  label,
  fullLabel,
  offered,
  seconds,
}: {
  label: string
  fullLabel: ReactNode
  offered: readonly number[]
  /** The length that is in force. */
  seconds: number
}) {
  const isFull = useLumetraStore((studio) => lengthOfNextScript(studio).targetDurationPreset === 'full_video')
  const { setTargetDurationPreset } = useLumetraStore.getState()
  return (
    <Segments<string>
      className="grow output-length"
      label={label}
      value={isFull ? 'full' : String(seconds)}
      choices={[
        { value: 'full', label: fullLabel },
        ...offered.map((length) => ({ value: String(length), label: `${length}s` })),
      ]}
      onChange={(choice) =>
        choice === 'full' ? setTargetDurationPreset('full_video') : chooseOutputLength(Number(choice))
      }
    />
  )
}
