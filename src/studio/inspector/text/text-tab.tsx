import { FileText, Stamp, Type } from 'lucide-react'
import { type ReactNode, useId } from 'react'
import type { Scene } from '../../../shared/index.ts'
import { type StageTarget, useLumetraStore, useUiLang } from '../../store/index.ts'
import {
  Button,
  Checkbox,
  classes,
  Field,
  FoldingSection,
  Icon,
  Input,
  TextArea,
  Toggle,
} from '../../ui/index.ts'
import { useActiveScene } from '../active-scene.ts'
import { fieldOf, sectionOf } from '../stage-targets.ts'
import type { InspectorTabProps } from '../template-inspector-panel.tsx'

function ChannelFields() {
  const { t } = useUiLang()
  const channel = useLumetraStore((studio) => studio.brandKit.channelBadge)
  const date = useLumetraStore((studio) => studio.brandKit.dateBadgeText)
  const source = useLumetraStore((studio) => studio.brandKit.sourceLabel)
  const showsSource = useLumetraStore((studio) => studio.newsVisualConfig.showSourceLabel !== false)
  const { updateBrandKit, updateNewsVisualConfig } = useLumetraStore.getState()
  const sourceLabel = t('Nguồn / Dòng góc', 'Source / Credit Line')
  return (
    <>
      <div className="halves">
        <Field label={t('Tên kênh (Badge)', 'Channel Badge')}>
          <Input
            value={channel}
            onChange={(event) => updateBrandKit({ channelBadge: event.target.value })}
            {...fieldOf('brand_channel')}
          />
        </Field>
        <Field label={t('Ngày / Nhãn phụ', 'Date / Sub-tag')}>
          <Input
            value={date}
            onChange={(event) => updateBrandKit({ dateBadgeText: event.target.value })}
            {...fieldOf('brand_date')}
          />
        </Field>
      </div>
      <div className="field">
        <span className="line">
          <span className="field-label">{sourceLabel}</span>
          <span className="hint push">{showsSource ? t('Đang hiện', 'Visible') : t('Đã tắt', 'Hidden')}</span>
          <Toggle
            label={sourceLabel}
            checked={showsSource}
            title={
              showsSource
                ? t(
                    'Bấm để ẩn dòng Nguồn / Dòng góc trên video',
                    'Click to hide Source / Credit line on video',
                  )
                : t(
                    'Bấm để hiện lại dòng Nguồn / Dòng góc trên video',
                    'Click to show Source / Credit line on video',
                  )
            }
            onChange={(isOn) => updateNewsVisualConfig({ showSourceLabel: isOn })}
          />
        </span>
        <Input
          aria-label={sourceLabel}
          value={source}
          disabled={!showsSource}
          placeholder={t('VD: NGUỒN: VTV / BÁO CHÍNH THỐNG', 'e.g. SOURCE: REUTERS / CNBC')}
          onChange={(event) => updateBrandKit({ sourceLabel: event.target.value })}
          {...fieldOf('brand_source')}
        />
      </div>
    </>
  )
}

type Marked = { marked: StageTarget | null }

/** The part of a section that one target of the stage leads to. */
function TargetBlock({ target, marked, children }: Marked & { target: StageTarget; children: ReactNode }) {
  return (
    <div className={classes('stack target-block', target === marked && 'is-target')} {...sectionOf(target)}>
      {children}
    </div>
  )
}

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

const CHANNEL_TARGETS: readonly StageTarget[] = ['brand_channel', 'brand_source', 'brand_date']

/** The words that the overlay writes over the video. */
export function TextTab({ isOpen, onToggle, marked }: InspectorTabProps & Marked) {
  const { t } = useUiLang()
  const scene = useActiveScene()
  return (
    <>
      <FoldingSection
        icon={Stamp}
        heading={t('Thông Tin Kênh', 'Channel Branding')}
        open={isOpen('branding')}
        onToggle={() => onToggle('branding')}
        target={marked !== null && CHANNEL_TARGETS.includes(marked)}
        {...sectionOf(...CHANNEL_TARGETS)}
      >
        <ChannelFields />
      </FoldingSection>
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
    </>
  )
}
