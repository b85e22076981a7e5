/**
 * Prints what the director asks a model for, once for each kind of script. With a key in GEMINI_API_KEY it also
 * fetches and prints the scripts: read them aloud before you change a prompt.
 */
import { createDirector } from '../src/director/index.ts'
import { buildDirectorPrompt } from '../src/director/prompt/index.ts'
import { type DirectorRequest, type MediaAsset, PRIMARY_MODEL } from '../src/shared/index.ts'

const medium = (id: string, kind: 'image' | 'video', duration = 0) =>
  ({ id, kind, duration, name: `${id}.jpg`, path: `/${id}`, width: 1920, height: 1080 }) as MediaAsset

const BASE: DirectorRequest = {
  mode: 'news',
  inputSourceMode: 'article',
  commentaryStyle: 'news',
  targetLanguage: 'vi-VN',
  viralFormula: 'breaking_urgent',
  videoNarrationMode: 'full_commentary',
  smartEditorialAuto: false,
  targetDurationPreset: 'standard',
  customDurationSec: 45,
  autoCtaEnding: true,
  templateId: 'news_60giay',
  modelChoice: PRIMARY_MODEL,
  assets: [],
  enrichWebImages: false,
}

const ARTICLE = `Sáng 19/12, UBND TP. Hà Nội khởi công tuyến đường sắt đô thị số 5 Văn Cao - Hòa Lạc, tổng vốn hơn 72.000 tỷ đồng. Tuyến dài 38,43 km, đi qua 21 ga, trong đó có 6 ga ngầm. Theo chủ đầu tư, dự án dự kiến hoàn thành năm 2030. Khi vận hành, tàu chạy tối đa 120 km/h, giúp người dân đi từ trung tâm tới Hòa Lạc trong khoảng 35 phút. Thành phố yêu cầu các đơn vị bảo đảm an toàn và vệ sinh môi trường trong suốt quá trình thi công.`

const SAMPLES: Record<string, Partial<DirectorRequest>> = {
  'HOOK, THEN THE CLIP': {
    inputSourceMode: 'video',
    videoNarrationMode: 'hook_then_original',
    commentaryStyle: 'humorous',
    topicOrOffer: 'Chú mèo tự mở cửa tủ lạnh lúc nửa đêm',
    assets: [medium('meo', 'video', 24)],
  },
  'COMMENTED CLIP': {
    inputSourceMode: 'video',
    commentaryStyle: 'sports',
    topicOrOffer: 'Pha cứu thua ở phút 90 trên sân Hàng Đẫy',
    assets: [medium('tran-dau', 'video', 40), medium('khan-dai', 'image')],
  },
  NEWS: {
    articleTitle: 'Hà Nội khởi công tuyến metro số 5 dài hơn 38 km',
    articleBodyText: ARTICLE,
    siteName: 'Báo Thủ Đô',
    publishedDateText: '19/12/2025',
    assets: [medium('le-khoi-cong', 'image'), medium('ban-do', 'image')],
  },
  SALES: {
    mode: 'sales',
    commentaryStyle: 'sales',
    templateId: 'sales_blue_map',
    topicOrOffer:
      'Áo khoác gió hai lớp chống nước, có mũ tháo rời, nặng 350 gram, giá 299.000 đồng, đổi size trong 7 ngày',
    assets: [medium('ao-xanh', 'image')],
  },
}

for (const [name, sample] of Object.entries(SAMPLES)) {
  const request = { ...BASE, ...sample }
  const videos = request.assets.filter(({ kind }) => kind === 'video')
  const shown = { media: request.assets, thumbnails: [], primaryVideo: videos[0], clipCount: videos.length }
  const sourceText = request.articleBodyText ?? request.topicOrOffer ?? ''
  const { systemInstruction, parts } = buildDirectorPrompt(request, shown, sourceText)
  console.log(`\n=== ${name}: ${systemInstruction.split(/\s+/).length} words ===\n\n${systemInstruction}\n`)
  for (const part of parts) if (part.type === 'text') console.log(`--- ${part.text}`)

  if (!process.env.GEMINI_API_KEY) continue
  const script = await createDirector().generateDirectorScript(request)
  console.log(`\n--- ${script.usedModel}: ${script.projectTitle} ${script.warningMessage ?? ''}`)
  for (const scene of script.scenes) console.log(`${scene.displayHeadline}\n    ${scene.ttsSpokenText}`)
}
