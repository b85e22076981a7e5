import {
  type BrandKit,
  copyBrandKitForProject,
  DEFAULT_BRAND_KITS,
  getTemplateById,
  type InputSourceMode,
  keepSame,
  type Scene,
  suggestCredit,
  type TemplateMode,
} from '../../../shared/index.ts'
import type { StudioState } from '../state.ts'

const SALES_HOOK_HEADLINES: Readonly<Record<string, string>> = {
  sales_blue_map: 'XẢ KHO ĐÓN ĐÔNG <hl>GIẢM SỐC 45%</hl> CƠ HỘI CÓ 1 KHÔNG 2',
  sales_split_shin: 'VỪA TỐT VỪA RẺ! <hl>REVIEW THỰC TẾ</hl> SAU 7 NGÀY SỬ DỤNG',
}

const NEWS_HOOK_HEADLINES = new Map([
  ['news_showbiz_deeplove', 'CỘNG ĐỒNG MẠNG BẤT NGỜ TRƯỚC <hl>CÂU TRẢ LỜI THẲNG THẮN</hl> TẠI SỰ KIỆN'],
  ['news_editorial_card', 'THỊ TRƯỜNG BẤT NGỜ ĐẢO CHIỀU: <hl>CHUYÊN GIA CẢNH BÁO</hl> 3 RỦI RO LỚN'],
  ['news_headline_top', 'XÔN XAO KHOẢNH KHẮC <hl>GÂY BÃO MẠNG</hl> CHỈ SAU 2 GIỜ ĐĂNG TẢI'],
])
const USUAL_NEWS_HOOK_HEADLINE =
  'NÓNG: TRIỆT PHÁ ĐƯỜNG DÂY <hl>XUYÊN BIÊN GIỚI</hl> THU GIỮ HÀNG LOẠT TANG VẬT'

type DemoScene = Omit<Scene, 'imageSearchQuery' | 'bgVideoVolumePercent' | 'safetyRedX' | 'isSoundbite'> & {
  isSoundbite?: boolean
}

const demoScene = (scene: DemoScene): Scene => ({
  imageSearchQuery: '',
  isSoundbite: false,
  bgVideoVolumePercent: 0,
  safetyRedX: false,
  ...scene,
})

function salesDemo(templateId: string): Scene[] {
  const isSplit = templateId === 'sales_split_shin'
  return [
    demoScene({
      id: 'scene-sales-1',
      index: 0,
      phase: 'hook',
      displayHeadline: SALES_HOOK_HEADLINES[templateId]!,
      ttsSpokenText:
        'Xả kho cuối năm giảm ngay 45%, mẫu này sắp cháy hàng rồi, bấm ngay giỏ hàng ở góc màn hình để giữ giá!',
      motionStyle: isSplit ? 'split_horizontal_async' : 'punch_in',
      inSec: 0,
      outSec: 3.5,
      estimatedDurationSec: 3.5,
    }),
    demoScene({
      id: 'scene-sales-2',
      index: 1,
      phase: 'body',
      displayHeadline: 'CHẤT LIỆU DÀY DẶN · <hl>KIỂM TRA HÀNG</hl> TRƯỚC KHI THANH TOÁN',
      ttsSpokenText:
        'Vải dày dặn, đường may tỉ mỉ, bạn được mở gói và kiểm tra hàng thoải mái trước khi thanh toán đơn hàng.',
      motionStyle: isSplit ? 'split_horizontal_async' : 'full_bleed_kenburns',
      inSec: 0,
      outSec: 4.5,
      estimatedDurationSec: 4.5,
    }),
  ]
}

