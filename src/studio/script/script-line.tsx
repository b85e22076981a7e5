import { Check } from 'lucide-react'
import { memo } from 'react'
import {
  buildLocalMediaUrl,
  computeScenePlaybackDurationSec,
  formatMinSec,
  isVideoPath,
  type Scene,
} from '../../shared/index.ts'
import { toPageAddress } from '../platform/index.ts'
import { useLumetraStore, useUiLang } from '../store/index.ts'
import { Badge, Icon, Input, TextArea, Thumbnail } from '../ui/index.ts'
import { countWords } from './script-counts.ts'

const fileName = (path = ''): string => path.split(/[\\/]/).at(-1) ?? ''

function OriginalClip({ scene }: { scene: Scene }) {
  const { t } = useUiLang()
  const seconds = computeScenePlaybackDurationSec(scene).toFixed(1)
  return (
    <div className="stack">
      <div className="line">
        <Badge tone="info">{t('PHÁT VIDEO GỐC', 'ORIGINAL VIDEO')}</Badge>
        <span className="cut">
          {fileName(scene.mediaPath) || t('Video gốc toàn phần', 'Full source clip')}
        </span>
      </div>
      <span className="hint num">
        {formatMinSec(scene.inSec)} → {formatMinSec(scene.outSec)} ({seconds}s)
      </span>
    </div>
  )
}

function SpokenLine({ scene }: { scene: Scene }) {
  const { t } = useUiLang()
  const { updateScene } = useLumetraStore.getState()
  const isHook = scene.phase === 'hook'
  const seconds = computeScenePlaybackDurationSec(scene).toFixed(1)
  const words = countWords(scene.ttsSpokenText)
  return (
    <div className="stack">
      <div className="line">
        <span className="scene-no num">{t(`Câu #${scene.index + 1}`, `Line #${scene.index + 1}`)}</span>
        <Badge tone={isHook ? 'accent' : undefined}>
          {isHook ? t('MỞ ĐẦU', 'HOOK') : t('LỜI BÌNH', 'COMMENTARY')}
        </Badge>
        <span className="hint num">{t(`${seconds}s · ${words} từ`, `${seconds}s · ${words} words`)}</span>
        {scene.audioWavPath ? (
          <Badge tone="ok" className="push">
            <Icon icon={Check} /> {t('Có giọng', 'Voiced')}
          </Badge>
        ) : (
          <Badge tone="warn" className="push">
            {t('Chưa giọng', 'No voice')}
          </Badge>
        )}
      </div>
      <TextArea
        rows={2}
        aria-label={t('Lời đọc', 'Narration')}
        value={scene.ttsSpokenText}
        placeholder={t('Lời bình đọc trên video cho câu này...', 'Spoken video commentary for this line...')}
        onChange={(event) => updateScene(scene.id, { ttsSpokenText: event.target.value })}
      />
      <Input
        aria-label={t('Tiêu đề', 'Headline')}
        value={scene.displayHeadline}
        placeholder={t(
          'Tiêu đề hiển thị trên khung video (tùy chọn)...',
          'On-screen video headline (optional)...',
        )}
        onChange={(event) => updateScene(scene.id, { displayHeadline: event.target.value })}
      />
    </div>
  )
}

/** One scene of the script: what it shows and what is said. */
export const ScriptLine = memo(function ScriptLine({ scene }: { scene: Scene }) {
  const address = buildLocalMediaUrl(scene.mediaPath)
  return (
    <li className="script-line">
      <Thumbnail address={address ? toPageAddress(address) : null} isVideo={isVideoPath(scene.mediaPath)} />
      {scene.isSoundbite ? <OriginalClip scene={scene} /> : <SpokenLine scene={scene} />}
    </li>
  )
})
