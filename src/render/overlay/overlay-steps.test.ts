/*
 * Checks the text helpers directly and the overlays through the whole path from a request over its
 * context to the finished list of steps. The assertions read the ffmpeg text itself, so positions,
 * colours and wording are fixed as literal values, and a change of layout has to be followed here.
 * Nothing is rendered.
 */
import { expect, test } from 'vitest'
import {
  type AspectRatioId,
  mergeCustomOverlayWithDefaults,
  resolveEffectiveNewsVisual,
  type Scene,
} from '../../shared/index.ts'
import { type OverlayRequest, readDrawingContext } from './drawing-context.ts'
import { overlaySteps } from './overlay-steps.ts'
import { escapeDrawtext, stripHeadlineTagsForOverlay, wrapLines } from './overlay-text.ts'

const LONG = 'một hai ba bốn năm sáu bảy tám chín mười một hai ba bốn năm sáu'

/**
 * The extra settings are spread last and replace whole entries: a test that passes a brandKit
 * loses the default channel and source together.
 */
function steps(templateId: string, scene: Partial<Scene>, more: Partial<OverlayRequest> = {}): string[] {
  const request: OverlayRequest = {
    scene: { phase: 'hook', displayHeadline: LONG, isSoundbite: false, ...scene } as Scene,
    templateId,
    brandKit: { channelBadge: 'KÊNH', sourceLabel: 'Nguồn' },
    newsVisualConfig: resolveEffectiveNewsVisual(templateId, undefined),
    aspectRatio: '9:16',
    ...more,
  }
  return overlaySteps(readDrawingContext(request))
}

/** Where the boxes of an overlay stand. */
const boxes = (list: string[]) => list.flatMap((step) => step.match(/(?<=^drawbox=).*?:h=\d+/) ?? [])

// The apostrophe becomes a typographic one, because a plain one would end the quoted text in the
// filter. The line break and the space after it shrink to one space, and a lone < or > stays.
test.each([
  [`it's 100%, a:b; c\\d\r\n e`, 'it’s 100\\%\\, a\\:b\\; c\\\\d e'],
  ['a <hl>b</hl> c', 'a b c'],
  ['điểm < 5 hoặc > 9', 'điểm < 5 hoặc > 9'],
])('"%s" is drawn as "%s"', (text, escaped) => {
  expect(escapeDrawtext(text)).toBe(escaped)
})

// Only the marks go. The spaces on both sides of the first one stay, hence two in the result.
test('marks that lost their end go too', () => {
  expect(stripHeadlineTagsForOverlay('Tin <hl nóng</hl')).toBe('Tin  nóng')
})

// A word longer than the line is cut: 60 letters at the default of 26 give 26, 26 and 8. In the
// second case the last word finds no fourth line, and the ellipsis shows the loss. Marks without
// text give no line at all.
test.each<[string, number | undefined, number | undefined, string[]]>([
  ['x'.repeat(60), undefined, undefined, ['X'.repeat(26), 'X'.repeat(26), 'X'.repeat(8)]],
  ['a bb ccc dddd eeeee', 5, 3, ['A BB', 'CCC', 'DDDD…']],
  ['<hl></hl>', undefined, undefined, []],
])('%s wraps at %s letters and %s lines', (text, maxChars, maxLines, lines) => {
  expect(wrapLines(text, maxChars, maxLines)).toEqual(lines)
})

// The long channel leaves too little room, and the pattern accepts a cut after either of two
// words, so small changes in the estimated widths do not break it. The short channel leaves the
// source whole.
test.each(['hook', 'body'] as const)('a long source ends before the channel, in the %s', (phase) => {
  const draw = (sourceLabel: string, channelBadge: string) =>
    steps('news_60giay', { phase }, { brandKit: { sourceLabel, channelBadge } }).join()
  const source = 'NGUỒN: BÁO SÀI GÒN GIẢI PHÓNG ONLINE'
  expect(draw(source, 'KÊNH TIN TỨC MIỀN TRUNG 24H')).toMatch(/text='NGUỒN\\: BÁO SÀI GÒN GIẢI( PHÓNG)?…'/)
  expect(draw(source, 'TIN 24H')).toContain("GIẢI PHÓNG ONLINE'")
})

// Vietnamese and English have a wording for today. German has none, so the pattern finds nothing
// and the entry is undefined.
test('a date badge without a text speaks the language of the film, or is missing', () => {
  const dates = ['vi-VN', 'en-US', 'de-DE'].map(
    (targetLanguage) =>
      /text='(NGÀY HÔM NAY|TODAY)'/.exec(steps('news_60giay', {}, { targetLanguage }).join())?.[1],
  )
  expect(dates).toEqual(['NGÀY HÔM NAY', 'TODAY', undefined])
})

