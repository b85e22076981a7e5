import { describe, expect, test } from 'vitest'
import { applyVietnamesePronunciationRules } from '../lexicon.ts'
import { normalizeVietnameseNumbersAndSymbolsForTts } from './final-pass.ts'

describe('what is left in digits', () => {
  test.each([
    ['không số  %  ~', 'không số  %  ~'],
    ['ba   dấu\ncách 1', 'ba dấu\ncách một'],
    ['29/2/2023', 'ngày hai mươi chín tháng hai năm hai nghìn không trăm hai mươi ba'],
    ['SÁNG 2025-06-15', 'sáng mười lăm tháng sáu năm hai nghìn không trăm hai mươi lăm'],
    ['5/2025', 'tháng năm năm hai nghìn không trăm hai mươi lăm'],
    ['tháng 5-2025', 'tháng năm năm hai nghìn không trăm hai mươi lăm'],
    ['ngõ 15/6', 'ngõ mười lăm trên sáu'],
    ['1:00:30', 'một giờ ba mươi giây'],
    ['0:00:30', 'không phút ba mươi giây'],
    ['48h', 'bốn mươi tám giờ'],
    ['24:00', 'hai mươi bốn giờ'],
    ['hình 16:9', 'hình mười sáu chín'],
    ['39/62', 'ba mươi chín phần sáu mươi hai'],
    ['6/6', 'sáu trên sáu'],
    ['62/39', 'sáu mươi hai trên ba mươi chín'],
    ['3/2', 'ba phần hai'],
    ['3/1', 'ba trên một'],
    ['200/20000', 'hai trăm trên hai mươi nghìn'],
    ['2m36', 'hai mét ba mươi sáu'],
    ['2m00', 'hai mét'],
    ['2m03', 'hai mét linh ba'],
    ['1920x1080', 'một nghìn chín trăm hai mươi nhân một nghìn không trăm tám mươi'],
    ['thắng 2-1', 'thắng hai một'],
    ['hiệp một thua 0-1', 'hiệp một thua không một'],
    ['10-15 người', 'mười đến mười lăm người'],
    ['lạnh -5 độ', 'lạnh âm năm độ'],
    ['~50', 'khoảng năm mươi'],
    ['hơn 50+', 'hơn năm mươi'],
    ['50+', 'hơn năm mươi'],
    ['v2.3', 'phiên bản hai chấm ba'],
    ['V3.2.6', 'phiên bản ba chấm hai chấm sáu'],
    ['v2', 'v hai'],
    ['1.2.3', 'một chấm hai chấm ba'],
    ['1.234.567', 'một triệu hai trăm ba mươi bốn nghìn năm trăm sáu mươi bảy'],
    ['23,600', 'hai mươi ba nghìn sáu trăm'],
    ['2,36', 'hai phẩy ba mươi sáu'],
    ['abc23def', 'abc hai mươi ba def'],
    ['0936', 'không chín ba sáu'],
    ['3z', '3z'],
    ['vxkcusttok12z', 'vxkcusttok12z'],
  ])('%s', (written, spoken) => {
    expect(normalizeVietnameseNumbersAndSymbolsForTts(written)).toBe(spoken)
  })

  test('a group that is off reads nothing', () => {
    expect(normalizeVietnameseNumbersAndSymbolsForTts('2,36', { decimal: false })).toBe('hai,ba mươi sáu')
    expect(normalizeVietnameseNumbersAndSymbolsForTts('15/12', { date: false })).toBe(
      'mười lăm phần mười hai',
    )
  })
})

describe('names, foreign words and abbreviations', () => {
  test.each([
    ['Profiles, profiled', 'pờ rồ phai, profiled'],
    ['bài hát.mp3, MP3, mp3x', 'bài hát chấm em pê ba, em pê ba, mp ba x'],
    ['WB, wb', 'vê kép bê, wb'],
    ['U.K. và UK, U.S.A. và U.S.', 'u cây và u cây, u ét a và u ét'],
    ['G8, G80, G20', 'gờ tám, G tám mươi, gờ hai mươi'],
    ['TS. Nguyễn, TS. nguyễn, TS', 'tiến sĩ Nguyễn, TS. nguyễn, TS'],
    ['PGS.TS. Lê, TP. HCM, TP.Huế', 'phó giáo sư tiến sĩ  Lê, Thành phố Hồ Chí Minh, thành phố Huế'],
    ['vtv3, VTV10, VTV24', 'vê tê vê ba, VTV mười, vê tê vê hai mươi tư'],
    ['iOS, IOS, Full HD', 'ai ô ét, IOS, phun hát đê'],
    [
      'NN&PTNT, LĐ-TB&XH, VH-TT&DL',
      'nông nghiệp và phát triển nông thôn, lao động thương binh và xã hội, văn hóa thể thao và du lịch',
    ],
    ['https://www.baomoi.com.vn/tin', 'baomoi chấm com chấm vi en tin'],
    ['tên . com, a.vnx', 'tên chấm com, a.vnx'],
    ['Giá giảm. VN-Index tăng.', 'Giá giảm. vi en in đếch tăng.'],
    ['màn hình 4k, 8 K, 14k', 'màn hình bốn ca, tám ca, mười bốn k'],
    ['US.D, 5 JPY, 5 jpy, $5, 5$', 'đô la Mỹ, năm yên Nhật, năm jpy, năm đô la, năm đô la'],
    ['8GB, 8gb, 8 ML, 5 km²', 'tám ghi ga bai, tám gb, tám mi li lít, năm ki lô mét vuông'],
    ['km 5, 5 km2', 'ki lô mét năm, năm ki lô mét vuông'],
    ['AI, ai, Ai, AIDS, A.I.', 'ây ai, ai, Ai, AIDS, ây ai'],
    ['AI TẠO VIDEO', 'ây ai TẠO vi đê ô'],
    ['AI CŨNG BIẾT', 'ai CŨNG BIẾT'],
  ])('%s', (written, spoken) => {
    expect(applyVietnamesePronunciationRules(written)).toBe(spoken)
  })

  test('"AI" follows what the caller knows about the narration', () => {
    const all = { isAllCapsInput: false }
    expect(applyVietnamesePronunciationRules('AI CŨNG BIẾT', undefined, all)).toBe('ây ai CŨNG BIẾT')
    const off = { disableBuiltInAiRule: true }
    expect(applyVietnamesePronunciationRules('AI, A.I.', undefined, off)).toBe('AI, A.I.')
  })
})
