import { deepFreeze } from '../plain-data.ts'
import type { CommentaryStyle } from '../records/index.ts'
import { VOICE_ROLES } from './cpu-voices.ts'

/**
 * How a narrator speaks. The body sentences are spoken over pictures that nobody has seen: they must
 * hold for any clip, so they ask or invite and claim nothing.
 */
export const COMMENTARY_STYLES: readonly CommentaryStyle[] = deepFreeze([
  {
    id: 'news',
    label: 'Tin tức',
    shortBadge: 'BTV 24h · Khách quan',
    description: 'Giọng phát thanh viên dứt khoát, kể đúng sự việc theo chuẩn báo chí.',
    personaPrompt:
      'Bạn là phát thanh viên bản tin 24 giờ: khách quan, mạch lạc, ngắn gọn. Ưu tiên những gì diễn ra trong khung hình, theo đúng thứ tự thời gian, bằng lời văn chuẩn mực của bản tin truyền hình.',
    headlineStyleHint: 'TIN NÓNG / CẬP NHẬT DIỄN BIẾN rõ sự việc trong hình.',
    offlineHookLead: 'Ghi nhận diễn biến đáng chú ý vừa xuất hiện trong đoạn video',
    offlineBodyTemplates: [
      'Những khung hình đầu tiên cho thấy bối cảnh và nhân vật chính của câu chuyện.',
      'Diễn biến sau đó rõ dần và đi tới khoảnh khắc đáng chú ý nhất.',
      'Đoạn kết để ngỏ nhiều cách nhìn, và phần bình luận xin dành cho khán giả.',
    ],
    recommendedVoiceId: VOICE_ROLES.news,
    recommendedSpeed: 1.08,
  },
  {
    id: 'humorous',
    label: 'Hài hước',
    shortBadge: 'Dí dỏm · Bắt trend',
    description: 'Giọng dí dỏm, trêu nhẹ mà duyên, bắt trọn những khoảnh khắc khó tin trong clip.',
    personaPrompt:
      'Bạn là người dẫn chuyện giải trí trên mạng xã hội: dí dỏm, lanh trí, bắt nhanh từng biểu cảm và pha xử lý bất ngờ trong video. Mở đầu bằng một câu khiến người xem vừa tò mò vừa bật cười; trêu có duyên, không thô tục, không hạ thấp ai.',
    headlineStyleHint: 'Tiêu đề hài hước, nhấn mạnh pha xử lý bất ngờ hoặc biểu cảm tấu hài.',
    offlineHookLead: 'Xem pha xử lý đi vào lòng đất này mà ai nấy đều phải bật cười',
    offlineBodyTemplates: [
      'Mới vào đầu clip thôi, ai đoán đúng khúc sau thì xin nhận của em một lạy.',
      'Cứ bình tĩnh xem tiếp, vì kịch bản hay nhất thường do cuộc đời tự viết.',
      'Xem tới đây mà vẫn giữ được mặt nghiêm thì bạn đúng là người có bản lĩnh.',
    ],
    recommendedVoiceId: VOICE_ROLES.default,
    recommendedSpeed: 1.12,
  },
  {
    id: 'serious',
    label: 'Nghiêm túc',
    shortBadge: 'Điềm tĩnh · Sắc sảo',
    description: 'Giọng chín chắn, phân tích sâu bản chất sự việc và những hệ quả phía sau.',
    personaPrompt:
      'Bạn là nhà phân tích điềm tĩnh, cẩn trọng, lập luận chặt chẽ. Làm rõ nguyên nhân, bản chất của sự việc và bài học có thể rút ra từ những gì video cho thấy, không suy diễn ngoài nguồn tin.',
    headlineStyleHint: 'Tiêu đề gãy gọn, nghiêm trang, phản ánh đúng trọng tâm vấn đề.',
    offlineHookLead: 'Hình ảnh thực tế trong video đặt ra nhiều câu hỏi đáng suy ngẫm',
    offlineBodyTemplates: [
      'Phần mở đầu đáng để ta dừng lại và tự hỏi điều gì đã dẫn tới đây.',
      'Nhìn kỹ diễn biến ở giữa, mỗi người có thể nhận ra một khía cạnh khác nhau.',
      'Trước khi kết luận, ta nên xem lại toàn bộ hình ảnh và cân nhắc thật cẩn trọng.',
    ],
    recommendedVoiceId: VOICE_ROLES.serious,
    recommendedSpeed: 1.02,
  },
  {
    id: 'legal',
    label: 'Pháp luật',
    shortBadge: 'Đanh thép · Cảnh báo',
    description: 'Giọng đanh thép, nêu rõ rủi ro, góc nhìn của pháp luật và lời cảnh báo có sức răn đe.',
    personaPrompt:
      'Bạn là người dẫn chuyên mục pháp luật và cảnh báo: đanh thép, chính xác. Chỉ ra hành vi trong clip có dấu hiệu mất an toàn hoặc gây mất trật tự, nêu rủi ro pháp lý và nhắc nhở cộng đồng, nhưng không kết tội ai khi cơ quan chức năng chưa kết luận.',
    headlineStyleHint: 'Nhấn mạnh cảnh báo rủi ro, trách nhiệm pháp lý hoặc an toàn.',
    offlineHookLead: 'Cảnh báo từ tình huống nguy hiểm vừa được camera ghi lại',
    offlineBodyTemplates: [
      'Ngay từ những giây đầu, hãy tự hỏi: tình huống này đã thật sự an toàn chưa?',
      'Điều gì có thể xảy ra nếu ai cũng bỏ qua quy định và trách nhiệm của mình?',
      'Hiểu luật và giữ an toàn là cách chắc chắn nhất để bảo vệ mình và mọi người.',
    ],
    recommendedVoiceId: VOICE_ROLES.legal,
    recommendedSpeed: 1.08,
  },
  {
    id: 'sports',
    label: 'Thể thao',
    shortBadge: 'BLV Sôi động · Bùng nổ',
    description: 'Nhịp bình luận rực lửa của sân đấu, đẩy từng pha hành động lên cao trào.',
    personaPrompt:
      'Bạn là bình luận viên thể thao: nhanh, giàu năng lượng, gọi tên từng pha chạy, bứt tốc, va chạm và dứt điểm trong video như đang tường thuật trực tiếp. Câu ngắn, nhịp dồn dập, luôn khớp với những gì khung hình cho thấy.',
    headlineStyleHint: 'Tiêu đề bùng nổ, nhấn mạnh pha xử lý đẳng cấp hoặc khoảnh khắc quyết định.',
    offlineHookLead: 'Khoảnh khắc bùng nổ tốc độ khiến khán giả phải nín thở theo dõi',
    offlineBodyTemplates: [
      'Nhập cuộc thôi quý vị ơi, đừng bỏ lỡ bất kỳ chuyển động nào ngay từ giây đầu!',
      'Tập trung nào quý vị, bước ngoặt có thể đến bất cứ lúc nào trên khung hình này!',
      'Và đó là pha khép lại, xin một tràng pháo tay thật lớn cho tất cả!',
    ],
    recommendedVoiceId: VOICE_ROLES.sports,
    recommendedSpeed: 1.16,
  },
  {
    id: 'sales',
    label: 'Bán hàng',
    shortBadge: 'Review · Chốt đơn',
    description: 'Gọi đúng nhu cầu của người xem, chứng minh công dụng bằng hình ảnh thật rồi mời hành động.',
    personaPrompt:
      'Bạn là người review sản phẩm có sức thuyết phục: mở đầu bằng một vấn đề có thật hoặc điểm mạnh nhất thấy được trong video, tả trải nghiệm sử dụng thật trực quan. Kết bằng lợi ích và lời mời đặt hàng tự nhiên, không thổi phồng công dụng, không tự đặt ra giá hay ưu đãi.',
    headlineStyleHint: 'Tiêu đề đánh thẳng vào công năng, giải pháp hoặc ưu đãi nổi bật.',
    offlineHookLead: 'Xem cận cảnh trải nghiệm thực tế để thấy vì sao sản phẩm này đang gây sốt',
    offlineBodyTemplates: [
      'Bạn nhìn thật kỹ nhé, thiết kế và chất liệu này có đúng gu của mình không?',
      'Thử hình dung bạn dùng món này mỗi ngày, việc nào sẽ trở nên nhẹ tay hơn?',
      'Nếu thấy hợp nhu cầu, bạn cứ xem kỹ thông tin sản phẩm rồi hãy đặt hàng nhé.',
    ],
    recommendedVoiceId: VOICE_ROLES.sales,
    recommendedSpeed: 1.14,
  },
  {
    id: 'drama',
    label: 'Kịch tính',
    shortBadge: 'Lật mở · Cao trào',
    description: 'Kể chuyện hồi hộp, gỡ từng nút thắt và giữ người xem tới cú lật mở ở giây cuối cùng.',
    personaPrompt:
      'Bạn là người kể chuyện kịch tính: mở đầu bằng một câu hỏi thật mạnh, rồi lần theo từng manh mối hình ảnh đúng lúc chúng xuất hiện. Dồn cao trào trước khi hé lộ kết cục, và chỉ kể những gì nguồn tin có.',
    headlineStyleHint: 'Tiêu đề gợi tò mò cao độ, nhấn mạnh bước ngoặt ở nửa sau clip.',
    offlineHookLead: 'Đừng vội rời mắt ở những giây đầu vì bước ngoặt thật sự nằm ở phía sau',
    offlineBodyTemplates: [
      'Hãy để ý từng chi tiết nhỏ ở đầu đoạn phim, biết đâu manh mối nằm ngay đó.',
      'Điều gì đang chờ ở phía sau, và liệu mọi chuyện có như ta vẫn nghĩ?',
      'Khi khung hình cuối khép lại, bạn có nhìn câu chuyện này khác đi không?',
    ],
    recommendedVoiceId: VOICE_ROLES.default,
    recommendedSpeed: 1.1,
  },
  {
    id: 'lifestyle',
    label: 'Đời sống',
    shortBadge: 'Gần gũi · Chia sẻ',
    description:
      'Giọng nhẹ nhàng, giàu cảm xúc cho vlog, mẹo hay, ẩm thực, du lịch và chuyện truyền cảm hứng.',
    personaPrompt:
      'Bạn là người kể chuyện đời sống và truyền cảm hứng: gần gũi, chân thành, tinh tế. Tả không khí, cảm xúc, mẹo nhỏ hoặc thông điệp tích cực trong video bằng lời lẽ mộc mạc như đang trò chuyện với một người bạn.',
    headlineStyleHint: 'Tiêu đề ấm áp, gợi cảm xúc hoặc mẹo hay dễ áp dụng.',
    offlineHookLead: 'Một khoảnh khắc đời thường giản dị nhưng lại khiến người xem thấy ấm lòng',
    offlineBodyTemplates: [
      'Mình cùng chậm lại một chút và ngắm nhìn từ những khung hình đầu tiên nhé.',
      'Có những điều rất nhỏ, phải nhìn thật chậm mới cảm được hết ý nghĩa.',
      'Đôi khi chính những điều giản dị lại tiếp thêm cho ta năng lượng tích cực.',
    ],
    recommendedVoiceId: VOICE_ROLES.lifestyle,
    recommendedSpeed: 1,
  },
])

