/*
 * Holds the wording of the guide in Vietnamese and English, apart from the components that draw
 * it. Readers of the guide see mode cards, quick steps, tool cards, shortcuts and tips, all of
 * them constant arrays shown in the order written. Nothing is computed here: figures, button names
 * and key names inside the sentences are plain text, so they have to be changed by hand when the
 * studio changes. The types tie only modes and inspector tabs to the rest of the program.
 */
import type { InputSourceMode } from '../../../shared/index.ts'
import type { InspectorTab } from '../../store/index.ts'

/**
 * Vietnamese first, then English, the order in which t takes its arguments when a pair is spread
 * into it. Both halves are strings, so the compiler does not notice a swapped pair; it does reject
 * a pair with one half left out.
 */
type Pair = readonly [vi: string, en: string]

/**
 * One clickable card in the section on modes. The whole card is a single button, so its fields may
 * hold text only; a link or a second button inside it would not be valid.
 */
export interface GuideModeCard {
  /**
   * Does four jobs: it is the React key, picks the icon, is compared with the current mode to mark
   * the open card, and tells leaveFor where to go. Two cards with the same mode would therefore
   * clash.
   */
  mode: InputSourceMode
  /**
   * Small line at the top of the card, next to the badge of the open mode. It carries the card's
   * number as text, as in "Mode 1", so a new order of cards needs new wording here.
   */
  stepBadge: Pair
  /**
   * The English and Vietnamese titles begin with the number too, as in "1." and "2.". Nothing
   * counts the cards, so this number must agree with the one in stepBadge.
   */
  title: Pair
  tagline: Pair
  /**
   * Tells the reader when to choose this mode. Both cards also list the aspect ratios here, so a
   * ratio that is added or dropped has to be changed in four strings: two cards in two languages.
   */
  bestFor: Pair
  /**
   * Looks like a link at the bottom of the card but has no click handler of its own; the click
   * lands on the surrounding button.
   */
  ctaLabel: Pair
  /**
   * Drawn as a ticked list. The Vietnamese half of each line is its React key, so within one card
   * no two lines may have the same Vietnamese text, even if the English differs.
   */
  highlights: readonly Pair[]
}

/** The two ways to a video. */
export const MODE_CARDS: readonly GuideModeCard[] = [
  {
    mode: 'video',
    stepBadge: ['Chức năng 1 · Clip → Bản Tin', 'Mode 1 · Clips → News'],
    title: ['1. Tạo Video Từ Clip Có Sẵn', '1. Video Mode (From Clips)'],
    tagline: [
      'Thêm lời bình, tiêu đề và phụ đề cho clip của bạn',
      'Adds narration, headlines and subtitles to your clips',
    ],
    bestFor: [
      'Chọn khi bạn đã có clip quay sẵn: hiện trường, sản phẩm, phỏng vấn. Khung hình 9:16, 3:4, 1:1, 4:3 và 16:9.',
      'Choose it when you have footage: a scene, a product, an interview. Aspect ratios 9:16, 3:4, 1:1, 4:3 and 16:9.',
    ],
    ctaLabel: ['Mở chế độ Video', 'Open Video Mode'],
    highlights: [
      [
        'Kéo thả clip vào cửa sổ, chọn cả thư mục hoặc dán link video',
        'Drop clips into the window, choose a whole folder or paste links',
      ],
      [
        'Bình luận xuyên suốt clip, hoặc dẫn 1 câu rồi phát tiếng gốc',
        'A commentary over the whole clip, or one sentence and then its own sound',
      ],
      [
        'Làm mờ phụ đề cũ trong clip, tự động hoặc bằng ô bạn vẽ',
        'Blurs old subtitles in the picture, by itself or in boxes that you draw',
      ],
      [
        'Cắt cảnh trên timeline, chọn bố cục, tỉ lệ khung hình và nền',
        'Cut scenes on the timeline and choose layout, aspect ratio and backdrop',
      ],
    ],
  },
  {
    mode: 'article',
    stepBadge: ['Chức năng 2 · Bài Báo / RSS', 'Mode 2 · Articles / RSS'],
    title: ['2. Tạo Video Từ Bài Báo', '2. Articles Mode (News & RSS)'],
    tagline: [
      'Kể lại một bài báo bằng ảnh, giọng đọc và phụ đề',
      'Tells an article in pictures, voice and subtitles',
    ],
    bestFor: [
      'Chọn khi bạn có link bài viết, hoặc muốn tìm tin mới để làm. Khung hình 9:16, 3:4, 1:1, 4:3 và 16:9.',
      'Choose it when you have the link of an article or look for news. Aspect ratios 9:16, 3:4, 1:1, 4:3 and 16:9.',
    ],
    ctaLabel: ['Mở chế độ Bài Báo', 'Open Articles Mode'],
    highlights: [
      [
        'Quét trang tin hoặc RSS theo chủ đề, thời gian và từ khóa',
        'Scans news sites and feeds by topic, period and keyword',
      ],
      [
        'Viết lại bài tiếng nước ngoài và vừa với số giây bạn chọn',
        'Rewrites foreign articles and fits them to the seconds that you choose',
      ],
      [
        'Mỗi câu có ảnh riêng; bạn sửa lời và đổi ảnh trong cửa sổ Kịch bản',
        'Gives each sentence a picture; you change both in the script window',
      ],
      [
        'Chọn bố cục và nền, rồi kéo chữ, nhãn ngay trên khung xem trước',
        'Choose layout and backdrop, then drag texts and badges on the preview',
      ],
    ],
  },
]

