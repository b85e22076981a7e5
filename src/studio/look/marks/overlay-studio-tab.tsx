import { Stamp } from 'lucide-react'
import { useEffect, useState } from 'react'
import { getTemplateById } from '../../../shared/index.ts'
import { type StudioState, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Checkbox, Dot, Icon, Section, Tabs } from '../../ui/index.ts'
import type { Marked } from '../target-block.tsx'
import { BouncingCards } from './bouncing-cards.tsx'
import { LogoCard } from './logo-card.tsx'
import { TextCard } from './text-card.tsx'

type SubTab = 'logo' | 'text' | 'bounce'

/** Whether something wanders over the film. */
export const isBounceActive = ({ customOverlay: { bouncingText, bouncingLogo } }: StudioState): boolean =>
  Boolean(
    (bouncingText?.enabled && bouncingText.content.trim()) ||
      (bouncingLogo?.enabled && bouncingLogo.logoPath),
  )

/** What the template itself writes over the scenes. */
function TemplateMarks() {
  const { t } = useUiLang()
  const showsChrome = useLumetraStore((studio) => studio.customOverlay.showTemplateChrome)
  const showsHeadlines = useLumetraStore((studio) => studio.customOverlay.showSceneHeadlines)
  const showsSource = useLumetraStore((studio) => studio.newsVisualConfig.showSourceLabel !== false)
  const showsCard = useLumetraStore((studio) => studio.newsVisualConfig.bodyDisplayMode === 'lower_third')
  const hasCard = useLumetraStore((studio) => getTemplateById(studio.selectedTemplateId).id === 'news_60giay')
  const { updateCustomOverlayRoot, updateNewsVisualConfig } = useLumetraStore.getState()
  return (
    <>
      <div className="halves">
        <Checkbox
          checked={showsChrome}
          onChange={(showTemplateChrome) => updateCustomOverlayRoot({ showTemplateChrome })}
        >
          {t('Hiện khung bản tin', 'Show news frame')}
        </Checkbox>
        <Checkbox
          checked={showsHeadlines}
          onChange={(showSceneHeadlines) => updateCustomOverlayRoot({ showSceneHeadlines })}
        >
          {t('Hiện tiêu đề cảnh', 'Show scene titles')}
        </Checkbox>
      </div>
      <Checkbox
        checked={hasCard && showsCard}
        disabled={!hasCard}
        onChange={(isShown) =>
          updateNewsVisualConfig({ bodyDisplayMode: isShown ? 'lower_third' : 'clean_subtitles' })
        }
      >
        {hasCard
          ? t('Hiện thẻ tiêu đề ở thân bài', 'Show headline card in body scenes')
          : t('Mẫu này không có thẻ tiêu đề ở thân bài', 'This template has no headline card in body scenes')}
      </Checkbox>
      <Checkbox
        checked={showsSource}
        onChange={(showSourceLabel) => updateNewsVisualConfig({ showSourceLabel })}
      >
        {t('Hiện Nguồn / Dòng góc (NGUỒN: ...)', 'Show Source / Credit Line')}
      </Checkbox>
    </>
  )
}

/** What lies over every scene: the template's own texts, and the user's logo, text and wandering marks. */
export function OverlayStudioTab({ marked }: Marked) {
  const { t } = useUiLang()
  const target = useLumetraStore((studio) => studio.selectedStageTarget)
  const tick = useLumetraStore((studio) => studio.stageSelectionTick)
  const [subTab, setSubTab] = useState<SubTab>(target === 'static_text' ? 'text' : 'logo')
  const isLive: Record<SubTab, boolean> = {
    logo: useLumetraStore((studio) => studio.customOverlay.staticLogo.enabled),
    text: useLumetraStore((studio) => studio.customOverlay.staticText.enabled),
    bounce: useLumetraStore(isBounceActive),
  }
  // The inspector scrolls to the card after this, when the card is there.
  // biome-ignore lint/correctness/useExhaustiveDependencies: each pick counts, also of the same target
  useEffect(() => {
    if (target === 'static_text') setSubTab('text')
    if (target === 'static_logo') setSubTab('logo')
  }, [target, tick])

  const labels: Record<SubTab, string> = {
    logo: t('Logo Kênh', 'Logo'),
    text: t('Chữ Dán', 'Text'),
    bounce: t('Chạy Nảy', 'Bouncing'),
  }
  const bounceHint = t(
    'Chữ & Logo chạy nảy qua 4 cạnh video chống Reup (chạy song song cùng Logo tĩnh & Chữ dán)',
    'Anti-reup bouncing text & logo watermark (runs simultaneously with static logo & text)',
  )
  return (
    <Section className="stack">
      <h3 className="card-title">
        <Icon icon={Stamp} /> {t('Logo & Chữ Trên Video', 'Logo & Text on Video')}
      </h3>
      <TemplateMarks />
      <Tabs<SubTab>
        label={t('Logo và chữ', 'Logo and text')}
        value={subTab}
        choices={(['logo', 'text', 'bounce'] as const).map((value) => ({
          value,
          label: (
            <>
              {labels[value]} {isLive[value] && <Dot on />}
            </>
          ),
          ...(value === 'bounce' && { title: bounceHint }),
        }))}
        onChange={setSubTab}
      />
      {subTab === 'logo' && <LogoCard marked={marked} />}
      {subTab === 'text' && <TextCard marked={marked} />}
      {subTab === 'bounce' && <BouncingCards />}
    </Section>
  )
}