// The lower edge lies at 1539 + 146 = 1685, and the narrow bar shares the card's top and height.
test('the card of a body headline grows upwards from its lower edge', () => {
  const list = steps('news_60giay', { phase: 'body', displayHeadline: 'a'.repeat(40) })
  expect(boxes(list)).toEqual(['x=46:y=1539:w=988:h=146', 'x=46:y=1539:w=10:h=146'])
  // The second line, with room for accents.
  expect(list.at(-1)).toContain(`y=${1563 + 51 + 35}-ascent`)
})

// Sixty letters make three lines of at most 24. The two equal boxes are fill and border; the third
// is the rule, a quarter of 952 wide and centred at (1080 - 238) / 2 = 421.
test('the card between two pictures is as high as its headline', () => {
  const list = steps('news_dual_stack_equal', { displayHeadline: 'a'.repeat(60) })
  expect(boxes(list)).toEqual([
    'x=64:y=1076:w=952:h=332',
    'x=64:y=1076:w=952:h=332',
    'x=421:y=1102:w=238:h=7',
  ])
})

// Without a rectangle the shield starts at 34 and 36 percent of the stage and takes 34 by 22
// percent of it. In the last case the negative y ends at 0 and the empty size becomes 180 by 140.
test.each<[AspectRatioId, Partial<Scene>, string]>([
  ['9:16', {}, 'x=367:y=691:w=367:h=422'],
  ['16:9', {}, 'x=653:y=389:w=653:h=238'],
  ['9:16', { redXRect: { x: 0.95, y: -1, w: 0, h: 0 } }, 'x=1026:y=0:w=180:h=140'],
])('on %s a shield for %j stands at %s', (aspectRatio, scene, place) => {
  const list = steps('news_vireo28', { safetyRedX: true, ...scene }, { aspectRatio })
  expect(boxes(list).at(-1)).toBe(place)
  // The heavier cross is in none of the fonts.
  expect(list.join()).toContain("text='×'")
})

test.each([
  ['a template with a frame keeps it in its body', 'news_vtv_broadcast', { phase: 'body' }, 'LIVE', true],
  [
    'a clip that speaks for itself',
    'news_vtv_broadcast',
    { phase: 'body', isSoundbite: true },
    'LIVE',
    false,
  ],
  ['the second line is bright', 'news_vireo28', {}, 'fontcolor=0xFACC15', true],
] as const)('%s', (_name, templateId, scene, text, isThere) => {
  expect(steps(templateId, scene).join().includes(text)).toBe(isThere)
})

// Comparing the full lists also catches an additional step, which a search for one word would
// miss. The malformed brand colour has to act just like an empty one.
test('colours from a project file can add nothing to the filter text', () => {
  const draw = (color: string, primaryColorHex: string) =>
    steps(
      'news_60giay',
      { phase: 'body' },
      {
        brandKit: { channelBadge: 'KÊNH', primaryColorHex },
        customOverlay: mergeCustomOverlayWithDefaults({
          staticText: { enabled: true, content: 'Chữ', color, bgColor: color, outlineColor: color },
        }),
      },
    )
  const hostile = draw('FFFFFF:textfile=/etc/hostname', '#FF0000@1:t=1,drawbox')
  const honest = draw('#FFFFFF', '')
  expect(hostile).toEqual(honest)
  expect(hostile.join()).not.toContain('textfile')
})

// Each value lies outside its range and is pulled back: size 500 to 120, the opacities of 0 to
// 0.10 for the letters and 0.05 for their box. The blank line is dropped, and the text ends with
// its sixth written line.
test('extreme settings of the own text stay within what can be read', () => {
  const staticText = { enabled: true, opacity: 0, bgOpacity: 0, fontSize: 500, align: 'right' as const }
  const content = 'một\n\nhai\nba\nbốn\nnăm\nsáu\nbảy'
  const list = steps(
    'news_dantri',
    { phase: 'body' },
    { customOverlay: mergeCustomOverlayWithDefaults({ staticText: { ...staticText, content } }) },
  )
  const lines = list.filter((step) => step.includes('fontsize=120'))
  expect(lines).toHaveLength(12)
  expect(lines[0]).toMatch(/x=929-text_w.*boxcolor=0x000000@0\.05/)
  expect(lines.at(-1)).toMatch(/text='sáu'.*fontcolor=0xFFFFFF@0\.10/)
})
