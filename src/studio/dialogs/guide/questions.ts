/*
 * Supplies the questions and answers of the guide as one constant list, with both languages side
 * by side in each entry. The texts are built once, when the module loads, and the language is
 * picked later: the list component passes the Vietnamese and the English string to t while it
 * renders. The order of the array is the order on the screen, and its length feeds the counts in
 * the dialog's header and above the questions. The two addresses are put together first, because
 * the last entry needs them in both of its answers.
 */
import { MAKER_DOMAIN } from '../../../shared/index.ts'

/**
 * All five fields are required, so an entry that lacks a translation does not compile. That is as
 * far as the type goes: an empty text, a repeated id or two languages in the wrong fields would
 * pass, since each field is a plain string. The list is typed as a readonly array, which keeps
 * other modules from adding, removing or sorting entries through it. The fields themselves are not
 * readonly, so treat an entry as fixed by convention; a changed text would not make the component
 * render again.
 */
export interface GuideQaItem {
  /**
   * Must be unique, because it is both the React key of the row and the member of the set of
   * opened answers. If two of the 15 entries shared an id, they would open and fold together, and
   * the set could reach 14 at most, so the button would never offer to collapse all. The number
   * inside the id is not what the reader sees: the list counts positions, so an entry moved from
   * the end to the front is shown as 01 whatever its id says. Opened ids are kept in component
   * state and not in the store.
   */
  id: string
  /**
   * The question in Vietnamese, handed to t as its first argument, with the English one second.
   * Both are strings, so the compiler does not notice when they are swapped; the reader would
   * simply get the other language. It becomes the heading of the fold, after a number of two
   * digits such as 07, and is drawn as it stands. Unlike an answer it does not pass through
   * renderQaAnswerText, so write it as plain text and leave the number out.
   */
  qVi: string
  /**
   * The answer in Vietnamese. It goes through renderQaAnswerText and lands inside a single p
   * element, which is why an answer has to stay one paragraph: a p cannot hold further paragraphs
   * or lists. It quotes the labels of buttons and tabs as the Vietnamese interface words them, for
   * instance "Xuất tất cả". Nothing ties these quotes to the controls, so a renamed button has to
   * be renamed here by hand. The same goes for figures written out in the text, such as the range
   * from 15 to 240 seconds.
   */
  aVi: string
  /**
   * The question in English. It need not be a word for word translation: the sixth entry names the
   * tab by its label in Vietnamese and calls it the second inspector tab in English. What has to
   * agree is the meaning, because id, position and opened state belong to the entry and not to a
   * language. When the interface switches language, an answer that is open stays open and only its
   * words change.
   */
  qEn: string
  /**
   * The answer in English, with the labels of the English interface, so "Tải & Thêm Bài" in the
   * Vietnamese text is "Fetch & Add Article" here. File names can differ too: the seventh entry
   * points to README.vi.md in one language and README.md in the other. A change of fact has to be
   * made in both answers, as nothing compares them. Answers that contain an address are written
   * with backticks; in the single quotes used elsewhere, a placeholder would appear as literal
   * text.
   */
  aEn: string
}

/**
 * Has to stand above the list. The list's strings are built while the module loads, and reading a
 * const before its own line has run throws an error that would stop the whole guide from loading.
 * MAKER_DOMAIN must be a bare host name, because the scheme is put before it and the path, with
 * its slash, after it; a domain with its own scheme would end up with two. Both answers of the
 * last entry set a closing bracket right after this address, so it has to remain readable next to
 * one.
 */
const CLIP_TOOL_URL = `https://${MAKER_DOMAIN}/cong-cu/downloader`
/**
 * Built like the address above and under the same conditions, from the same domain, so a move to
 * another domain is one change in the shared constant. The path is written out here and has to be
 * changed by hand if the page moves. Both answers of the last entry end with this address and a
 * full stop directly behind it. Whatever picks addresses out of an answer must therefore leave
 * that full stop outside.
 */
const HELP_URL = `https://${MAKER_DOMAIN}/lien-he`