/** From nothing to an MP4. The first step leads to the keys. */
export const QUICK_STEPS: readonly { title: Pair; desc: Pair }[] = [
  {
    title: ['Kết nối Gemini API Key', 'Connect Gemini API Key'],
    desc: [
      'Bấm "API Key" ở thanh trên cùng, dán Key và kiểm tra. Chưa có Key thì bỏ qua bước này: kịch bản được viết ngay trên máy.',
      'Click "API Key" in the top bar, paste your key and test it. Without one, skip this step: scripts are then written on your computer.',
    ],
  },
  {
    title: ['Chọn 1 trong 2 Chế Độ Chính', 'Pick 1 of 2 Main Video Modes'],
    desc: [
      'Giữa thanh trên cùng có "Video" cho clip của bạn và "Bài Báo" cho link bài viết.',
      'In the middle of the top bar: "Video" for your own clips, "Articles" for the links of texts.',
    ],
  },
  {
    title: ['Nhập nguồn, Thời lượng & Giọng đọc', 'Add Source, Duration & Voice'],
    desc: [
      'Thêm bài hoặc clip ở cột trái và chọn thời lượng. Ở cột phải, chọn giọng, tốc độ, nhạc, rồi khung và nền.',
      'Add an article or a clip at the left and choose the length. At the right, choose voice, speed and music, then layout and backdrop.',
    ],
  },
  {
    title: ['Xem trước & Xuất MP4 (720P–2K)', 'Preview & Export MP4 (720P–2K)'],
    desc: [
      'Bấm "Tạo Kịch Bản & Voice", xem thử bằng phím Space, chọn chất lượng rồi bấm "Xuất đang chọn" hoặc "Xuất tất cả".',
      'Click "Build Script & Voice", watch it with Space, choose the quality, then click "Export Selected" or "Export All".',
    ],
  },
]

/**
 * One card on tools that both modes share. It is built like a mode card but points to a tab of the
 * inspector instead of a mode.
 */
export interface GuideToolCard {
  /**
   * Tells the cards apart where the tab can't: the first and the third card both name the audio
   * tab. Keep it unique.
   */
  id: string
  /**
   * Typed as InspectorTab, so renaming a tab in the store shows up here as a compile error. The
   * tab names quoted inside the items, such as "Text & Logo", have no such check.
   */
  tab: InspectorTab
  title: Pair
  subtitle: Pair
  /**
   * Whole sentences with facts about the studio. The "50 pieces of music", for example, is not
   * counted from the library, so the text has to follow when the library grows.
   */
  items: readonly Pair[]
}