function videoDemo(look: Pick<Scene, 'motionStyle'>, secondPhase: Scene['phase']): Scene[] {
  return [
    demoScene({
      ...look,
      id: 'demo-v-1',
      index: 0,
      phase: 'hook',
      displayHeadline: 'NASA PHÓNG TÀU <hl>ARTEMIS II</hl> ĐƯA CON NGƯỜI TRỞ LẠI MẶT TRĂNG',
      ttsSpokenText:
        'Đây là khoảnh khắc lịch sử khi tên lửa hạng nặng rời bệ phóng trong biển lửa, mở đầu hành trình đưa con người trở lại Mặt Trăng sau hơn năm mươi năm.',
      inSec: 0,
      outSec: 6.5,
      estimatedDurationSec: 6.5,
    }),
    demoScene({
      ...look,
      id: 'demo-v-2',
      index: 1,
      phase: secondPhase,
      displayHeadline: 'SỨ MỆNH ĐƯA <hl>4 PHI HÀNH GIA</hl> BAY VÒNG QUANH MẶT TRĂNG SAU HƠN 50 NĂM',
      ttsSpokenText:
        'Bốn phi hành gia trên tàu sẽ bay vòng quanh Mặt Trăng, lần đầu tiên con người quay trở lại nơi đây sau hơn năm mươi năm.',
      inSec: 6.5,
      outSec: 12.6,
      estimatedDurationSec: 6.1,
    }),
  ]
}

function newsDemo(
  templateId: string,
  look: Pick<Scene, 'motionStyle'>,
  secondPhase: Scene['phase'],
): Scene[] {
  return [
    demoScene({
      ...look,
      id: 'scene-news-1',
      index: 0,
      phase: 'hook',
      displayHeadline: NEWS_HOOK_HEADLINES.get(templateId) ?? USUAL_NEWS_HOOK_HEADLINE,
      ttsSpokenText: 'Tin nóng vừa được cơ quan chức năng công bố sáng nay, thu hút sự chú ý của dư luận.',
      inSec: 0,
      outSec: 4,
      estimatedDurationSec: 4,
    }),
    demoScene({
      ...look,
      id: 'scene-news-2',
      index: 1,
      phase: secondPhase,
      displayHeadline: 'DIỄN BIẾN MỚI NHẤT TẠI HIỆN TRƯỜNG · ĐANG TIẾP TỤC LÀM RÕ',
      ttsSpokenText:
        'Qua điều tra ban đầu, toàn bộ tang vật cùng những người liên quan đã được đưa về trụ sở công an để tiếp tục xác minh, làm rõ vụ việc.',
      inSec: 0,
      outSec: 5.5,
      estimatedDurationSec: 5.5,
      isSoundbite: templateId === 'news_showbiz_deeplove',
    }),
  ]
}

/** The two scenes that show what a template looks like before there is a project. */
export function getDemoScenesForTemplate(templateId: string, workspaceMode?: InputSourceMode): Scene[] {
  if (Object.hasOwn(SALES_HOOK_HEADLINES, templateId)) return salesDemo(templateId)
  const template = getTemplateById(templateId)
  const look = { motionStyle: template.defaultMotionStyle }
  const secondPhase = template.phases === 1 ? 'hook' : 'body'
  return workspaceMode === 'video' ? videoDemo(look, secondPhase) : newsDemo(templateId, look, secondPhase)
}

const isSalesKit = (kit: BrandKit): boolean => kit.id.includes('shop') || kit.id.includes('sales')

/** The kit that a project of a template family starts with: a copy that carries today's date. */
export function defaultKitForMode(mode: TemplateMode, kits: readonly BrandKit[]): BrandKit {
  const isSales = mode === 'sales'
  const listed = kits.find((kit) => isSalesKit(kit) === isSales)
  return copyBrandKitForProject(listed ?? DEFAULT_BRAND_KITS[isSales ? 1 : 0]!)
}

/**
 * What replaces the demo carries the day on which it does, since the studio may have been open overnight, and none of the
 * demo's sources.
 */
export function beginOwnFilm(state: StudioState, now: number): Partial<StudioState> {
  if (!state.isDemoProject) return {}
  const brandKit = keepSame(state.brandKit, copyBrandKitForProject(state.brandKit, new Date(now)))
  return { brandKit, ...suggestCredit({ ...state, brandKit }) }
}