/** What people ask, in the order in which it is shown. An answer is one paragraph. */
export const LUMETRA_GUIDE_QA_ITEMS: readonly GuideQaItem[] = [
  {
    id: 'qa_01_two_modes_diff',
    qVi: 'Chế độ Video và chế độ Bài Báo khác nhau thế nào, tôi nên chọn cái nào?',
    aVi: 'Chọn "Bài Báo" khi bạn có một bài viết và cần video kể lại bài đó: Lumetra lấy chữ và ảnh của bài, viết kịch bản, đọc thành tiếng rồi ghép mỗi câu với một ảnh. Chọn "Video" khi bạn đã có clip: Lumetra viết lời bình cho clip, hoặc dẫn một câu rồi phát clip với tiếng gốc. Mỗi chế độ có danh sách và dự án riêng, nên bạn đổi qua lại mà không mất gì.',
    qEn: 'How do the Video and Articles modes differ, and which one should I choose?',
    aEn: 'Choose "Articles" when you have a text and want a video that tells it: Lumetra takes the words and the photos of the article, writes a script, speaks it and gives each sentence a picture. Choose "Video" when you have a clip: Lumetra writes a commentary for it, or says one sentence and then plays the clip with its own sound. Each mode has a list and a project of its own, so you can switch without losing anything.',
  },
  {
    id: 'qa_02_article_rss_workflow',
    qVi: 'Làm một video từ bài báo gồm những bước nào, từ link đến file MP4?',
    aVi: 'Dán link vào ô "Thêm từ nguồn khác" rồi bấm "Tải & Thêm Bài". Chọn thời lượng bên dưới và giọng đọc ở tab 1, sau đó bấm "Tạo Kịch Bản & Voice". Khi xong, cửa sổ kịch bản mở ra để bạn đọc lại và sửa từng câu. Nếu ô "Tự tìm đủ ảnh khớp từng câu kịch bản" đang bật, câu nào thiếu ảnh sẽ được tìm thêm ảnh. Xem thử bằng nút "Phát", rồi bấm "Xuất đang chọn" để có file MP4.',
    qEn: 'What are the steps from the link of an article to a finished MP4 file?',
    aEn: 'Paste the link into "Add from Custom Sources" and click "Fetch & Add Article". Choose the length below it and the voice in tab 1, then click "Build Script & Voice". When it is done, the script window opens, so that you can read every sentence again and change it. With the tick for matching photos switched on, sentences without a picture get one from the web. Watch the result with "Play", then click "Export Selected" for the MP4.',
  },
  {
    id: 'qa_03_international_news_scanner',
    qVi: 'Trình quét tin có sẵn những nguồn quốc tế nào, và có dịch sang tiếng Việt không?',
    aVi: 'Bấm "Nhập RSS / Quét Trang Web (Lọc Chủ Đề)" trong chế độ Bài Báo. Có sẵn mười báo quốc tế như CNBC, NPR, France 24, DW, Al Jazeera và TechCrunch, cùng mười nguồn có giấy phép mở như NASA, NOAA và Global Voices. Bạn lọc theo chủ đề, khung thời gian, số lượng và từ khóa, hoặc nhập địa chỉ trang bất kỳ rồi bấm "Lưu nguồn" để dùng lại. Bài tiếng nước ngoài được viết lại bằng tiếng Việt khi có Gemini Key.',
    qEn: 'Which international sources does the news scanner know, and does it translate?',
    aEn: 'Click "RSS & Web Importer (Filter Topics)" in the Articles mode. Ten international outlets are there, among them CNBC, NPR, France 24, DW, Al Jazeera and TechCrunch, and ten sources with an open licence such as NASA, NOAA and Global Voices. You filter by topic, period, number and keyword, or enter any other site and keep it with "Save". With a Gemini key, articles in other languages become scripts in the language of your narration.',
  },
  {
    id: 'qa_04_duration_control',
    qVi: 'Tôi chọn độ dài của video ở đâu, và vì sao kết quả lệch vài giây?',
    aVi: 'Trong chế độ Bài Báo, chọn "Full tin", 30, 45, 60 hoặc 90 giây dưới ô dán link, hoặc gõ số giây bạn muốn từ 15 đến 240. "Full tin" kể trọn bài, dài ngắn tùy bài. Kịch bản được viết vừa với số giây đó, còn độ dài thật là độ dài của giọng đọc nên có thể lệch vài giây. Muốn sát hơn, hãy sửa một câu hoặc đổi "Tốc độ đọc" ở tab 1 rồi tạo lại giọng.',
    qEn: 'Where do I set the length of a video, and why is it a few seconds off?',
    aEn: 'In the Articles mode, choose "Full News", 30, 45, 60 or 90 seconds below the field for links, or type a number from 15 to 240. "Full News" tells the whole article, however long that takes. The script is written to fit the seconds, but the real length is that of the spoken voice, so it can be a little off. To come closer, change a sentence or the reading speed in tab 1 and voice it again.',
  },
  {
    id: 'qa_05_video_mode_audio_delogo',
    qVi: 'Làm sao giữ tiếng gốc của clip và che phụ đề hoặc logo có sẵn trong hình?',
    aVi: 'Trong chế độ Video, chọn "2. Dẫn 1 câu + Phát gốc": Lumetra đọc một câu mở đầu, sau đó clip phát trọn với tiếng gốc. Phụ đề gắn cứng trong clip được tự làm mờ khi bật ô "Auto OCR" ở tab 1. Chỗ nào còn sót, bấm "Làm mờ chữ cũ" phía trên khung hình rồi kéo một ô lên vùng cần che, cho "Cảnh này" hoặc "Toàn video". Dấu X đỏ chỉ xuất hiện trên cảnh mà kịch bản đánh dấu là việc không nên làm theo.',
    qEn: 'How do I keep the sound of a clip and cover subtitles that are part of its picture?',
    aEn: 'In the Video mode choose "2. 1-Line Hook + Orig": Lumetra speaks one opening sentence, and then the clip plays to its end with its own sound. Subtitles that are part of the picture are blurred while "Auto OCR" in tab 1 is ticked. What it misses, you cover yourself: click "Blur Old Text" above the stage and draw a box, for "This Scene" or the "Whole Video". A red X appears only on scenes that the script marks as things nobody should imitate.',
  },
  {
    id: 'qa_06_layouts_and_backdrops',
    qVi: 'Tab "2. Khung & Nền" dùng để làm gì, và đổi bố cục có mất công đã sửa không?',
    aVi: 'Tab này quyết định video trông ra sao. Ở trên là các bố cục bản tin, mỗi thẻ có hình thu nhỏ để bạn hình dung. Ở dưới, bạn chọn cách đặt ảnh hoặc clip vào khung, chuyển động của hình và nền phía sau. Bố cục mới áp dụng cho mọi cảnh ngay lập tức, còn lời đọc, ảnh và giọng bạn đã chọn vẫn giữ nguyên. Không ưng thì bấm Ctrl+Z. Năm tỉ lệ khung hình nằm phía trên khung xem trước.',
    qEn: 'What is the second inspector tab for, and does a new layout cost me my changes?',
    aEn: 'This tab decides what the video looks like. At the top are the layouts for news, each with a small picture of itself. Below, you choose how a photo or clip sits in its frame, how it moves and what lies behind it. A new layout is used for all scenes at once, while narration, pictures and the voice that you chose stay as they are. If you do not like it, press Ctrl+Z. The five aspect ratios stand above the preview.',
  },
  {
    id: 'qa_07_voices_pronunciation_dict',
    qVi: 'Có những giọng đọc nào, và làm gì khi giọng đọc sai một từ?',
    aVi: 'Có ba nhóm ở tab 1: "Giọng Edge" đọc nhiều thứ tiếng và cần mạng, "Giọng CPU" đọc tiếng Việt ngay trên máy, "Giọng GPU" cần card đồ họa mạnh. Nhóm nào chưa sẵn sàng sẽ ghi lý do trên thẻ. File README.vi.md trong thư mục Lumetra chỉ cách cài giọng tự nhiên. Bạn nghe thử từng giọng, chỉnh "Tốc độ đọc", hoặc nhân bản giọng của mình từ một đoạn ghi 6–10 giây. Khi một từ bị đọc sai, mở "Từ điển" ở thanh trên cùng, gõ từ gốc và cách đọc, xem câu thử bên cạnh rồi lưu. Chỉ những câu có từ đó cần tạo lại giọng.',
    qEn: 'Which voices are there, and what do I do when one says a word wrongly?',
    aEn: 'There are three groups in tab 1: "Edge Voice" speaks many languages and needs a network, "CPU Voice" speaks Vietnamese on your own computer, and "GPU Voice" needs a strong graphics card. A group that is not ready says why. README.md in the folder of Lumetra tells how to install natural voices. Listen to a voice before you choose it, set its speed, or clone your own from a recording of 6–10 seconds. When a word sounds wrong, open "Dict" in the top bar, type the word and how it is read, and save. Only the lines with that word are voiced again.',
  },
  {
    id: 'qa_08_api_cost',
    qVi: 'Dùng Lumetra có tốn tiền API không, và không có Key thì làm được gì?',
    aVi: 'Lumetra không bán và không thu tiền API. Khi bạn dán Gemini Key của mình vào "API Key", Google tính theo gói của bạn; nhiều người chỉ dùng hết hạn mức miễn phí. Không có Key, hoặc khi bạn chọn "Offline Cục Bộ" trong cùng cửa sổ, kịch bản được viết bằng bộ mẫu trên máy: nhanh và miễn phí, nhưng bám sát câu chữ của bài và không dịch. Giọng CPU, phụ đề và xuất MP4 không cần Key.',
    qEn: 'Does Lumetra cost anything for the API, and what can I do without a key?',
    aEn: 'Lumetra neither sells nor charges for any API. When you paste your own Gemini key under "API Key", Google counts it by your plan; for many people the free quota is enough. Without a key, or with "Local Offline" chosen in the same window, scripts are written by rules on your computer: fast and free, but close to the words of the article and not translated. CPU voices, subtitles and the export need no key.',
  },
  {
    id: 'qa_09_gpu_and_pc_specs',
    qVi: 'Máy của tôi không có card đồ họa rời thì có dùng được không?',
    aVi: 'Dùng được. Lumetra tự tìm bộ mã hóa nhanh nhất của máy, và khi không có card đồ họa thì dùng bộ xử lý: video vẫn như nhau, chỉ xuất lâu hơn. Máy có 4 nhân, 8 GB RAM và vài GB ổ đĩa trống là đủ để làm việc. Với 16 GB RAM và card đồ họa, bạn xuất nhanh hơn và dùng được "Giọng GPU" khi card đủ mạnh. Máy yếu nên chọn 720P ở ô "Chất lượng xuất".',
    qEn: 'Can I use it on a computer that has no dedicated graphics card?',
    aEn: 'Yes. Lumetra finds the fastest encoder that your computer has, and without a graphics card it uses the processor: the video is the same, it only takes longer. Four cores, 8 GB of memory and a few free gigabytes on the disk are enough to work with. With 16 GB and a graphics card the export is faster, and "GPU Voice" becomes possible when the card is strong. On a slow computer choose 720P as the export quality.',
  },
  {
    id: 'qa_10_batch_queue',
    qVi: 'Tôi muốn làm nhiều video một lúc rồi đi làm việc khác thì phải làm sao?',
    aVi: 'Thêm nhiều bài hoặc nhiều clip vào danh sách bên trái; mỗi chế độ có danh sách riêng. Đánh dấu những mục cần làm rồi bấm "Xuất tất cả". Lumetra viết kịch bản, tạo giọng và xuất từng mục với giọng, nhạc và khung của riêng mục đó, còn bạn vẫn mở bài khác để sửa. Mục nào lỗi sẽ ghi rõ lý do và có nút "Chạy lại"; các mục khác không bị ảnh hưởng.',
    qEn: 'How do I make many videos at once while I do something else?',
    aEn: 'Add several articles or clips to the list at the left; each mode has a list of its own. Tick the ones that you want and click "Export All". Lumetra writes the script, makes the voices and exports one after the other, each with its own voice, music and layout, while you work on another one. An entry that fails says why and gets a "Retry" button; the others go on.',
  },
  {
    id: 'qa_11_subtitles_cover_caption',
    qVi: 'Sau khi xuất tôi nhận được những file nào, và phụ đề có bị nút bấm che không?',
    aVi: 'Bạn nhận được file MP4, và file phụ đề .srt cùng tên khi video có phụ đề, trong thư mục ở ô "Lưu:". Bấm "Mở lưu" để xem thư mục. Phụ đề trong hình chạy theo từng chữ được đọc. Nút "Khung MXH" phía trên khung xem cho thấy vùng mà TikTok, Reels hay Shorts che bằng chữ và nút bấm. Nếu phụ đề nằm trong đó, hãy chỉnh "Vị trí dọc" lên cao hơn ở tab "3. Chữ & Logo".',
    qEn: 'Which files does an export write, and can buttons cover the subtitles?',
    aEn: 'You get the MP4 and, when the video has subtitles, a file of them (.srt) under the same name, in the folder that stands beside "Save". "Open Folder" shows it. The subtitles in the picture follow the voice word by word. "Social Frame" above the stage shows what TikTok, Reels and Shorts cover with their texts and buttons. If the subtitles stand in there, move them up with "Vertical position" in the third tab, "Text & Logo".',
  },
  {
    id: 'qa_12_themes_presets_workspace',
    qVi: 'Đổi màu giao diện ở đâu, và cài đặt nào còn lại sau khi mở lại chương trình?',
    aVi: 'Ba chấm tròn ở thanh trên cùng đổi giao diện Sáng, Kem và Tối; nút VI và EN đổi ngôn ngữ. Khi mở lại, Lumetra nhớ giao diện, ngôn ngữ, thư mục lưu, chất lượng xuất cùng giọng, nhạc và khung bạn chọn lần gần nhất. Mỗi bài trong danh sách giữ lựa chọn riêng của nó. Màu giao diện chỉ đổi cửa sổ làm việc, không làm đổi video.',
    qEn: 'Where do I change the colours, and which settings are kept after a restart?',
    aEn: 'The three dots in the top bar switch between the light, cream and dark themes, and VI and EN change the language. After a restart Lumetra remembers both, and the folder, the export quality and the voice, music and layout that you chose last. Every entry of the list keeps its own choices. A theme only changes the window, never your video.',
  },
  {
    id: 'qa_13_power_outage_persistence',
    qVi: 'Nếu mất điện hoặc lỡ tay đóng cửa sổ thì công việc có mất không?',
    aVi: 'Không. Lumetra tự lưu sau mỗi thay đổi, và lần mở sau sẽ có lại cả hai chế độ với danh sách, kịch bản, giọng đã tạo và cài đặt. Những file MP4 đã xuất xong vẫn nằm trong thư mục của bạn. Video đang xuất dở khi mất điện thì phải xuất lại. Nếu bạn xóa hoặc chuyển ảnh và clip gốc sang chỗ khác, Lumetra sẽ báo có file bị thiếu khi mở lại.',
    qEn: 'Do I lose my work when the power fails or I close the window by mistake?',
    aEn: 'No. Lumetra saves after every change, and the next start brings back both modes with their lists, scripts, finished voices and settings. Exported MP4 files stay in your folder. A video that was being exported when the power failed has to be exported again. If you delete or move the original photos and clips, Lumetra tells you at the next start that files are missing.',
  },
  {
    id: 'qa_14_copyright_foreign_press',
    qVi: 'Dùng tin, ảnh báo nước ngoài và nhạc có sẵn thế nào cho đúng bản quyền?',
    aVi: 'Ghi nguồn chưa phải là được phép. Hãy viết lại bằng lời của bạn, dùng ảnh và clip mà bạn sở hữu, đã mua hoặc đã được đồng ý, và xin phép khi cần dùng nguyên văn. Các nguồn có giấy phép mở trong trình quét cho dùng lại khi ghi tên, nhưng ảnh của bên thứ ba trong bài vẫn cần quyền riêng. Nhạc và hiệu ứng có sẵn được soạn cho Lumetra, dùng được trong mọi video, kể cả video thương mại.',
    qEn: 'How do I use foreign news, photos and the built-in music lawfully?',
    aEn: 'Naming a source is not a permission. Tell the story in your own words, use photos and clips that you own, have bought or were allowed to use, and ask when you need a text as it stands. The sources with an open licence in the scanner may be used again when you credit them, but photos of others in their articles need a permission of their own. The built-in music and effects were composed for Lumetra and may be used in any video.',
  },
  {
    id: 'qa_15_clips_keys_support',
    qVi: 'Tải nhiều clip nguồn bằng cách nào, và cần trợ giúp thì liên hệ ở đâu?',
    aVi: `Trong chế độ Video, bấm "+ Nhiều" và dán mỗi dòng một link clip mà bạn có quyền dùng. Cần tải cả danh sách lớn về máy, hãy xem Vantorelisk Downloader trong cửa hàng ở thanh trên cùng (${CLIP_TOOL_URL}). Khi AI không viết được kịch bản, mở "API Key" và bấm "Kiểm tra tất cả": Key lỗi hoặc hết lượt được đánh dấu ngay. Vẫn chưa xong, hãy viết cho chúng tôi tại ${HELP_URL}.`,
    qEn: 'How do I bring in many source clips, and where do I get help?',
    aEn: `In the Video mode click "+ Bulk" and paste the links of clips that you may use, one on each line. To download a long list to your disk, look at Vantorelisk Downloader in the store in the top bar (${CLIP_TOOL_URL}). When the AI writes no script, open "API Key" and click "Test All": keys that are wrong or used up are marked at once. If that does not help, write to us at ${HELP_URL}.`,
  },
]