/** What both modes share, by the inspector's tabs. */
export const TOOL_CARDS: readonly GuideToolCard[] = [
  {
    id: 'shared_voice_dict_bgm',
    tab: 'audio',
    title: ['Giọng Đọc AI, Từ Điển Phát Âm & Nhạc Nền', 'AI Voices, Pronunciation Dict & BGM'],
    subtitle: ['Những gì người xem nghe thấy', 'What your viewers hear'],
    items: [
      [
        'Giọng Edge, CPU và GPU nằm cạnh nhau. Thẻ nào chưa dùng được sẽ ghi lý do.',
        'Edge, CPU and GPU voices stand side by side. A card that is not ready says why.',
      ],
      [
        'Từ điển dạy giọng đọc đúng tên riêng, từ viết tắt và từ tiếng nước ngoài.',
        'The dictionary teaches the voices names, abbreviations and foreign words.',
      ],
      [
        'Thư viện có 50 bản nhạc nền; âm lượng chỉnh bằng một thanh trượt.',
        'The library holds 50 pieces of music; one slider sets how loud they are.',
      ],
    ],
  },
  {
    id: 'shared_subtitles_branding',
    tab: 'graphics',
    title: ['Phụ Đề Karaoke, Thương Hiệu & Tinh Chỉnh', 'Karaoke Subtitles, Branding & Fine-Tuning'],
    subtitle: ['Những gì người xem đọc', 'What your viewers read'],
    items: [
      [
        'Phụ đề sáng lên theo từng chữ được đọc và tránh vùng nút bấm của mạng xã hội.',
        'Subtitles light up word by word and keep clear of the buttons of social networks.',
      ],
      [
        'Tab "3. Chữ & Logo" đặt tên kênh, ngày, nguồn, tiêu đề cảnh và dải chữ chạy.',
        'The tab "Text & Logo" holds channel, date, source, headlines and the ticker.',
      ],
      [
        'Tab "2. Khung & Nền" chỉnh cách đặt hình và chuyển động của từng cảnh.',
        'The second tab sets how each scene is framed and how its picture moves.',
      ],
    ],
  },
  {
    id: 'shared_gpu_themes_presets',
    tab: 'audio',
    title: ['Xuất GPU 720P–2K, Giao Diện 3 Màu & Lưu Phiên', '720P–2K GPU Export, 3 Themes & Session Save'],
    subtitle: ['Những gì máy lo thay bạn', 'What the computer takes care of'],
    items: [
      [
        'Tự dùng bộ mã hóa của card đồ họa khi có; chọn 720P, 1080P hoặc 2K.',
        "Uses the graphics card's encoder where there is one; choose 720P, 1080P or 2K.",
      ],
      [
        'Giao diện Sáng, Kem và Tối đổi bằng ba chấm tròn ở thanh trên cùng.',
        'Light, cream and dark themes: the three dots in the top bar.',
      ],
      [
        'Mỗi chế độ giữ dự án riêng và mở lại đúng như lúc bạn đóng.',
        'Each mode keeps its own project and opens again just as you left it.',
      ],
    ],
  },
]

/** Keys of the window; the places that serve them are the stage, the timeline and the frame. */
export const LUMETRA_GUIDE_SHORTCUTS: readonly { keys: string; desc: Pair }[] = [
  { keys: 'Space', desc: ['Phát / Tạm dừng video xem trước', 'Play / Pause preview video'] },
  {
    keys: 'S / Ctrl+B',
    desc: ['Cắt đôi phân cảnh tại vị trí đầu phát Timeline', 'Split active scene at Timeline playhead'],
  },
  {
    keys: '[  /  ]',
    desc: [
      'Cắt nhanh điểm đầu / điểm cuối phân cảnh đang chọn',
      'Trim start / end edge of active scene to playhead',
    ],
  },
  { keys: 'Alt + ←/→', desc: ['Chuyển nhanh sang phân cảnh trước / sau', 'Jump to previous / next scene'] },
  {
    keys: '+ / - / Ctrl+0',
    desc: ['Phóng to / Thu nhỏ / Đặt lại khung xem trước', 'Zoom in / out / reset preview stage'],
  },
  { keys: 'Ctrl+Z / Y', desc: ['Hoàn tác / Làm lại thao tác vừa chỉnh', 'Undo / Redo recent studio edits'] },
]

/**
 * Longer advice, one pair for each tip, with no title or id. The tips quote buttons by their label
 * in the same language, such as "Kiểm tra tất cả" in one half and "Test All" in the other.
 * Renaming a button therefore means changing both halves here, or the reader will look for a label
 * that is gone. The 45 seconds in the first tip are only an example and set nothing.
 */
export const LUMETRA_GUIDE_TIPS: readonly Pair[] = [
  [
    'Dán một bài tiếng Anh, chọn 45 giây: có Gemini Key, bạn nhận được lời đọc tiếng Việt vừa thời lượng. Hãy đọc lại tên riêng và con số trước khi xuất.',
    'Paste an English article and choose 45 seconds: with a Gemini key you get a narration in your language that fits. Read names and figures again before you export.',
  ],
  [
    'Bấm thẳng vào chữ hoặc nhãn trên khung xem trước để mở đúng chỗ chỉnh, hoặc kéo nó sang vị trí mới. Bật "Khung MXH" để thấy nút bấm của mạng xã hội sẽ che chỗ nào.',
    'Click a text or badge on the preview to open its settings, or drag it somewhere else. Switch "Social Frame" on to see what the buttons of a network will cover.',
  ],
  [
    'Làm việc lâu buổi tối, hãy thử giao diện Kem ở ba chấm tròn trên cùng. Nghe thấy từ nào đọc sai thì thêm ngay vào "Từ điển", lần sau sẽ đọc đúng.',
    'For a long evening, try the cream theme with the three dots at the top. When a word sounds wrong, put it into "Dict" at once, and it is right from then on.',
  ],
  [
    'Nếu AI ngừng viết giữa chừng, mở "API Key" và bấm "Kiểm tra tất cả" để biết Key nào hết lượt. Cần thêm chỗ cho khung xem trước, hãy thu gọn hai cột bên bằng mũi tên.',
    'When the AI stops writing, open "API Key" and click "Test All" to see which key is used up. For a larger preview, fold both side panels with their arrows.',
  ],
]
