/*
 * Holds the hand-written facts about the programs as plain data, with the type that each entry
 * must satisfy. Nothing is computed here, and the only import is a type, which leaves no trace at
 * run time. The interface works with the flatter EcosystemAppRow, where a pair of texts is two
 * fields and a size is one string. Entries are told apart by id, so an id must occur once.
 * Optional fields are left out where they don't apply: a missing second size means no macOS
 * version, and a missing `featured` means an ordinary program.
 */
import type { StoreCategoryId } from './app-row.ts'

/**
 * Vietnamese first, English second. The names vi and en are only labels for the reader: both
 * places are strings, so the compiler accepts two swapped texts, and the interface would then show
 * each in the wrong language. What it does catch is a missing or a third text. Keeping both
 * languages in one tuple means that a text can't be added in one language and forgotten in the
 * other. The `readonly` forbids changing an entry in place through this type.
 */
type Pair = readonly [vi: string, en: string]

/** What the maker writes about a program; links, pictures and labels follow from it. */
export interface AppData {
  /** Also names its pictures, its page and its download folder. */
  id: string
  /**
   * One string and no Pair, because a program is called the same in both languages; the row type
   * has a single name as well. In the interface the name is a heading, the label of the details
   * button and the text for the logo in a list. It also weighs most in a search: filterStoreApps
   * takes the first group of texts that holds the query, and the name is group 0. A query of 'ocr'
   * is in both the name and the subtitle of 'text-reader', and the search stops at 0, ahead of
   * programs that have it only in later texts.
   */
  name: string
  /**
   * Exactly one of the three real categories; 'all' and 'macos' are views and the type refuses
   * them here. The list has twelve entries in 'media', five in 'social' and one in 'marketing'.
   * This also steers the related programs: for 'post-planner' the other social ones fill the limit
   * of three, while 'seo-writer' has no neighbour and gets the first three of the other
   * categories. A new category needs its id in StoreCategoryId and a line in VIEWS of
   * app-queries.ts; without that line its programs would show up only under 'all'.
   */
  category: StoreCategoryId
  /** Place and line of a featured program. */
  featured?: readonly [order: number, vi: string, en: string]
  /**
   * Written with its leading 'v' and three numbers, as in 'v1.8.0', so whoever displays it must
   * not put another 'v' before it. It is text and must not be ordered as text: 'v1.10.0' would
   * come before 'v1.9.1', because '1' is less than '9' at the first character that differs.
   */
  version: string
  /**
   * Day, month and year as DD/MM/YYYY, the form that formatStoreDate can read. '18/05/2026' gives
   * month 5, so EN_MONTHS[4], and becomes 'May 18, 2026' in English. '2026-05-18' doesn't match
   * the pattern and would appear unchanged in both languages. Take care with the order:
   * '05/18/2026' has no month 18 and stays as written, but '03/07/2026' in place of '07/03/2026'
   * is a valid date too and would turn into 'Jul 3, 2026' without any warning. The entries are not
   * sorted by this date.
   */
  updatedAt: string
  /** Megabytes for Windows, and for macOS where there is a version. */
  size: readonly [windows: number, mac?: number]
  /**
   * Set only for 'livestream-desk'; where it is left out it is undefined, which counts as false.
   * It says nothing about macOS, which depends on the second size: that same entry has the one
   * size 156. It is no view of the catalogue either, since isIn knows only 'all', 'macos' and the
   * categories. The row type has no field of this name, so components that take rows can't read it
   * directly.
   */
  runsOnServers?: boolean
  /**
   * The short line under the name, on cards, in lists and in the head of the details. List and
   * card cut it when space runs out, so the words that matter belong at its start. In a search it
   * is the second group, place 1: 'podcast' is not in the name of 'voice-lab' but is in its
   * subtitle, so that program is found there, behind those that carry the word in their names.
   */
  subtitle: Pair
  /**
   * The pitch of a sentence or so. A full card prints it, a compact card leaves it out, and the
   * button under a row or card has it in its tooltip after the subtitle. The details dialog
   * doesn't print it, so a fact that must be seen there belongs in the overview or the highlights.
   * A search looks at it in the third group, place 2, together with the labels of the category.
   */
  tagline: Pair
  /**
   * The longer paragraph that the details show under their quick overview; in the row type it is
   * called quickOverview and quickOverviewEn. It is put into a single paragraph element as plain
   * text, so line breaks would shrink to spaces and markup would be shown letter by letter. In a
   * search it belongs to the last group, place 3, with the platform and the highlights. The word
   * 'Monday' in the overview of 'channel-insights' is enough to find that program, but behind
   * matches in a name, subtitle or tagline.
   */
  overview: Pair
  /**
   * A list of pairs, while the row type has two separate lists, one for each language; pairs keep
   * the two equally long and in step. The order counts, because the details number the lines as
   * they come, '01' to '05' for the five that each entry has now. The type doesn't demand five: a
   * sixth would become '06', and an empty list would leave the heading with nothing under it.
   * Within one program no two lines of the same language may be equal, since the text itself is
   * the React key.
   */
  highlights: readonly Pair[]
}

