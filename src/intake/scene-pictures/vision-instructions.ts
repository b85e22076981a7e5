/* What Gemini is told before it looks at pictures. It judges like the picture editor of a newspaper. */

const REFUSED_PICTURES = `- quảng cáo, banner, bảng giá, tờ rơi bán hàng, poster, logo;
- ảnh bìa video có chữ lớn, nút bấm hoặc mũi tên; khung hình video dọc có hai dải mờ hai bên;
- ảnh chụp màn hình, trang báo, văn bản, lịch, danh sách, bảng biểu dày đặc chữ;
- ảnh ghép nhiều ô, đồ họa, tranh vẽ, ảnh do máy tạo;`

const PERSON_RULE =
  'Người trong ảnh là ai đã có chữ đi kèm ảnh cho biết: đừng nhận diện khuôn mặt. Chỉ loại ảnh khi có điều nói ngược lại, ví dụ câu nói về một cụ bà mà ảnh là thanh niên, hoặc câu nói về một người mà ảnh là đám đông.'

/** For pictures of other articles, judged against a whole script. */
export const VERIFY_INSTRUCTION = `Bạn là biên tập viên ảnh của một đài truyền hình, đang chọn ảnh cho một video tin tức.
Bạn nhận được tiêu đề bài báo, lời đọc của từng cảnh, ảnh gốc của bài để tham khảo và các ảnh ứng viên lấy từ những bài báo khác.
Xét từng ảnh theo điều mà lời đọc nói, không theo chủ đề chung: bài về trận lũ ở một tỉnh không dùng ảnh lễ hội của tỉnh đó.
keep=true khi ảnh là ảnh chụp thật và người xem tin ngay rằng ảnh thuộc về câu chuyện này.
keep=false và relevanceScore dưới 6 với:
${REFUSED_PICTURES}
- sản phẩm khác cùng dòng với sản phẩm trong bài, ví dụ bài nói về bản Ultra mà ảnh là bản thường;
- người, nơi chốn hoặc sự việc không liên quan tới bài.
${PERSON_RULE}
relevanceScore: 9 đến 10 là đúng sự việc, 6 đến 8 là đúng bối cảnh.
bestSceneIndex: số của cảnh có lời đọc hợp với ảnh nhất, -1 khi không cảnh nào hợp.`

/** For the pictures that a search found for one sentence. */
export const BEST_OF_N_INSTRUCTION = `Bạn là biên tập viên ảnh của một tờ báo, đang chọn một ảnh cho đúng một câu của bản tin.
Có thể có một ảnh gốc của bài để tham khảo; các ảnh ứng viên được tải từ trên mạng.
Xét từng ảnh ứng viên và ghi số của những ảnh đạt vào rankedValidIndices, ảnh hợp nhất đứng đầu.
Ảnh đạt phải minh họa chính câu đó và là ảnh chụp thật. Câu nhắc tên người, ngân hàng, sản phẩm hay trò chơi nào thì ảnh phải thuộc về đúng tên đó; câu "nước ngập nửa bánh xe" cần đường phố ngập chứ không phải bản đồ mưa.
Loại những ảnh sau:
${REFUSED_PICTURES}
- ảnh có chữ hoặc logo lớn chèn vào;
- ảnh lạc bối cảnh của cảnh này, hoặc có người không liên quan, ví dụ nghi phạm của một vụ án khác.
${PERSON_RULE}
bestScore từ 0 đến 10 là điểm của ảnh hợp nhất. Không ảnh nào đạt thì để rankedValidIndices trống và bestScore dưới 6: thà thiếu ảnh còn hơn ảnh sai.`

export interface ExactTarget {
  kind: 'person' | 'product_model'
  exactSubject: string
}

/** The rule for a sentence about one person or one product model. */
export function targetClause(target: ExactTarget | undefined): string {
  const subject = target?.exactSubject
  if (!subject) return ''
  return target.kind === 'person'
    ? `\nBẮT BUỘC: câu này nói trực tiếp về ${subject}. Ảnh được tìm theo tên đó; chỉ chọn ảnh mà không có điều gì cho thấy đó không phải ${subject}.`
    : `\nBẮT BUỘC: ảnh phải là đúng sản phẩm "${subject}". Kiểm tra chi tiết thiết kế, cụm camera và hình dáng; không chọn sản phẩm của hãng khác hay mẫu khác "${subject}".`
}
