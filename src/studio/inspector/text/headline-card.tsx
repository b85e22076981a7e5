import { FileText, Type } from 'lucide-react'
import { useId } from 'react'
import type { Scene } from '../../../shared/index.ts'
import { fieldOf, type Marked, TargetBlock } from '../../look/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Checkbox, Field, FoldingSection, Icon, Input, TextArea } from '../../ui/index.ts'
import { useActiveScene } from '../active-scene.ts'
import type { InspectorTabProps } from '../inspector-tabs.ts'

function HeadlineField({ scene, marked }: Marked & { scene: Scene }) {
  const { t } = useUiLang()
  const number = scene.index + 1
  const { updateScene } = useLumetraStore.getState()
  return (
    <TargetBlock target="scene_headline" marked={marked}>
      <Field
        label={
          <span className="line">
            {t(`Tiêu đề hiển thị (Cảnh #${number})`, `Display Headline (Scene #${number})`)}
            <span className="hint push">{'<hl>...</hl>'}</span>
          </span>
        }
      >
        <TextArea
          rows={2}
          className="headline-box"
          value={scene.displayHeadline}
          placeholder={t(`Tiêu đề Cảnh #${number}...`, `Scene #${number} headline...`)}
          onChange={(event) => updateScene(scene.id, { displayHeadline: event.target.value })}
          {...fieldOf('scene_headline')}
        />
      </Field>
    </TargetBlock>
  )
}

/** What the scene says, which is also what its subtitles read. */
function Narration({ scene, marked }: Marked & { scene: Scene }) {
  const { t } = useUiLang()
  const { setScriptModalOpen } = useLumetraStore.getState()
  const spoken = scene.ttsSpokenText.trim() || t('Chưa có lời đọc AI', 'No AI voiceover yet')
  return (
    <TargetBlock target="subtitle" marked={marked}>
      <div className="line">
        <span className="hint cut grow">
          {scene.isSoundbite
            ? t('Phát 100% âm thanh gốc của video', 'Plays 100% original video audio')
            : spoken}
        </span>
        <Button
          size="sm"
          title={t('Mở bảng chỉnh sửa chi tiết tiêu đề và lời bình', 'Open full script and headline editor')}
          onClick={() => setScriptModalOpen(true)}
        >
          <Icon icon={FileText} /> {t('Sửa lời đọc', 'Edit Script')}
        </Button>
      </div>
    </TargetBlock>
  )
}

function TagAndTicker({ marked }: Marked) {
  const { t } = useUiLang()
  const tagId = useId()
  const tag = useLumetraStore((studio) => studio.newsVisualConfig.breakingTagText)
  const hasTicker = useLumetraStore((studio) => studio.newsVisualConfig.bottomTickerEnabled)
  const ticker = useLumetraStore((studio) => studio.newsVisualConfig.bottomTickerText)
  const { updateNewsVisualConfig } = useLumetraStore.getState()
  return (
    <>
      <TargetBlock target="breaking_tag" marked={marked}>
        <div className="line">
          <label className="field-label" htmlFor={tagId}>
            {t('Nhãn góc:', 'Corner tag:')}
          </label>
          <Input
            id={tagId}
            className="grow"
            value={tag}
            placeholder="TIN NÓNG, BREAKING..."
            onChange={(event) => updateNewsVisualConfig({ breakingTagText: event.target.value })}
            {...fieldOf('breaking_tag')}
          />
        </div>
      </TargetBlock>
      <TargetBlock target="ticker" marked={marked}>
        <Checkbox
          checked={hasTicker}
          onChange={(isOn) => updateNewsVisualConfig({ bottomTickerEnabled: isOn })}
        >
          {t('Bật thanh chạy chữ thời sự dưới đáy (Ticker)', 'Enable bottom news ticker bar')}
        </Checkbox>
        {hasTicker && (
          <Input
            aria-label={t('Nội dung chạy chữ', 'Ticker text')}
            value={ticker}
            placeholder={t(
              'Nội dung chạy chữ (để trống = lấy tiêu đề bài)...',
              'Ticker text (leave blank to use article title)...',
            )}
            onChange={(event) => updateNewsVisualConfig({ bottomTickerText: event.target.value })}
            {...fieldOf('ticker')}
          />
        )}
      </TargetBlock>
    </>
  )
}

/** The selected scene's headline and narration, and the words that stand over the whole video. */
export function HeadlineCard({ isOpen, onToggle, marked }: InspectorTabProps) {
  const { t } = useUiLang()
  const scene = useActiveScene()
  return (
    <FoldingSection
      icon={Type}
      heading={t('Tiêu Đề Cảnh, Nhãn Góc & Chạy Chữ', 'Scene Headline, Corner Tag & Ticker')}
      open={isOpen('headline')}
      onToggle={() => onToggle('headline')}
    >
      {scene && <HeadlineField scene={scene} marked={marked} />}
      {scene && <Narration scene={scene} marked={marked} />}
      <TagAndTicker marked={marked} />
    </FoldingSection>
  )
}
