/**
 * Keeps the wording of the terms in Vietnamese and English as plain data. The dialog picks one
 * entry by the interface language, puts its notice into a warning box and draws a numbered card
 * for each section below it. The record type asks for both languages, so leaving one out fails to
 * compile. It does not compare them, though: both now have four sections in the same order, and a
 * change to one needs its counterpart in the other by hand. The version that the dialog shows is a
 * separate constant, LEGAL_TERMS_VERSION, which does not follow from these texts.
 */
interface Terms {
  /**
   * Drawn beside the warning icon, above the sections and before as well as after acceptance.
   * React puts it out as text, so tags or Markdown signs in it would appear as typed. It is
   * required: a language without it does not compile, while an empty one would leave a box with
   * nothing but the icon.
   */
  notice: string
  /**
   * The order counts, because the dialog makes the numbers from the places: index 0 becomes `1. `
   * before its heading. A heading therefore carries no number of its own, and moving a section
   * renumbers those around it. The heading is also the React key of its card, so no two in one
   * language may be the same. `readonly` guards the array against adding and sorting, but not the
   * two strings inside an entry.
   */
  sections: readonly { heading: string; body: string }[]
}

/** The terms of use. Whoever changes them gives them a new version, so that everybody is asked again. */
export const LEGAL_TERMS: Readonly<Record<'vi' | 'en', Terms>> = {
  vi: {
    notice:
      'Chỉ dùng văn bản, hình ảnh, cảnh quay và giọng nói mà bạn sở hữu hoặc được phép dùng hợp pháp. Bạn chịu toàn bộ trách nhiệm pháp lý về các video mà bạn xuất ra và đăng lên.',
    sections: [
      {
        heading: 'Lumetra là công cụ dựng video trên máy của bạn',
        body: 'Lumetra giúp bạn viết kịch bản, lồng tiếng, dựng hình và xuất video ngay trên máy tính. Bài báo, nguồn tin, hình ảnh, video và mẫu giọng đều do bạn chọn và đưa vào. Nhà phát hành không lưu giữ, không kiểm duyệt và không cấp phép cho những nội dung đó. Kịch bản do máy viết có thể sai tên, sai số liệu hoặc thiếu ý, vì vậy hãy đọc lại và đối chiếu với nguồn trước khi đăng.',
      },
      {
        heading: 'Bạn phải có quyền dùng mọi nội dung trong video',
        body: 'Bạn tự chịu trách nhiệm có quyền sở hữu hoặc giấy phép bằng văn bản cho từng đoạn văn, tấm ảnh, đoạn phim và âm thanh mà bạn dùng. Ghi tên nguồn không có nghĩa là đã được phép. Bạn cam kết tuân thủ Luật Sở hữu trí tuệ, Luật Báo chí của Việt Nam và quy định của nền tảng nơi bạn đăng video. Khi chưa chắc chắn, hãy hỏi chủ sở hữu hoặc chọn nội dung khác.',
      },
      {
        heading: 'Dùng AI trung thực và có sự đồng ý',
        body: 'Không nhân bản giọng nói của người khác khi họ chưa đồng ý rõ ràng. Không trình bày kênh của bạn theo cách khiến người xem tưởng đó là đài truyền hình hay cơ quan báo chí chính thức. Khi bạn nhập Gemini API Key của mình, nội dung cần viết kịch bản được gửi đến Google, và bạn tự chịu trách nhiệm theo điều khoản của Google AI Studio. Nếu không muốn gửi gì ra ngoài, hãy chọn chế độ Offline trong phần cài đặt Key.',
      },
      {
        heading: 'Giấy phép của những thành phần đi kèm',
        body: 'Phông chữ đi kèm dùng giấy phép SIL Open Font License 1.1. Các thư viện và biểu tượng của giao diện dùng giấy phép MIT và ISC. Nhạc nền và hiệu ứng âm thanh được soạn riêng cho Lumetra: bạn được dùng trong mọi video, kể cả video thương mại, không phải trả phí và không cần ghi nguồn. Những chương trình mà bộ cài tải thêm, như ffmpeg và các bộ giọng đọc, giữ giấy phép riêng của chúng. Danh sách đầy đủ nằm trong tệp THIRD-PARTY-NOTICES.txt.',
      },
    ],
  },
  en: {
    notice:
      'Use only text, pictures, footage and voices that you own or may lawfully use. You bear the whole legal responsibility for the videos that you export and publish.',
    sections: [
      {
        heading: 'Lumetra is a video tool on your own computer',
        body: 'Lumetra helps you write scripts, voice them, lay out the pictures and export videos on your own computer. You choose and bring in every article, feed, picture, video and voice sample. The publisher does not host, check or license any of it. A script written by a machine can get names and figures wrong or leave something out, so read it again and compare it with its source before you publish.',
      },
      {
        heading: 'You need the rights to everything in your video',
        body: 'You alone are responsible for owning, or having written permission for, every text, picture, video and sound that you use. Naming the source is not a permission. You agree to follow the intellectual-property and press laws of Vietnam and the rules of the platform on which you publish. When you are not sure, ask the owner or choose something else.',
      },
      {
        heading: 'Use AI honestly and with consent',
        body: "Do not clone another person's voice without their clear consent. Do not present your channel so that viewers take it for an official broadcaster or news agency. When you enter your own Gemini API key, the material for your scripts is sent to Google, and you are responsible for it under the terms of Google AI Studio. If you want nothing to leave your computer, choose the Offline mode in the key settings.",
      },
      {
        heading: 'Licences of what comes with the studio',
        body: 'The fonts that come with the studio are under the SIL Open Font License 1.1. The libraries and icons of its interface are under the MIT and ISC licences. The music and the sound effects were composed for Lumetra: you may use them in any video, commercial ones too, without a fee or a credit. Programs that the set-up adds, such as ffmpeg and the voices, keep their own licences. THIRD-PARTY-NOTICES.txt has the full list.',
      },
    ],
  },
}
