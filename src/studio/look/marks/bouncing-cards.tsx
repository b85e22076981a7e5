import {
  type BouncingTextConfig,
  DEFAULT_BOUNCING_LOGO_CONFIG,
  DEFAULT_BOUNCING_TEXT_CONFIG,
  wanderingTextOf,
} from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import {
  Badge,
  Button,
  Checkbox,
  ColorField,
  Input,
  plainColorOr,
  Segments,
  SliderRow,
} from '../../ui/index.ts'
import { ColourRow } from '../colour-row.tsx'
import { TEXT_COLOR_SWATCHES } from '../swatches.ts'
import { LogoFile } from './logo-file.tsx'
import { handlePickBouncingLogo } from './pick-logo.ts'

const SPEEDS = [
  { value: 0.6, vi: 'Chậm', en: 'Slow' },
  { value: 1, vi: 'Vừa', en: 'Normal' },
  { value: 1.7, vi: 'Nhanh', en: 'Fast' },
]

function Speed({
  label,
  speed,
  onChange,
}: {
  label: string
  speed: number
  onChange: (speed: number) => void
}) {
  return (
    <SliderRow
      label={label}
      value={speed}
      min={0.2}
      max={3}
      step={0.1}
      shown={`${speed.toFixed(1)}x`}
      onChange={onChange}
    />
  )
}

function Opacity({ opacity, onChange }: { opacity: number; onChange: (opacity: number) => void }) {
  const { t } = useUiLang()
  return (
    <SliderRow
      label={t('Độ rõ', 'Opacity')}
      value={opacity}
      min={15}
      max={100}
      step={5}
      shown={`${opacity}%`}
      onChange={onChange}
    />
  )
}

function BoxBehind({ text }: { text: BouncingTextConfig }) {
  const { t } = useUiLang()
  const { updateBouncingText } = useLumetraStore.getState()
  return (
    <div className="line">
      <Checkbox checked={!text.noBg} onChange={(hasBox) => updateBouncingText({ noBg: !hasBox })}>
        {t('Có hộp nền sau chữ', 'Show background box')}
      </Checkbox>
      {!text.noBg && (
        <ColorField
          className="push"
          label={t('Màu nền:', 'Box fill:')}
          value={plainColorOr(text.bgColor, '#000000')}
          onChange={(bgColor) => updateBouncingText({ bgColor })}
        />
      )}
    </div>
  )
}

function BouncingText() {
  const { t } = useUiLang()
  const text = useLumetraStore(
    ({ customOverlay }) => customOverlay.bouncingText ?? DEFAULT_BOUNCING_TEXT_CONFIG,
  )
  const content = useLumetraStore(({ brandKit }) => wanderingTextOf(text.content, brandKit))
  const { updateBouncingText } = useLumetraStore.getState()
  const hint = t('@TenKenhCuaBan · Bản quyền nội dung', '@YourChannel · Original Content')
  const speedLabel = t('Tốc độ nảy', 'Bounce speed')
  return (
    <div className="stack sliders">
      <div className="line">
        <Checkbox checked={text.enabled} onChange={(enabled) => updateBouncingText({ enabled })}>
          {t('Chữ Chạy Nảy Ngẫu Nhiên (Chống Reup)', 'Bouncing Text Watermark (Anti-Reup)')}
        </Checkbox>
        <Badge className="push">{t('Song song', 'Parallel')}</Badge>
      </div>
      <Input
        aria-label={hint}
        placeholder={hint}
        value={content}
        onChange={(event) => updateBouncingText({ content: event.target.value })}
      />
      <SliderRow
        label={t('Cỡ chữ', 'Font Size')}
        value={text.fontSize}
        min={16}
        max={84}
        step={2}
        shown={`${text.fontSize}px`}
        onChange={(fontSize) => updateBouncingText({ fontSize })}
      />
      <Opacity opacity={text.opacity} onChange={(opacity) => updateBouncingText({ opacity })} />
      <Speed label={speedLabel} speed={text.speed} onChange={(speed) => updateBouncingText({ speed })} />
      <Segments
        label={t('Tốc độ nảy 4 cạnh:', 'Bounce speed:')}
        value={SPEEDS.find(({ value }) => Math.abs(text.speed - value) < 0.08)?.value ?? null}
        choices={SPEEDS.map(({ value, vi, en }) => ({ value, label: t(vi, en) }))}
        onChange={(speed) => updateBouncingText({ speed })}
      />
      <ColourRow
        label={t('Màu chữ chạy', 'Watermark Color')}
        value={text.color}
        swatches={TEXT_COLOR_SWATCHES.slice(0, 5)}
        onChange={(color) => updateBouncingText({ color })}
      />
      <BoxBehind text={text} />
    </div>
  )
}

function BouncingLogo() {
  const { t } = useUiLang()
  const logo = useLumetraStore(
    ({ customOverlay }) => customOverlay.bouncingLogo ?? DEFAULT_BOUNCING_LOGO_CONFIG,
  )
  const channelLogo = useLumetraStore(
    ({ customOverlay, brandKit }) => customOverlay.staticLogo.logoPath || brandKit.logoPath,
  )
  const { updateBouncingLogo } = useLumetraStore.getState()
  return (
    <div className="stack sliders">
      <div className="line">
        <Checkbox checked={logo.enabled} onChange={(enabled) => updateBouncingLogo({ enabled })}>
          {t('Logo Ảnh Chạy Nảy Ngẫu Nhiên', 'Bouncing Logo Watermark')}
        </Checkbox>
        <Badge className="push">{t('PNG trong suốt', 'Transparent PNG')}</Badge>
      </div>
      <LogoFile
        path={logo.logoPath}
        label={t('Chọn Logo Chạy Nảy', 'Choose Bouncing Logo')}
        removeLabel={t('Xóa Logo chạy nảy', 'Remove bouncing logo')}
        onPick={() => void handlePickBouncingLogo()}
        onRemove={() => updateBouncingLogo({ logoPath: '', enabled: false })}
      >
        {channelLogo && channelLogo !== logo.logoPath && (
          <Button
            size="sm"
            title={t('Dùng chung ảnh Logo Kênh hiện tại', 'Reuse current channel logo')}
            onClick={() => updateBouncingLogo({ enabled: true, logoPath: channelLogo })}
          >
            {t('Dùng Logo', 'Use Logo')}
          </Button>
        )}
      </LogoFile>
      <SliderRow
        label={t('Cỡ', 'Size')}
        value={logo.scalePercent}
        min={5}
        max={40}
        shown={`${logo.scalePercent}%`}
        onChange={(scalePercent) => updateBouncingLogo({ scalePercent })}
      />
      <Opacity opacity={logo.opacity} onChange={(opacity) => updateBouncingLogo({ opacity })} />
      <Speed
        label={t('Tốc độ', 'Speed')}
        speed={logo.speed}
        onChange={(speed) => updateBouncingLogo({ speed })}
      />
    </div>
  )
}

/** A text and a logo that wander over the film, so that nobody can cut them off. */
export function BouncingCards() {
  return (
    <>
      <BouncingText />
      <hr className="look-rule" />
      <BouncingLogo />
    </>
  )
}
