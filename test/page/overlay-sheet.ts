// Draws one contact sheet with the studio's own painters; the address says which:
// `?sheet=templates|headlines|backdrops&shape=9:16&photo=/media-local/file?path=…&width=300`.
import {
  BACKGROUND_GENRES,
  BACKGROUND_PRESETS,
  BUILT_IN_TEMPLATES,
  DEFAULT_BRAND_KITS,
  getDefaultHookLayoutForTemplate,
  getTemplateById,
  mergeCustomOverlayWithDefaults,
  normalizeVideoAspectRatio,
  type PartialOverlayConfig,
  rectToRatioCssStyle,
  resolveStageDimensions,
  type Scene,
  type StageRect,
} from '../../src/shared/index.ts'
import type { SceneOverlayRenderParams } from '../../src/studio/overlay/index.ts'
import { composeStage } from '../../src/studio/stage/picture/compose-stage.ts'
import './overlay.ts'

const wishes = new URLSearchParams(location.search)
const shape = normalizeVideoAspectRatio(wishes.get('shape'))
const photo = wishes.get('photo')
const picture = await window.overlay.loadOptionalHtmlImage(photo)
const medium = { width: picture?.width ?? 1920, height: picture?.height ?? 1080, isVideo: false }
const logo = await window.overlay.loadOptionalHtmlImage(wishes.get('logo'))
const cellWidth = Number(wishes.get('width') ?? 300)

const HEADLINES = [
  'Người mẫu <hl>đột ngột</hl> giải nghệ, khán giả ngỡ ngàng',
  'Hàng nghìn hộ dân ở <hl>miền Trung</hl> phải sơ tán khẩn cấp trong đêm vì mực nước sông dâng cao kỷ lục, nhiều tuyến đường bị chia cắt',
  '<hl>Nóng</hl>',
  '',
  'Central bank <hl>cuts rates</hl> for the first time in four years',
  'Центробанк <hl>снизил ставку</hl> впервые за четыре года',
  '日銀、<hl>4年ぶりに利下げ</hl>を決定、市場には驚きの声が広がる',
  'ธนาคารกลาง<hl>ลดดอกเบี้ย</hl>ครั้งแรกในรอบสี่ปี นักลงทุนทั่วโลกจับตามองอย่างใกล้ชิด',
  'केंद्रीय बैंक ने चार साल में पहली बार <hl>ब्याज दर घटाई</hl>',
  'البنك المركزي <hl>يخفض الفائدة</hl> للمرة الأولى منذ 4 سنوات، ومؤشر Dow Jones يرتفع',
]

type Cell = Partial<SceneOverlayRenderParams> & { phase?: Scene['phase']; headline?: string }

function drawCell(
  templateId: string,
  { phase = 'hook', headline, customOverlay, ...more }: Cell,
): HTMLElement {
  const scene = {
    phase,
    isSoundbite: false,
    displayHeadline: headline ?? HEADLINES[0]!,
    motionStyle: 'punch_in',
  } as Scene
  const template = getTemplateById(templateId)
  // A project takes the colours of the template that it chooses.
  const { primaryColorHex, highlightColorHex } = template
  const hookLayout = more.newsVisualConfig?.hookLayout ?? getDefaultHookLayoutForTemplate(templateId)
  const surroundings = { aspectRatio: shape, templateId, hookLayout, customOverlay }
  const backgroundImage = photo ? `url("${photo}")` : 'linear-gradient(#dbeafe, #65a30d)'
  const behind = Object.assign(document.createElement('div'), { className: 'media' })
  const { mode, presetId, fadeEnabled } = customOverlay?.background ?? {}
  const { groundColor, backdrop, copy, windows } = composeStage({
    ...surroundings,
    scene,
    background: mergeCustomOverlayWithDefaults(customOverlay).background,
    primary: medium,
    secondary: medium,
  })
  const deck = mode === 'preset_deck' && !fadeEnabled
  const ground = deck
    ? { backgroundImage: `url("${window.overlay.getPresetFullBackdropDataUrl(presetId ?? '', shape)}")` }
    : backdrop?.blur
      ? { backgroundImage, filter: 'blur(20px) brightness(0.5)' }
      : { backgroundColor: groundColor }
  Object.assign(behind.style, { inset: 0, ...ground })
  const { width, height } = resolveStageDimensions(shape)
  const drawMedium = (place: StageRect, style: Partial<CSSStyleDeclaration>) => {
    const media = Object.assign(document.createElement('div'), { className: 'media' })
    Object.assign(media.style, rectToRatioCssStyle(place, width, height), { backgroundImage }, style)
    return media
  }
  const media = [
    ...(copy ? [drawMedium(copy.area, { filter: 'blur(12px)' })] : []),
    ...windows.map((window) =>
      drawMedium(window, window.fit === 'whole' ? { backgroundSize: 'contain' } : {}),
    ),
  ]

  const canvas = document.createElement('canvas')
  window.overlay.renderSceneOverlayToCanvas(canvas, {
    templateId,
    aspectRatio: shape,
    scene,
    brandKit: {
      ...DEFAULT_BRAND_KITS[template.mode === 'sales' ? 1 : 0]!,
      primaryColorHex,
      highlightColorHex,
    },
    images: { logoImg: logo },
    customOverlay,
    ...more,
  })
  const stage = Object.assign(document.createElement('div'), { className: 'stage' })
  Object.assign(stage.style, { width: `${cellWidth}px`, height: `${(cellWidth * height) / width}px` })
  stage.append(behind, ...media, canvas)
  return stage
}