/** The maker's programs, this one first. */
export const APP_DATA: readonly AppData[] = [
  {
    id: 'lumetra',
    name: 'Lumetra PRO',
    category: 'media',
    featured: [1, 'DỰNG BẢN TIN TỰ ĐỘNG • XUẤT THẲNG MP4', 'AUTOMATIC NEWS VIDEOS • STRAIGHT TO MP4'],
    version: 'v1.0.2',
    updatedAt: '26/11/2026',
    size: [78, 78],
    subtitle: [
      'Biến bài báo và clip thành video ngắn có lời đọc',
      'Turns articles and clips into short narrated videos',
    ],
    tagline: [
      'Dán link bài báo hoặc thả clip vào: Lumetra viết kịch bản, đọc thành tiếng, ghép hình, chèn phụ đề và xuất file MP4 để đăng ngay.',
      'Paste an article or drop in clips: Lumetra writes the script, speaks it, lays out the pictures with subtitles and exports a finished MP4.',
    ],
    overview: [
      'Lumetra dành cho người làm tin tức, video review và bán hàng mỗi ngày. Bạn chọn nguồn, thời lượng và giọng đọc; phần mềm lo kịch bản, hình ảnh, nhạc nền và phụ đề chạy theo từng chữ. Mọi thứ đều sửa được trước khi xuất, và công việc đang làm được lưu lại liên tục.',
      'Lumetra is for people who make news, review and sales videos every day. You choose the source, the length and the voice; it takes care of script, pictures, music and word-timed subtitles. Everything can be changed before the export, and your work is saved all the time.',
    ],
    highlights: [
      [
        'Viết kịch bản từ một link bài báo, một clip hoặc đoạn chữ bạn tự nhập',
        'Writes scripts from an article link, from a clip or from text that you type yourself',
      ],
      [
        'Giọng đọc tiếng Việt tự nhiên, đọc đúng số, ngày tháng và từ viết tắt',
        'Natural Vietnamese voices that read numbers, dates and abbreviations correctly',
      ],
      [
        'Phụ đề chạy theo từng chữ, tiêu đề và dải tin chuẩn phong cách bản tin',
        'Word-timed subtitles, headlines and tickers in the style of a real news programme',
      ],
      [
        'Năm tỉ lệ khung hình cho điện thoại, mạng xã hội và màn hình máy tính',
        'Five aspect ratios for phones, social networks and computer screens',
      ],
      [
        'Xuất MP4 đến 2K bằng card đồ họa, kèm file phụ đề SRT bên cạnh',
        'Exports MP4 files up to 2K on the graphics card, with an SRT file beside them',
      ],
    ],
  },
  {
    id: 'dubbing',
    name: 'Vantorelisk Dubbing',
    category: 'media',
    featured: [2, 'LỒNG TIẾNG ĐA NGÔN NGỮ • KHỚP TỪNG CÂU', 'DUBBING IN MANY LANGUAGES • IN TIME'],
    version: 'v2.3.1',
    updatedAt: '07/03/2026',
    size: [142, 128],
    subtitle: [
      'Lồng tiếng video sang nhiều ngôn ngữ, khớp từng câu nói',
      'Dubs videos into other languages, sentence by sentence',
    ],
    tagline: [
      'Đưa vào một video tiếng nước ngoài và nhận lại bản lồng tiếng Việt khớp thời gian, giữ nguyên nhạc nền và tiếng động của cảnh gốc.',
      'Bring in a video in a foreign language and get it back dubbed and in time, with the music and the sounds of the original kept.',
    ],
    overview: [
      'Phần mềm nghe lời thoại, dịch từng câu rồi đọc lại bằng giọng bạn chọn. Bạn sửa bản dịch ngay bên cạnh hình ảnh, đổi giọng cho từng nhân vật và nghe thử trước khi xuất. Nhạc nền được tách riêng nên bản lồng tiếng vẫn giữ không khí của video gốc.',
      'It listens to the dialogue, translates every sentence and speaks it with the voice you choose. You correct the translation right beside the picture, give each person a voice of their own and listen before you export. The music is kept apart, so the mood stays.',
    ],
    highlights: [
      [
        'Nhận dạng lời thoại và chia câu tự động theo từng người nói',
        'Recognises the dialogue and divides it by the people who speak',
      ],
      [
        'Bản dịch hiện song song với câu gốc để bạn đối chiếu và sửa nhanh',
        'Shows each translation beside its original, so that you can compare and correct',
      ],
      [
        'Tự chỉnh tốc độ đọc để câu dịch dài vẫn vừa với cảnh quay',
        'Adjusts the speed so that a longer translation still fits into its scene',
      ],
      [
        'Tách riêng lời nói khỏi nhạc nền và tiếng động của video gốc',
        'Separates speech from the music and the sounds of the original video',
      ],
      [
        'Xuất video lồng tiếng cùng phụ đề hai ngôn ngữ trong một lần',
        'Exports the dubbed video together with subtitles in both languages',
      ],
    ],
  },
  {
    id: 'batch-edit',
    name: 'Vantorelisk Batch Edit',
    category: 'media',
    featured: [3, 'DỰNG HÀNG LOẠT BẰNG GPU • MỘT LẦN BẤM', 'BATCH EDITING ON THE GPU • ONE CLICK'],
    version: 'v1.8.0',
    updatedAt: '18/05/2026',
    size: [96],
    subtitle: [
      'Cắt, ghép và chỉnh hàng trăm clip cùng một lúc bằng GPU',
      'Cuts, joins and corrects hundreds of clips at the same time',
    ],
    tagline: [
      'Đặt quy tắc một lần rồi để máy làm: cắt đầu đuôi, đổi khung hình, chỉnh màu, chèn logo và xuất cả thư mục clip trong khi bạn nghỉ.',
      'Set the rules once and let the computer work: trim, reframe, correct colours, add a logo and export a whole folder while you rest.',
    ],
    overview: [
      'Khi có hàng trăm clip cần xử lý giống nhau, bạn chỉ việc chỉnh một clip mẫu. Phần mềm áp dụng cùng các bước đó cho cả thư mục, chạy song song trên card đồ họa và báo rõ clip nào lỗi vì sao. File gốc không bao giờ bị ghi đè, nên bạn có thể làm lại bất cứ lúc nào.',
      'When hundreds of clips need the same treatment, you edit just one of them. The program repeats your steps on the whole folder, works on several clips at a time and tells you which one failed and why. The originals are never overwritten.',
    ],
    highlights: [
      [
        'Chỉnh một clip mẫu rồi áp dụng cho cả thư mục chỉ với một lần bấm',
        'Edit one clip as the model and apply it to the whole folder with one click',
      ],
      [
        'Đổi khung ngang sang khung dọc, luôn giữ chủ thể ở giữa hình',
        'Turns wide pictures into upright ones and keeps the subject in the middle',
      ],
      [
        'Cân bằng màu sắc và âm lượng giữa các clip quay từ nhiều máy',
        'Evens out colours and loudness between clips from different cameras',
      ],
      [
        'Chạy song song trên card đồ họa, tạm dừng và làm tiếp khi cần',
        'Works in parallel on the graphics card; you can pause it and go on later',
      ],
      [
        'Báo cáo cuối lượt cho biết clip nào xong, clip nào lỗi và lý do',
        'A report at the end says which clips are done, which failed, and the reason',
      ],
    ],
  },
  {
    id: 'downloader',
    name: 'Vantorelisk Downloader',
    category: 'media',
    featured: [4, 'TẢI VIDEO GỐC ĐẾN 4K • THEO DANH SÁCH', 'ORIGINAL VIDEOS UP TO 4K • BY THE LIST'],
    version: 'v3.1.4',
    updatedAt: '02/09/2026',
    size: [64.5, 58],
    subtitle: [
      'Tải video gốc bạn có quyền dùng theo cả danh sách link',
      'Downloads videos that you may use, a whole list at a time',
    ],
    tagline: [
      'Dán cả danh sách link, chọn chất lượng và thư mục: phần mềm tải lần lượt, đặt tên gọn gàng và làm tiếp từ chỗ dở khi mạng bị ngắt.',
      'Paste a list of links, choose quality and folder: it downloads one after the other, names the files neatly and goes on after a break.',
    ],
    overview: [
      'Dành cho người cần nhiều clip nguồn sạch để dựng video. Bạn dán link từ kênh của mình hoặc từ nguồn đã được phép, phần mềm lấy bản có chất lượng tốt nhất cùng phụ đề và ghi lại nguồn của từng file. Danh sách đã tải được nhớ lại để không tải trùng hai lần.',
      'For everybody who needs many clean source clips. You paste links from your own channel or from sources that allow it, and the program fetches the best version with its subtitles and notes where each file came from. What was downloaded before is not fetched twice.',
    ],
    highlights: [
      [
        'Nhận nhiều link một lúc, kể cả link của cả một danh sách phát',
        'Takes many links at once, also those of a whole playlist or channel',
      ],
      [
        'Chọn chất lượng đến 4K hoặc chỉ lấy phần âm thanh để lồng tiếng',
        'Choose a quality up to 4K, or take only the sound when you need no picture',
      ],
      [
        'Tải tiếp từ chỗ dở sau khi mất mạng hoặc tắt máy giữa chừng',
        'Goes on where it stopped after a lost connection or a shutdown',
      ],
      [
        'Lưu kèm phụ đề, tên kênh và địa chỉ nguồn để bạn ghi công đầy đủ',
        'Keeps subtitles, channel name and address, so that you can give full credit',
      ],
      [
        'Mở thẳng thư mục đã tải trong Lumetra để dựng video ngay',
        'Opens the finished folder in Lumetra, ready to be made into a video',
      ],
    ],
  },
  {
    id: 'ai-film',
    name: 'Vantorelisk AI Film',
    category: 'media',
    featured: [5, 'TỪ Ý TƯỞNG ĐẾN PHIM NGẮN • GIỮ NHÂN VẬT', 'FROM IDEA TO SHORT FILM • SAME FACES'],
    version: 'v1.4.2',
    updatedAt: '21/08/2026',
    size: [188],
    subtitle: [
      'Làm phim ngắn bằng AI với nhân vật giữ nguyên gương mặt',
      'Makes short AI films whose characters keep their faces',
    ],
    tagline: [
      'Kể câu chuyện bằng vài dòng chữ: phần mềm chia cảnh, vẽ từng khung hình, giữ nhân vật nhất quán và ghép thành một phim ngắn có tiếng.',
      'Tell your story in a few lines: it divides it into shots, draws every picture, keeps the characters alike and joins them into a short film.',
    ],
    overview: [
      'Bạn mô tả câu chuyện và các nhân vật, phần mềm đề xuất danh sách cảnh quay. Mỗi cảnh có thể vẽ lại riêng mà không ảnh hưởng đến cảnh khác. Gương mặt và trang phục được giữ nguyên từ đầu đến cuối, phù hợp cho phim kể chuyện, quảng cáo và bài giảng.',
      'You describe the story and its characters, and the program suggests a list of shots. Each shot can be drawn again without touching the others. Faces and clothes stay the same from beginning to end, which suits stories, advertisements and lessons.',
    ],
    highlights: [
      [
        'Chia câu chuyện thành bảng phân cảnh mà bạn kéo thả để sắp xếp',
        'Turns the story into a storyboard that you arrange by dragging',
      ],
      [
        'Giữ gương mặt, trang phục và bối cảnh thống nhất qua mọi cảnh',
        'Keeps faces, clothes and places the same through all the shots',
      ],
      [
        'Vẽ lại riêng từng cảnh cho đến khi vừa ý, không mất cảnh khác',
        'Draws a single shot again until you like it, without losing any other',
      ],
      [
        'Thêm chuyển động máy quay như lia, tiến gần hoặc lùi xa cho từng cảnh',
        'Adds camera movements such as pans and zooms to each of the shots',
      ],
      [
        'Ghép lời thoại, nhạc nền và tiếng động rồi xuất thành phim hoàn chỉnh',
        'Adds dialogue, music and sounds and exports everything as one film',
      ],
    ],
  },
  {
    id: 'voice-lab',
    name: 'Vantorelisk Voice',
    category: 'media',
    version: 'v2.0.5',
    updatedAt: '14/06/2026',
    size: [210.5, 196],
    subtitle: [
      'Đọc văn bản dài thành giọng nói tự nhiên cho sách và podcast',
      'Reads long texts aloud for audiobooks and podcasts',
    ],
    tagline: [
      'Đưa vào cả một cuốn sách hay một bài giảng và nhận lại từng chương âm thanh rõ ràng, đúng ngắt nghỉ, với giọng đọc bạn đã chọn.',
      'Bring in a whole book or a lecture and get clear recordings back, chapter by chapter, with the right pauses and in the voice you chose.',
    ],
    overview: [
      'Phần mềm đọc được văn bản dài hàng trăm trang mà giọng không đổi giữa chừng. Bạn gán giọng khác nhau cho người kể và các nhân vật, đánh dấu chỗ cần nhấn mạnh và sửa cách đọc của tên riêng. Giọng của chính bạn cũng dùng được sau khi thu âm một đoạn mẫu ngắn.',
      'It reads hundreds of pages in a voice that stays the same. You give the narrator and the characters different voices, mark what is to be stressed and correct how names are read. You can also use your own voice after recording a short sample.',
    ],
    highlights: [
      [
        'Đọc cả cuốn sách theo chương, giữ âm sắc ổn định từ đầu đến cuối',
        'Reads whole books by chapters, in the same tone from the first to the last',
      ],
      [
        'Gán giọng riêng cho người dẫn chuyện và từng nhân vật trong truyện',
        'Gives the narrator and each character of the story a voice of their own',
      ],
      [
        'Dùng giọng của chính bạn sau khi thu một đoạn mẫu và xác nhận đồng ý',
        'Uses your own voice after a short recording and your written consent',
      ],
      [
        'Từ điển phát âm cho tên riêng, thuật ngữ và từ tiếng nước ngoài',
        'A pronunciation dictionary for names, technical terms and foreign words',
      ],
      [
        'Xuất file theo chương kèm mục lục cho các ứng dụng nghe sách',
        'Exports a file for each chapter, with a table of contents for players',
      ],
    ],
  },
  {
    id: 'karaoke-maker',
    name: 'Vantorelisk Karaoke',
    category: 'media',
    version: 'v1.6.3',
    updatedAt: '30/04/2026',
    size: [88, 81.5],
    subtitle: [
      'Làm video karaoke có lời chạy theo nhạc trong vài phút',
      'Makes karaoke videos with lyrics that follow the music',
    ],
    tagline: [
      'Chọn một bài hát bạn được phép dùng, dán lời vào: phần mềm tách giọng hát, canh lời theo từng chữ và xuất video karaoke hoàn chỉnh.',
      'Choose a song that you may use and paste its lyrics: it takes the singing out, times every word and exports a finished karaoke video.',
    ],
    overview: [
      'Thay vì gõ nhịp cho từng chữ, bạn để phần mềm nghe bài hát và tự canh lời. Chỗ nào lệch thì kéo lại trên sóng âm thanh. Có sẵn nhiều kiểu chữ và hình nền, màu riêng cho song ca nam nữ, cùng chức năng nâng hoặc hạ tông cho vừa giọng người hát.',
      'You no longer tap the beat for every word: the program listens to the song and times the lyrics itself. What is off, you drag into place on the sound wave. There are many styles and backgrounds, colours for duets, and a switch that makes the song higher or lower.',
    ],
    highlights: [
      [
        'Tách giọng hát khỏi nhạc nền để có bản nhạc không lời rõ ràng',
        'Separates the singing from the music for a clean instrumental version',
      ],
      [
        'Tự canh thời gian cho từng chữ, chỉnh lại bằng cách kéo trên sóng âm',
        'Times every word by itself; you correct it by dragging on the sound wave',
      ],
      [
        'Màu chữ riêng cho giọng nam, giọng nữ và những đoạn hát chung',
        'Separate colours for the male part, the female part and the chorus',
      ],
      [
        'Nâng hoặc hạ tông bài hát mà không làm thay đổi tốc độ của nhạc',
        'Makes a song higher or lower without changing the speed of the music',
      ],
      [
        'Nhiều hình nền chuyển động và kiểu chữ dễ đọc trên màn hình lớn',
        'Many moving backgrounds, and letters that are easy to read on big screens',
      ],
    ],
  },
  {
    id: 'photo-desk',
    name: 'Vantorelisk Photo',
    category: 'media',
    version: 'v2.2.0',
    updatedAt: '11/07/2026',
    size: [118, 109],
    subtitle: [
      'Xóa nền, làm nét và chỉnh ảnh sản phẩm hàng loạt',
      'Cuts out, sharpens and corrects product photos in one go',
    ],
    tagline: [
      'Thả vào cả thư mục ảnh sản phẩm: phần mềm xóa nền, cân sáng, làm nét và đặt mọi ảnh vào cùng một khung để gian hàng trông chuyên nghiệp.',
      'Drop in a folder of product photos: it removes backgrounds, evens out the light and puts every image into the same frame for your shop.',
    ],
    overview: [
      'Ảnh chụp vội bằng điện thoại vẫn có thể dùng cho gian hàng. Phần mềm tìm sản phẩm trong ảnh, tách khỏi nền và đặt lên phông màu hoặc bối cảnh bạn chọn. Các bước chỉnh được lưu thành mẫu, lần sau chỉ cần thả ảnh vào là có kết quả giống hệt.',
      'Photos taken quickly with a phone can still be used in a shop. The program finds the product, cuts it out and places it on a colour or in a scene of your choice. Your steps are kept as a template, so that the next image looks exactly like the last.',
    ],
    highlights: [
      [
        'Tách sản phẩm khỏi nền, giữ được cả chi tiết nhỏ như tóc và sợi vải',
        'Cuts products out and keeps fine details such as hair and threads',
      ],
      [
        'Làm nét và phóng to những ảnh nhỏ để in ấn hoặc đưa vào video',
        'Sharpens and enlarges small images for printing or for use in a video',
      ],
      [
        'Cân sáng và màu để ảnh chụp nhiều ngày vẫn trông cùng một bộ',
        'Evens out light and colours, so that photos of different days match',
      ],
      [
        'Đặt ảnh vào khung đúng kích thước của từng sàn thương mại',
        'Fits every image into the exact frame that each marketplace asks for',
      ],
      [
        'Lưu các bước chỉnh thành mẫu để dùng lại cho những lần sau',
        'Keeps your steps as a template that you use again for the next photos',
      ],
    ],
  },
  {
    id: 'script-writer',
    name: 'Vantorelisk Script',
    category: 'media',
    version: 'v1.2.7',
    updatedAt: '25/02/2026',
    size: [52],
    subtitle: [
      'Viết và sắp xếp kịch bản video theo cảnh, có đồng hồ thời lượng',
      'Writes video scripts by scenes and counts their length',
    ],
    tagline: [
      'Từ một ý tưởng đến bảng kịch bản đầy đủ: lời đọc, hình cần quay và thời lượng từng cảnh nằm cạnh nhau, sẵn sàng để quay hoặc dựng.',
      'From an idea to a full script: narration, the pictures to film and the length of each scene stand side by side, ready for the shoot.',
    ],
    overview: [
      'Mỗi cảnh là một dòng gồm lời đọc, mô tả hình và ghi chú. Phần mềm đếm thời lượng khi bạn gõ, gợi ý cách mở đầu và nhắc những chỗ dài dòng. Kịch bản xong có thể in ra cho người quay, hoặc chuyển thẳng sang Lumetra để đọc thành tiếng và dựng hình.',
      'Each scene is one line with narration, picture and remarks. The program counts the seconds while you type, suggests openings and points to what is too long. A finished script can be printed for the crew or handed to Lumetra, which speaks it and lays out the pictures.',
    ],
    highlights: [
      [
        'Bảng kịch bản theo cảnh với lời đọc, hình cần quay và ghi chú',
        'A table of scenes with narration, pictures to film and remarks',
      ],
      [
        'Đồng hồ thời lượng được cập nhật ngay trong lúc bạn gõ từng câu',
        'A clock that shows the length of the video while you type each sentence',
      ],
      [
        'Gợi ý nhiều câu mở đầu và lời kết theo giọng văn của bạn',
        'Suggests several openings and endings in the style that you write in',
      ],
      [
        'Lưu mọi phiên bản để bạn so sánh và quay lại bản cũ khi cần',
        'Keeps every version, so that you can compare and return to an older one',
      ],
      [
        'In kịch bản cho đoàn quay hoặc chuyển thẳng sang Lumetra',
        'Prints the script for the crew or hands it over to Lumetra directly',
      ],
    ],
  },
  {
    id: 'text-reader',
    name: 'Vantorelisk OCR',
    category: 'media',
    version: 'v1.9.1',
    updatedAt: '09/01/2026',
    size: [134],
    subtitle: [
      'Đọc chữ trong ảnh, bản quét và video thành văn bản (OCR)',
      'Reads the text in pictures, scans and videos (OCR)',
    ],
    tagline: [
      'Chụp một trang sách, quét một hợp đồng hoặc mở một video có chữ: phần mềm nhận ra tiếng Việt có dấu và trả lại văn bản sửa được.',
      'Take a photo of a page, scan a contract or open a video with captions: it recognises the words and gives you text that you can edit.',
    ],
    overview: [
      'Phần mềm nhận dạng chữ in và chữ viết rõ ràng bằng tiếng Việt cùng nhiều ngôn ngữ khác. Bảng biểu giữ nguyên cột, trang hai cột được đọc đúng thứ tự. Toàn bộ quá trình diễn ra trên máy của bạn, nên giấy tờ riêng tư không bị gửi đi đâu cả.',
      'It recognises printed text and clear handwriting in Vietnamese and many other languages. Tables keep their columns, and pages in two columns are read in the right order. Everything happens on your own computer, so private papers are never sent anywhere.',
    ],
    highlights: [
      [
        'Nhận dạng tiếng Việt đầy đủ dấu, kể cả ảnh chụp hơi nghiêng',
        'Recognises Vietnamese with all its marks, also in slightly tilted photos',
      ],
      [
        'Giữ nguyên các cột của bảng biểu khi chuyển sang trang tính',
        'Keeps the columns of tables when they are turned into a spreadsheet',
      ],
      [
        'Lấy phụ đề gắn cứng trong video ra thành file có mốc thời gian',
        'Turns captions that are part of a video into a file with time marks',
      ],
      [
        'Xử lý cả thư mục bản quét và ghép thành một tài liệu duy nhất',
        'Reads a whole folder of scans and joins them into a single document',
      ],
      [
        'Chạy hoàn toàn trên máy của bạn và không cần kết nối mạng',
        'Works entirely on your own computer and needs no network connection',
      ],
    ],
  },
  {
    id: 'music-maker',
    name: 'Vantorelisk Music',
    category: 'media',
    version: 'v1.1.9',
    updatedAt: '16/10/2026',
    size: [226],
    subtitle: [
      'Soạn nhạc nền vừa khít thời lượng và không khí của video',
      'Composes background music that fits the length of a video',
    ],
    tagline: [
      'Chọn không khí, nhịp độ và thời lượng: phần mềm soạn một bản nhạc mới dành riêng cho video của bạn, kết thúc đúng lúc hình dừng lại.',
      'Choose the mood, the pace and the length: it composes a new piece just for your video, which ends at the moment when the picture does.',
    ],
    overview: [
      'Không còn phải cắt bản nhạc có sẵn cho vừa video. Bạn đặt các mốc cao trào trên dòng thời gian, phần mềm soạn nhạc đi theo những mốc đó. Từng nhạc cụ có thể bật tắt hoặc đổi riêng, và bản nhạc xuất ra thuộc về bạn, dùng được cho mục đích thương mại.',
      'You no longer cut finished music to fit. You set the high points on a timeline, and the program composes a piece that follows them. Each instrument can be switched off or exchanged, and the result is yours to use, in commercial videos too.',
    ],
    highlights: [
      [
        'Soạn nhạc đúng thời lượng, có mở đầu và kết thúc trọn vẹn',
        'Composes to the exact length, with a real beginning and a real ending',
      ],
      [
        'Đặt các mốc cao trào để nhạc dâng lên đúng lúc hình ảnh cần',
        'Lets you mark the high points, so that the music rises with the picture',
      ],
      [
        'Bật tắt hoặc đổi từng nhạc cụ mà không phải soạn lại cả bài',
        'Switches instruments on, off or to others without composing anew',
      ],
      [
        'Tự hạ âm lượng nhạc nền ở những đoạn có người nói trong video',
        'Makes the music softer by itself wherever somebody speaks in the video',
      ],
      [
        'Bản nhạc xuất ra dùng được cho cả video thương mại của bạn',
        'You may use the finished music in all your videos, commercial ones too',
      ],
    ],
  },
  {
    id: 'cover-maker',
    name: 'Vantorelisk Cover',
    category: 'media',
    version: 'v1.5.5',
    updatedAt: '28/03/2026',
    size: [74],
    subtitle: [
      'Thiết kế ảnh bìa video rõ chữ trên màn hình điện thoại',
      'Designs video covers that are easy to read on a phone',
    ],
    tagline: [
      'Lấy khung hình đẹp nhất từ video, thêm tiêu đề và xem thử ở kích thước thật trên điện thoại trước khi đăng, chỉ trong một phút.',
      'Take the best picture of your video, add a title and see it at the size of a real phone before you publish, all within a minute.',
    ],
    overview: [
      'Phần mềm xem qua video và đề xuất những khung hình rõ nét, có biểu cảm. Bạn chọn một mẫu chữ, phần mềm tự tránh gương mặt và phần bị nút bấm che khuất. Cùng một thiết kế được xuất ra mọi kích thước mà các nền tảng đang yêu cầu, không phải làm lại.',
      'The program looks through your video and suggests pictures that are sharp and expressive. You choose a style for the title, which keeps clear of faces and of the buttons that platforms lay over a cover. One design is exported in every size that you need.',
    ],
    highlights: [
      [
        'Đề xuất những khung hình rõ nét và có biểu cảm nhất trong video',
        'Suggests the sharpest and most expressive pictures of a video',
      ],
      [
        'Chữ luôn tự tránh gương mặt và vùng bị các nút bấm che khuất',
        'Keeps the title clear of faces and of the buttons of each platform',
      ],
      [
        'Xem thử ảnh bìa ở kích thước thật trên màn hình điện thoại',
        'Shows the cover at the size that it really has on a phone screen',
      ],
      [
        'Lưu màu sắc, kiểu chữ và logo của kênh thành một mẫu riêng',
        'Keeps the colours, letters and logo of your channel as a template',
      ],
      [
        'Xuất cùng một thiết kế ra mọi kích thước chỉ với một lần bấm',
        'Exports the same design in all the sizes you need with one click',
      ],
    ],
  },
  {
    id: 'post-planner',
    name: 'Vantorelisk Planner',
    category: 'social',
    featured: [6, 'LÊN LỊCH ĐĂNG TIKTOK • XEM CẢ THÁNG', 'TIKTOK POSTS ON SCHEDULE • MONTH VIEW'],
    version: 'v2.7.0',
    updatedAt: '05/10/2026',
    size: [83, 76],
    subtitle: [
      'Lên lịch bài đăng TikTok và xem kế hoạch của cả tháng',
      'Plans your TikTok posts and shows you the whole month',
    ],
    tagline: [
      'Xếp video vào lịch, viết mô tả và để phần mềm đăng đúng giờ qua kết nối chính thức của TikTok, không cần thức khuya chờ đăng bài.',
      'Put your videos on a calendar, write their captions and have them posted on time through the official connection of TikTok.',
    ],
    overview: [
      'Lịch tháng cho bạn thấy ngày nào còn trống và chủ đề nào đã lặp lại. Mỗi bài có mô tả, hashtag và ảnh bìa riêng, được kiểm tra theo quy định của nền tảng trước khi đăng. Nếu một bài không đăng được, bạn nhận thông báo cùng lý do để xử lý ngay.',
      'The month view shows which days are still free and which topics repeat. Every post has its caption, hashtags and cover, and is checked against the rules of the platform first. If a post fails, you are told at once and learn the reason.',
    ],
    highlights: [
      [
        'Kéo thả video vào lịch tháng để đổi ngày đăng trong một giây',
        'Drag a video to another day of the month to change when it is posted',
      ],
      [
        'Đăng bài qua kết nối chính thức, đúng quy định của nền tảng',
        'Posts through the official connection, within the rules of the platform',
      ],
      [
        'Gợi ý khung giờ dựa trên lúc người theo dõi của bạn hay xem',
        'Suggests times at which the people who follow you usually watch',
      ],
      [
        'Soạn sẵn mô tả và bộ hashtag để dùng lại cho từng chủ đề',
        'Keeps captions and sets of hashtags that you use again for each topic',
      ],
      [
        'Quản lý lịch của nhiều kênh mà bạn sở hữu trong một cửa sổ',
        'Shows the calendars of all the channels that you own in one window',
      ],
    ],
  },
  {
    id: 'page-groups',
    name: 'Vantorelisk Groups',
    category: 'social',
    version: 'v1.3.8',
    updatedAt: '19/06/2026',
    size: [91, 84.5],
    subtitle: [
      'Quản lý bài viết của các trang và nhóm mà bạn phụ trách',
      'Looks after the posts of the pages and groups you run',
    ],
    tagline: [
      'Mọi trang và nhóm bạn quản trị nằm trong một danh sách: soạn bài một lần, chỉnh cho từng nơi, duyệt bài chờ và trả lời thành viên.',
      'All the pages and groups that you run are in one list: write a post once, adapt it to each place, approve waiting posts and reply.',
    ],
    overview: [
      'Người quản trị nhiều cộng đồng thường mất cả buổi để mở từng trang. Phần mềm gom bài chờ duyệt, câu hỏi mới và lịch đăng vào một chỗ. Mỗi nhóm giữ nội quy riêng, phần mềm nhắc bạn ngay khi một bài viết không hợp với nội quy của nhóm đó.',
      'Whoever runs several communities loses hours opening one page after the other. The program gathers waiting posts, new questions and the schedule in one place. Every group keeps its own rules, and you are reminded when a post does not fit them.',
    ],
    highlights: [
      [
        'Một danh sách cho mọi trang và nhóm mà bạn là quản trị viên',
        'One list for all the pages and groups of which you are an administrator',
      ],
      [
        'Duyệt nhanh các bài đang chờ, với lý do từ chối được soạn sẵn',
        'Approves waiting posts quickly, with prepared reasons for a refusal',
      ],
      [
        'Soạn một bài rồi chỉnh lời văn cho phù hợp từng cộng đồng',
        'Write a post once and adapt its words to each of your communities',
      ],
      [
        'Nhắc khi nội dung không hợp với nội quy riêng của một nhóm',
        'Reminds you when something does not fit the rules of one of the groups',
      ],
      [
        'Chia việc cho đồng nghiệp và xem ai đã trả lời thành viên nào',
        'Shares the work with colleagues and shows who has answered whom',
      ],
    ],
  },
  {
    id: 'livestream-desk',
    name: 'Vantorelisk Live',
    category: 'social',
    version: 'v1.7.4',
    updatedAt: '12/08/2026',
    size: [156],
    runsOnServers: true,
    subtitle: [
      'Phát trực tiếp và phát lại video theo lịch từ máy chủ',
      'Streams live and by schedule, from a computer or server',
    ],
    tagline: [
      'Chuẩn bị cảnh, chữ và sản phẩm trước giờ phát; khi lên sóng bạn chỉ cần bấm để đổi cảnh, còn phần mềm lo đường truyền ổn định.',
      'Prepare scenes, captions and products beforehand; on air you only click to change the scene, while it keeps the connection stable.',
    ],
    overview: [
      'Phần mềm dành cho người bán hàng trực tiếp và kênh phát theo lịch. Bạn sắp sẵn các cảnh, bảng giá và video xen giữa, rồi phát từ máy tính hoặc từ máy chủ riêng. Video phát lại luôn được ghi rõ là phát lại, đúng yêu cầu của các nền tảng.',
      'For people who sell live and for channels with a schedule. You arrange scenes, prices and clips beforehand and stream from your computer or your own server. Videos that are shown again are always marked as such, as the platforms ask for it.',
    ],
    highlights: [
      [
        'Đổi cảnh, hiện giá và giới thiệu sản phẩm chỉ với một phím bấm',
        'Changes scenes, shows prices and presents products with a single key',
      ],
      [
        'Tự nối lại khi đường truyền chập chờn mà không mất phiên phát',
        'Connects again after a weak moment without ending the broadcast',
      ],
      [
        'Phát theo lịch từ máy chủ riêng, không cần mở máy tính cả đêm',
        'Streams by schedule from your server, with your own computer switched off',
      ],
      [
        'Ghi lại toàn bộ buổi phát để cắt thành các video ngắn sau đó',
        'Records the whole broadcast, so that you can cut short videos from it',
      ],
      [
        'Luôn hiện nhãn phát lại đối với những nội dung đã quay sẵn',
        'Always shows a label on parts of the broadcast that were recorded before',
      ],
    ],
  },
  {
    id: 'comment-desk',
    name: 'Vantorelisk Comments',
    category: 'social',
    version: 'v1.4.0',
    updatedAt: '23/09/2026',
    size: [58.5, 54],
    subtitle: [
      'Gom bình luận từ mọi kênh vào một hộp thư để trả lời',
      'Gathers the comments of all your channels in one inbox',
    ],
    tagline: [
      'Không bỏ sót câu hỏi nào của khách: bình luận mới từ các kênh của bạn nằm trong một hộp thư, được xếp theo mức độ cần trả lời.',
      'No question gets lost: new comments from all your channels lie in one inbox, and those that need an answer soonest come first.',
    ],
    overview: [
      'Phần mềm nhận ra câu hỏi, lời khen và khiếu nại để bạn trả lời đúng thứ tự. Câu trả lời soạn sẵn luôn chờ bạn đọc lại trước khi gửi, nên mỗi khách đều nhận được lời của người thật. Bình luận xúc phạm có thể ẩn theo quy tắc do bạn đặt ra.',
      'It tells questions, praise and complaints apart, so that you answer in the right order. Prepared answers wait until you have read them, so that every customer hears from a real person. Insulting comments can be hidden by rules that you set.',
    ],
    highlights: [
      [
        'Một hộp thư chung cho bình luận từ mọi kênh mà bạn quản lý',
        'One inbox for the comments of all the channels that you look after',
      ],
      [
        'Xếp câu hỏi mua hàng và khiếu nại lên trước để trả lời sớm',
        'Puts questions from buyers and complaints first, to be answered soon',
      ],
      [
        'Soạn sẵn câu trả lời và chỉ gửi đi sau khi bạn đã đọc lại',
        'Prepares answers and sends them only after you have read them yourself',
      ],
      [
        'Ẩn lời xúc phạm và đường link lạ theo quy tắc của riêng bạn',
        'Hides insults and strange links by the rules that you have set yourself',
      ],
      [
        'Thống kê những câu hỏi lặp lại để bạn làm video giải đáp',
        'Counts the questions that come again, as ideas for your next videos',
      ],
    ],
  },
  {
    id: 'channel-insights',
    name: 'Vantorelisk Insights',
    category: 'social',
    version: 'v2.1.2',
    updatedAt: '31/07/2026',
    size: [67, 62],
    subtitle: [
      'Thống kê dễ hiểu về lượt xem và người theo dõi của kênh',
      'Clear statistics about the views of your own channels',
    ],
    tagline: [
      'Biết video nào giữ chân người xem và vì sao: số liệu chính thức từ các kênh của bạn được giải thích bằng những câu ngắn, dễ hiểu.',
      'Learn which videos keep their viewers, and why: the official figures of your channels are explained in short and simple sentences.',
    ],
    overview: [
      'Thay cho những bảng số khó đọc, phần mềm trả lời các câu hỏi quen thuộc: hôm nay nên đăng gì, phút nào người xem rời đi, chủ đề nào đang lên. Báo cáo tuần được gửi vào sáng thứ hai và có thể xuất thành trang trình bày cho khách hàng.',
      'In place of tables, it answers everyday questions: what to publish today, at which minute people leave, which topic is growing. A weekly report comes every Monday morning and can also be exported as slides for your customers.',
    ],
    highlights: [
      [
        'Chỉ rõ giây nào người xem rời đi và cảnh nào giữ chân họ',
        'Shows at which second people leave and which scene makes them stay',
      ],
      [
        'So sánh tất cả các kênh của bạn trên cùng một thang đo dễ hiểu',
        'Compares all your channels on the same scale, in a way easy to grasp',
      ],
      [
        'Báo cáo tuần bằng lời, kèm ba việc nên làm trong tuần tới',
        'A weekly report in words, with three things to do in the next week',
      ],
      [
        'Cảnh báo khi lượt xem tăng hoặc giảm khác với thường ngày',
        'Tells you when the number of views rises or falls more than usual',
      ],
      [
        'Xuất số liệu thành trang trình bày có logo để gửi khách hàng',
        'Exports the figures as slides with your logo, ready for customers',
      ],
    ],
  },
  {
    id: 'seo-writer',
    name: 'Vantorelisk SEO Writer',
    category: 'marketing',
    version: 'v1.8.6',
    updatedAt: '04/05/2026',
    size: [71],
    subtitle: [
      'Viết bài chuẩn SEO từ video và tài liệu có sẵn của bạn',
      'Writes SEO articles from your own videos and documents',
    ],
    tagline: [
      'Biến mỗi video thành một bài viết đầy đủ cho trang web: có dàn ý, tiêu đề, hình minh họa và nguồn, để người tìm kiếm thấy bạn.',
      'Turns every video into a full article for your website, with an outline, headings, pictures and sources, so that people find you.',
    ],
    overview: [
      'Phần mềm bắt đầu từ nội dung của chính bạn, không sao chép bài của người khác. Nó gợi ý câu hỏi mà người đọc đang tìm, dựng dàn ý, viết bản nháp và đánh dấu chỗ cần dẫn nguồn. Bạn sửa lại bài theo ý mình rồi đăng thẳng lên trang web của bạn.',
      'It begins with your own material and copies nobody. It suggests questions that readers search for, builds an outline, writes a draft and marks what still needs a source. You edit the article and publish it on your website from here.',
    ],
    highlights: [
      [
        'Dựng bài từ lời thoại của video hoặc từ tài liệu của bạn',
        'Builds articles from the words of a video or from your documents',
      ],
      [
        'Gợi ý những câu hỏi mà người đọc thật sự đang tìm kiếm trên mạng',
        'Suggests the questions that readers really search for at the moment',
      ],
      [
        'Đánh dấu số liệu và nhận định còn thiếu nguồn trước khi đăng',
        'Marks figures and statements that lack a source before you publish',
      ],
      [
        'Kiểm tra tiêu đề, mô tả và liên kết theo danh sách rõ ràng',
        'Checks headings, descriptions and links against a clear list',
      ],
      [
        'Đăng thẳng lên trang web của bạn, kèm video gốc trong bài',
        'Publishes to your own website, with the original video in the article',
      ],
    ],
  },
]