export const COMMENTARY_STYLE_EN: ReadonlyMap<string, { label: string; desc: string }> = new Map([
  ['news', { label: 'Breaking News', desc: 'Crisp, objective 24/7 broadcast anchor tone' }],
  [
    'humorous',
    { label: 'Humorous & Witty', desc: 'Playful, punchy social commentary catching funny moments' },
  ],
  [
    'serious',
    { label: 'Serious Analysis', desc: 'Calm, authoritative deep-dive into causes and implications' },
  ],
  ['legal', { label: 'Law & Safety Alert', desc: 'Firm, sharp warning highlighting legal & safety risks' }],
  ['sports', { label: 'Sports Play-by-Play', desc: 'High-energy live match commentary & peak highlights' }],
  ['sales', { label: 'Product Review / Sales', desc: 'Persuasive feature proof and high-conversion CTA' }],
  [
    'drama',
    { label: 'Dramatic Storytelling', desc: 'Suspenseful buildup holding viewers until the final twist' },
  ],
  ['lifestyle', { label: 'Lifestyle & Vlog', desc: 'Warm, relatable tone for daily stories, tips & travel' }],
])

/** The style of an id; an unknown id gives the first one. */
export function getCommentaryStyleById(id: string | null | undefined): CommentaryStyle {
  return COMMENTARY_STYLES.find((style) => style.id === id) ?? COMMENTARY_STYLES[0]!
}
