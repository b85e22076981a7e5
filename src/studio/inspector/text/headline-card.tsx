import { FileText, Type } from 'lucide-react'
import { useId } from 'react'
import {
  computeScenePlaybackDurationSec,
  resolveEffectiveNewsVisual,
  type Scene,
  type ScenePhase,
} from '../../../shared/index.ts'
import { fieldOf, type Marked, TargetBlock } from '../../look/index.ts'
import { OutdatedFigure } from '../../script/index.ts'
import { useActiveScene, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Checkbox, FoldingSection, Icon, Input, Segments, TextArea } from '../../ui/index.ts'
import type { InspectorTabProps } from '../inspector-tabs.ts'
import { fieldOfScene } from '../scene-field.ts'
import { ResetPlace } from './reset-place.tsx'

/** Whether the scene opens the film or goes on with it, and the way to its whole text. */
function PhaseAndScript({ scene }: { scene: Scene }) {
  const { t } = useUiLang()
  const { updateScene, setScriptModalOpen } = useLumetraStore.getState()
  return (
    <div className="line">
      <Segments<ScenePhase>
        className="grow"
        label={t('Vai trò của cảnh', 'Part of the scene')}
        value={scene.phase}
        choices={[
          { value: 'hook', label: t('Mở đầu', 'Hook') },
          { value: 'body', label: t('Thân bài', 'Body') },
        ]}
        onChange={(phase) => updateScene(scene.id, { phase })}
      />
      <Button
        size="sm"
        title={t('Mở bảng chỉnh sửa chi tiết tiêu đề và lời bình', 'Open full script and headline editor')}
        onClick={() => setScriptModalOpen(true)}
      >
        <Icon icon={FileText} /> {t('Sửa lời đọc', 'Edit Script')}
      </Button>
    </div>
  )
}

function HeadlineField({ scene, marked }: Marked & { scene: Scene }) {
  const { t } = useUiLang()
  const id = useId()
  const number = scene.index + 1
  const { updateScene } = useLumetraStore.getState()
  return (
    <TargetBlock target="scene_headline" marked={marked}>
      <PhaseAndScript scene={scene} />
      <div className="line">
        <label className="field-label" htmlFor={id}>
          {t(`Tiêu đề hiển thị (Cảnh #${number})`, `Display Headline (Scene #${number})`)}
        </label>
        <ResetPlace
          elements={['scene_headline']}
          title={t('Đặt lại vị trí gốc của Tiêu đề trên khung 9:16', 'Reset Headline position on 9:16 frame')}
          otherwise={
            <span className="hint push">
              {t('Kéo trên 9:16', 'Drag on 9:16')} · {'<hl>...</hl>'}
            </span>
          }
        >
          {t('Đặt lại vị trí', 'Reset pos')}
        </ResetPlace>
      </div>
      <TextArea
        id={id}
        rows={2}
        className="headline-box"
        value={scene.displayHeadline}
        placeholder={t(`Tiêu đề Cảnh #${number}...`, `Scene #${number} headline...`)}
        onChange={(event) => updateScene(scene.id, { displayHeadline: event.target.value })}
        {...fieldOf('scene_headline')}
        {...fieldOfScene(scene)}
      />
      <OutdatedFigure scene={scene} />
      <Narration scene={scene} />
    </TargetBlock>
  )
}

/** What the scene plays, and for how long. */
function Narration({ scene }: { scene: Scene }) {
  const { t } = useUiLang()
  const isVideo = useLumetraStore((studio) => studio.inputSourceMode === 'video')
  const heard =
    isVideo && scene.isSoundbite
      ? t('Phát 100% âm thanh gốc của video', 'Plays 100% original video audio')
      : scene.ttsSpokenText.trim() || t('Chưa có lời đọc AI', 'No AI voiceover yet')
  return (
    <div className="line hint">
      <span className="cut grow" title={heard}>
        {heard}
      </span>
      <span className="num">{computeScenePlaybackDurationSec(scene).toFixed(1)}s</span>
    </div>
  )
}

function TagAndTicker({ marked }: Marked) {
  const { t } = useUiLang()
  const tagId = useId()
  const tag = useLumetraStore(
    ({ selectedTemplateId, newsVisualConfig }) =>
      resolveEffectiveNewsVisual(selectedTemplateId, newsVisualConfig).breakingTagText,
  )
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
          <ResetPlace
            elements={['breaking_tag']}
            title={t('Đặt lại vị trí gốc của Nhãn góc', 'Reset Corner tag position')}
          >
            {t('Đặt lại', 'Reset')}
          </ResetPlace>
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
      <TagAndTicker marked={marked} />
    </FoldingSection>
  )
}