function addRow(title: string, cells: HTMLElement[]): void {
  const row = Object.assign(document.createElement('div'), { className: 'row' })
  row.append(...cells)
  document.body.append(title, row)
}

const bare: PartialOverlayConfig = { showTemplateChrome: false }

function drawTemplates(): void {
  const only = wishes.get('template')
  for (const { id } of BUILT_IN_TEMPLATES.filter((template) => !only || template.id === only)) {
    const classic: Cell = { newsVisualConfig: { hookLayout: 'classic_card' } }
    const hasClassic = id === 'news_60giay' || id === 'news_dantri'
    addRow(`${id}: hook, body, both without chrome${hasClassic ? ', classic card' : ''}`, [
      drawCell(id, {}),
      drawCell(id, { phase: 'body' }),
      drawCell(id, { customOverlay: bare }),
      drawCell(id, { phase: 'body', customOverlay: bare }),
      ...(hasClassic ? [drawCell(id, classic), drawCell(id, { ...classic, customOverlay: bare })] : []),
    ])
  }
}

function drawHeadlines(): void {
  for (const id of ['news_60giay', 'news_headline_top', 'news_editorial_card']) {
    addRow(
      id,
      HEADLINES.map((headline) => drawCell(id, { headline })),
    )
  }
  addRow(
    'body',
    HEADLINES.map((headline) => drawCell('news_60giay', { phase: 'body', headline })),
  )
}

/** A card for every backdrop, and one of each genre as it lies under a headline. */
function drawBackdrops(): void {
  for (const genre of BACKGROUND_GENRES) {
    const presets = BACKGROUND_PRESETS.filter((preset) => preset.genre === genre.id)
    const cards = presets.map((preset) => {
      const card = document.createElement('figure')
      const picture = new Image()
      picture.src = window.overlay.getPresetBaseThumbnailDataUrl(preset)
      card.append(picture, document.createElement('br'), `${preset.code} ${preset.motif}`)
      return card
    })
    addRow(genre.label, cards)
  }
  for (const [fadeEnabled, title] of [
    [true, 'Faded over the footage'],
    [false, 'Behind the footage'],
  ] as const) {
    const firsts = BACKGROUND_GENRES.map(
      ({ id }) => BACKGROUND_PRESETS.find((preset) => preset.genre === id)!,
    )
    const cells = firsts.map(({ id: presetId }) =>
      drawCell('news_60giay', {
        customOverlay: { background: { mode: 'preset_deck', presetId, fadeEnabled } },
      }),
    )
    addRow(title, cells)
  }
}

await window.startFonts()
await document.fonts.ready
const sheets: Record<string, () => void> = {
  templates: drawTemplates,
  headlines: drawHeadlines,
  backdrops: drawBackdrops,
}
sheets[wishes.get('sheet') ?? 'templates']!()
document.body.dataset.ready = 'true'
