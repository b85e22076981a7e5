/*
 * Supplies the Vietnamese wording for the same parts that the English texts fill: narration by
 * style, hooks, offers and on-screen labels. cannedTextsFor picks it only for the exact tag vi-VN,
 * and both objects share one type, so callers treat them alike. The sentences are stored with an
 * open place for the subject, which withSubject closes before they can be spoken. isCanned
 * compares a line with the texts of one language at a time, so these sentences are recognised only
 * when the language passed in is vi-VN.
 */
import { type CannedTexts, SUBJECT } from './texts.ts'

/**
 * Both maps need the same eight style keys as the English ones, since a style is looked up by its
 * id whatever the language. Type accented letters in precomposed form: isCanned lowers the case
 * but doesn't normalise, so a letter built from separate marks looks the same and still doesn't
 * match. End marks belong to the sentence, not to the subject: "Chung kết..." loses its dots, and
 * the sports opening becomes "Tâm điểm của chúng ta đây rồi: Chung kết!". The commentary prefix
 * must not be empty, or commentaryLabel answers with no label at all; it is written in capitals
 * because only the style's name is upper-cased there.
 */
export const VIETNAMESE_TEXTS: CannedTexts = {
  commentary: new Map([
    [
      'news',
      [
        `Cùng theo dõi câu chuyện: ${SUBJECT}.`,
        'Hãy nhìn vào bối cảnh của câu chuyện.',
        'Mỗi hình ảnh cho thấy thêm một phần của câu chuyện.',
        'Đặt các chi tiết cạnh nhau, bức tranh chung dần rõ hơn.',
        'Điều gì còn chưa rõ thì cần chờ xác nhận.',
        'Hãy xem thêm nguồn chính thức trước khi chia sẻ.',
      ],
    ],
    [
      'humorous',
      [
        `Chuyện này mà không hóng thì hơi phí: ${SUBJECT}.`,
        'Chuyện hay thường không lộ hết ngay từ đầu đâu nhé.',
        'Càng xem càng thấy cuộc đời viết kịch bản cũng có duyên.',
        'Mỗi người xem chắc sẽ bật cười ở một đoạn riêng.',
        'Ai còn giữ được mặt nghiêm thì đúng là bản lĩnh.',
        'Một nụ cười nhẹ cũng đủ làm ngày vui hơn rồi.',
      ],
    ],
    [
      'serious',
      [
        `Đây là câu chuyện cần được xem xét cẩn thận: ${SUBJECT}.`,
        'Điều quan trọng là hiểu vì sao sự việc diễn ra như vậy.',
        'Mỗi chi tiết chỉ có ý nghĩa khi đặt trong bối cảnh chung.',
        'Cùng một sự việc, mỗi người có thể rút ra điều khác nhau.',
        'Kết luận vội vàng dễ làm ta bỏ sót điều cốt lõi.',
        'Một cái nhìn công bằng sẽ cho thấy câu chuyện đầy đủ hơn.',
      ],
    ],
    [
      'legal',
      [
        `Đây là câu chuyện nên xem dưới góc độ pháp luật: ${SUBJECT}.`,
        'Muốn kết luận ai đúng ai sai, cần đủ căn cứ rõ ràng.',
        'Quyền lợi của mỗi người luôn đi cùng với trách nhiệm.',
        'Hiểu đúng quy định là cách bảo vệ mình tốt nhất.',
        'Khi còn tranh cãi, hãy để cơ quan có thẩm quyền trả lời.',
        'Bình tĩnh và làm đúng luật luôn là lựa chọn an toàn.',
      ],
    ],
    [
      'sports',
      [
        `Tâm điểm của chúng ta đây rồi: ${SUBJECT}!`,
        'Hãy dõi theo từng khoảnh khắc, đừng rời mắt nhé quý vị!',
        'Tinh thần thể thao nằm ở từng nỗ lực nhỏ nhất!',
        'Mỗi giây trôi qua đều có thể tạo nên khác biệt!',
        'Thắng hay thua, sự cống hiến vẫn xứng đáng một tràng pháo tay!',
        'Đam mê còn cháy thì phía trước vẫn còn những trận hay!',
      ],
    ],
    [
      'sales',
      [
        `Đây là lựa chọn mà bạn có thể cân nhắc: ${SUBJECT}.`,
        'Hãy thử hình dung bạn dùng món này mỗi ngày.',
        'Thiết kế và chất liệu có hợp với nhu cầu của bạn không?',
        'So sánh một chút, bạn sẽ dễ chọn đúng thứ mình cần.',
        'Chọn đúng món mình cần thì dùng lâu vẫn thấy vui.',
        'Nhớ đọc kỹ thông tin sản phẩm rồi hãy đặt hàng nhé.',
      ],
    ],
    [
      'drama',
      [
        `Mọi chuyện bắt đầu từ đây: ${SUBJECT}.`,
        'Điều gì thật sự nằm phía sau những hình ảnh này?',
        'Đừng bỏ qua chi tiết nhỏ, manh mối có thể ở đó.',
        'Từng mảnh ghép một, câu chuyện dần hiện ra rõ hơn.',
        'Có những câu hỏi chỉ thời gian mới trả lời được.',
        'Liệu bạn có còn nhìn câu chuyện này như lúc đầu?',
      ],
    ],
    [
      'lifestyle',
      [
        `Đây là điều mình muốn chia sẻ với bạn: ${SUBJECT}.`,
        'Hãy chậm lại một chút và ngắm nhìn cùng mình nhé.',
        'Những điều nhỏ bé đôi khi lại kể được rất nhiều.',
        'Mỗi người sẽ tìm thấy ở đây một cảm xúc riêng.',
        'Điều giản dị thường ở lại trong ta lâu nhất.',
        'Hãy dành một phút cho mình và những người thân yêu.',
      ],
    ],
  ]),
  hookLines: new Map([
    ['news', `Cùng xem lại diễn biến qua hình ảnh gốc: ${SUBJECT}.`],
    ['humorous', `Ngồi cho vững rồi hãy xem đoạn này nhé: ${SUBJECT}.`],
    ['serious', `Hãy xem trọn vẹn đoạn hình này rồi mới đánh giá: ${SUBJECT}.`],
    ['legal', `Hãy để ý từng chi tiết trong đoạn hình này: ${SUBJECT}.`],
    ['sports', `Mời quý vị nhập cuộc ngay với những hình ảnh này: ${SUBJECT}!`],
    ['sales', `Mời bạn xem tận mắt rồi hãy quyết định: ${SUBJECT}.`],
    ['drama', `Đừng rời mắt, câu chuyện bắt đầu ngay bây giờ: ${SUBJECT}.`],
    ['lifestyle', `Mình cùng ngắm khoảnh khắc này nhé: ${SUBJECT}.`],
  ]),
  leads: ['Nhìn kỹ hơn,', 'Ở góc khác,', 'Trở lại ý chính,', 'Và một lần nữa,'],
  salesBeats: [
    `Mời bạn xem thử món này: ${SUBJECT}.`,
    'Hãy nhìn kỹ thiết kế và từng chi tiết hoàn thiện.',
    'Thử nghĩ xem món này hợp với nhu cầu nào của bạn.',
    'Trước khi đặt hàng, bạn nhớ đọc kỹ mô tả sản phẩm.',
    'Thấy hợp thì bạn chọn ngay, còn phân vân thì cứ hỏi nhé.',
  ],
  // Position 2 gives "Thông tin thêm ở ý 2: ". The space at the end belongs to the text, because
  // the repeated sentence comes right after it. This is a function and not a template with a
  // placeholder, since withSubject fills in nothing but the subject.
  repeatedAt: (position) => `Thông tin thêm ở ý ${position}: `,

  newsTitle: 'Bản tin mới',
  salesTitle: 'SẢN PHẨM ĐÁNG CHÚ Ý HÔM NAY',
  sourceLabel: 'NGUỒN: TỔNG HỢP',
  dateBadge: 'MỚI CẬP NHẬT',
  buyNowLabel: 'MUA NGAY',
  commentaryPrefix: 'BÌNH LUẬN',
  missingLine: 'Mời bạn theo dõi tiếp qua những hình ảnh sau.',
}
