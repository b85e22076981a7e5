import { describe, expect, test } from 'vitest'
import { DEFAULT_PRONUNCIATION_CONFIG } from '../../shared/index.ts'
import { applyPronunciationDictionaryForTts } from './index.ts'

/** What a script says, and what a newsreader says when she reads it aloud. */
const NARRATIONS: Record<string, [written: string, spoken: string][]> = {
  news: [
    ['Sáng nay (5/6), Quốc hội họp phiên bế mạc.', 'Sáng nay ngày năm tháng sáu, Quốc hội họp phiên bế mạc.'],
    [
      'Chiều qua, 4/6, mưa lớn khiến 12 tuyến phố ngập sâu.',
      'Chiều qua, ngày bốn tháng sáu, mưa lớn khiến mười hai tuyến phố ngập sâu.',
    ],
    [
      'GDP quý II/2025 tăng 6,5-7%.',
      'di đi pi quý hai năm hai nghìn không trăm hai mươi lăm tăng sáu phẩy năm đến bảy phần trăm.',
    ],
    [
      'Nghị quyết số 05/2025 có hiệu lực từ 1/7.',
      'Nghị quyết số không năm năm hai nghìn không trăm hai mươi lăm có hiệu lực từ ngày một tháng bảy.',
    ],
    [
      'Lễ hội diễn ra từ 15-17/6 tại TP Huế.',
      'Lễ hội diễn ra từ ngày mười lăm đến ngày mười bảy tháng sáu tại thành phố Huế.',
    ],
    ['Lửa thiêu rụi đến 2/3 diện tích rừng thông.', 'Lửa thiêu rụi đến hai phần ba diện tích rừng thông.'],
    [
      'Hai trận động đất mạnh 4,1 và 5,2 độ xảy ra rạng sáng 15-6.',
      'Hai trận động đất mạnh bốn phẩy một và năm phẩy hai độ xảy ra rạng sáng ngày mười lăm tháng sáu.',
    ],
    ['Đoàn tàu đầu tiên chạy ngày 30.4.', 'Đoàn tàu đầu tiên chạy ngày ba mươi tháng tư.'],
    ['Công an khám xét căn nhà trong ngõ 15/6.', 'Công an khám xét căn nhà trong ngõ mười lăm trên sáu.'],
    [
      'Bước sang thế kỷ XXI, Việt Nam có 54 dân tộc anh em.',
      'Bước sang thế kỷ hai mươi mốt, Việt Nam có năm mươi bốn dân tộc anh em.',
    ],
    [
      'Luật được thông qua với 451/460 đại biểu tán thành, đạt 98,04%.',
      'Luật được thông qua với bốn trăm năm mươi mốt trên bốn trăm sáu mươi đại biểu tán thành, đạt chín mươi tám phẩy không bốn phần trăm.',
    ],
    [
      'Nghị định 168/2024/NĐ-CP phạt người vượt đèn đỏ 18-20 triệu đồng.',
      'Nghị định một trăm sáu mươi tám năm hai nghìn không trăm hai mươi tư phạt người vượt đèn đỏ mười tám đến hai mươi triệu đồng.',
    ],
    [
      'Xe biển số 51F-123.45 gây tai nạn lúc 22h15 đêm 3/8.',
      'Xe biển số năm một ép một hai ba bốn năm gây tai nạn lúc hai mươi hai giờ mười lăm phút đêm ngày ba tháng tám.',
    ],
    [
      'Ai biết thông tin xin gọi 0912.345.678 hoặc 113.',
      'Ai biết thông tin xin gọi không chín một hai ba bốn năm sáu bảy tám hoặc một một ba.',
    ],
    [
      'Từ 1/7 người dân chỉ cần CCCD khi đi máy bay.',
      'Từ ngày một tháng bảy người dân chỉ cần căn cước công dân khi đi máy bay.',
    ],
    [
      'Dân số cả nước là 101.343.800 người, ~38% sống ở thành thị.',
      'Dân số cả nước là một trăm linh một triệu ba trăm bốn mươi ba nghìn tám trăm người, khoảng ba mươi tám phần trăm sống ở thành thị.',
    ],
    [
      'Vụ cháy lúc 2h30 phút sáng thứ 4 làm 02 người bị thương.',
      'Vụ cháy lúc hai giờ ba mươi phút sáng thứ tư làm hai người bị thương.',
    ],
    [
      'Dịp lễ 30/4 - 1/5, sân bay đón 120.000 khách/ngày.',
      'Dịp lễ ngày ba mươi tháng tư đến ngày một tháng năm, sân bay đón một trăm hai mươi nghìn khách một ngày.',
    ],
    [
      'Kỳ nghỉ 2/9 năm nay kéo dài 4 ngày, từ 30/8 đến 2/9.',
      'Kỳ nghỉ ngày hai tháng chín năm nay kéo dài bốn ngày, từ ngày ba mươi tháng tám đến ngày hai tháng chín.',
    ],
    [
      'Năm học 2024-2025 kết thúc trong tháng 5.',
      'Năm học hai nghìn không trăm hai mươi bốn đến hai nghìn không trăm hai mươi lăm kết thúc trong tháng năm.',
    ],
    [
      'GS.TS Nguyễn Văn An, Bộ GD&ĐT, trả lời chiều 12/3/2025.',
      'giáo sư tiến sĩ Nguyễn Văn An, Bộ giáo dục và đào tạo, trả lời chiều ngày mười hai tháng ba năm hai nghìn không trăm hai mươi lăm.',
    ],
    [
      'NGÀY 20/11, TP.HCM MƯA 30-50 MM.',
      'NGÀY hai mươi tháng mười một, Thành phố Hồ Chí Minh MƯA ba mươi đến năm mươi mi li mét.',
    ],
  ],
  sport: [
    ['Việt Nam thắng Thái Lan 2-1 ở lượt đi.', 'Việt Nam thắng Thái Lan hai một ở lượt đi.'],
    [
      'Bị dẫn 0-1, chủ nhà gỡ hòa 1-1 ở phút 90+3.',
      'Bị dẫn không một, chủ nhà gỡ hòa một một ở phút chín mươi cộng ba.',
    ],
    [
      'Trận đấu bắt đầu lúc 19:30 ngày 20/11.',
      'Trận đấu bắt đầu lúc mười chín giờ ba mươi phút ngày hai mươi tháng mười một.',
    ],
    [
      'Tay vợt số 1 thắng 6-4, 3-6, 7-5 sau 2 giờ 45 phút.',
      'Tay vợt số một thắng sáu bốn, ba sáu, bảy năm sau hai giờ bốn mươi lăm phút.',
    ],
    ['Đội khách đá sơ đồ 3-4-3.', 'Đội khách đá sơ đồ ba bốn ba.'],
    [
      'EURO 2028 có 24 đội, chia thành 6 bảng.',
      'EURO hai nghìn không trăm hai mươi tám có hai mươi bốn đội, chia thành sáu bảng.',
    ],
    [
      'Sau 5 trận, đội bóng cần 10-12 điểm nữa để trụ hạng.',
      'Sau năm trận, đội bóng cần mười đến mười hai điểm nữa để trụ hạng.',
    ],
    [
      'Cô gái cao 1m75 nhảy xa 6,55 m, phá kỷ lục U23.',
      'Cô gái cao một mét bảy mươi lăm nhảy xa sáu phẩy năm mươi lăm mét, phá kỷ lục U hai mươi ba.',
    ],
    [
      'Anh về đích sau 2:05:30, nhanh hơn 15 giây.',
      'Anh về đích sau hai giờ năm phút ba mươi giây, nhanh hơn mười lăm giây.',
    ],
  ],
  weather: [
    [
      'Hà Nội hôm nay 25-32°C, độ ẩm 60-75%.',
      'Hà Nội hôm nay hai mươi lăm đến ba mươi hai độ xê, độ ẩm sáu mươi đến bảy mươi lăm phần trăm.',
    ],
    ['Mẫu Sơn rét -2°C, băng dày 1-2 cm.', 'Mẫu Sơn rét âm hai độ xê, băng dày một đến hai xăng ti mét.'],
    [
      'Bão số 3 mạnh cấp 12-13 (118-149 km/h), giật cấp 16.',
      'Bão số ba mạnh cấp mười hai đến mười ba một trăm mười tám đến một trăm bốn mươi chín ki lô mét trên giờ, giật cấp mười sáu.',
    ],
    [
      'Mưa 50-100 mm, có nơi trên 200 mm/24h.',
      'Mưa năm mươi đến một trăm mi li mét, có nơi trên hai trăm mi li mét trên hai mươi tư giờ.',
    ],
    ['Sóng biển cao 2,5-4 m.', 'Sóng biển cao hai phẩy năm đến bốn mét.'],
    [
      'Lúc 13h, tâm bão ở 17,5 độ vĩ Bắc, cách bờ 250 km.',
      'Lúc mười ba giờ, tâm bão ở mười bảy phẩy năm độ vĩ Bắc, cách bờ hai trăm năm mươi ki lô mét.',
    ],
    [
      'Đêm 15, sáng 16/6, gió đông bắc cấp 4-5, trời 18 - 21 độ C.',
      'Đêm mười lăm, sáng ngày mười sáu tháng sáu, gió đông bắc cấp bốn đến năm, trời mười tám đến hai mươi mốt độ xê.',
    ],
  ],
  prices: [
    [
      'Vàng SJC lên 120 triệu đồng/lượng, vàng nhẫn 24K tăng 500.000 đồng.',
      'Vàng ét di xi lên một trăm hai mươi triệu đồng một lượng, vàng nhẫn hai mươi tư ca ra tăng năm trăm nghìn đồng.',
    ],
    [
      'Lãi suất 4,75%/năm cho kỳ hạn 6-12 tháng.',
      'Lãi suất bốn phẩy bảy mươi lăm phần trăm một năm cho kỳ hạn sáu đến mười hai tháng.',
    ],
    [
      'Từ 15h chiều nay, xăng RON 95 giảm 320 đồng, còn 20.090 đồng/lít.',
      'Từ mười lăm giờ chiều nay, xăng RON chín mươi lăm giảm ba trăm hai mươi đồng, còn hai mươi nghìn không trăm chín mươi đồng một lít.',
    ],
    [
      'Giá dầu tăng 1,2%, lên 74,5 USD/thùng.',
      'Giá dầu tăng một phẩy hai phần trăm, lên bảy mươi tư phẩy năm đô la Mỹ một thùng.',
    ],
    [
      'Cà phê 98.500 - 99.200 đồng/kg.',
      'Cà phê chín mươi tám nghìn năm trăm đến chín mươi chín nghìn hai trăm đồng một ki lô gam.',
    ],
    [
      'VN-Index tăng 12,35 điểm (+0,95%), lên 1.312,45 điểm.',
      'vi en in đếch tăng mười hai phẩy ba mươi lăm điểm cộng không phẩy chín mươi lăm phần trăm, lên một nghìn ba trăm mười hai phẩy bốn mươi lăm điểm.',
    ],
    [
      'Hãng lãi 1.250 tỷ đồng, bằng 2/3 kế hoạch.',
      'Hãng lãi một nghìn hai trăm năm mươi tỷ đồng, bằng hai phần ba kế hoạch.',
    ],
    [
      'Mỹ chi 1,5 nghìn tỷ USD, châu Âu góp 800 triệu euro.',
      'Mỹ chi một phẩy năm nghìn tỷ đô la Mỹ, châu Âu góp tám trăm triệu ơ rô.',
    ],
    [
      'Tháng 4, lương trung bình đạt 7-10 triệu đồng/tháng.',
      'Tháng tư, lương trung bình đạt bảy đến mười triệu đồng một tháng.',
    ],
  ],
  sales: [
    [
      'Máy lọc nước giảm 30-50%, chỉ còn 1tr5!',
      'Máy lọc nước giảm ba mươi đến năm mươi phần trăm, chỉ còn một triệu năm!',
    ],
    [
      'Áo thun 99K, mua 2 tặng 1, đổi trả trong 7 ngày.',
      'Áo thun chín mươi chín nghìn, mua hai tặng một, đổi trả trong bảy ngày.',
    ],
    [
      'Đánh giá 4,5/5 sao, hơn 10k+ lượt mua.',
      'Đánh giá bốn phẩy năm trên năm sao, hơn mười nghìn lượt mua.',
    ],
    [
      'Điện thoại 5G, màn hình 6,7 inch, pin 5.000 mAh, bộ nhớ 256GB.',
      'Điện thoại năm gờ, màn hình sáu phẩy bảy in, pin năm nghìn mi li am pe giờ, bộ nhớ hai trăm năm mươi sáu ghi ga bai.',
    ],
    [
      'Máy quay video 4K 60fps, ghi hình dọc 9:16.',
      'Máy quay vi đê ô bốn ca sáu mươi khung hình trên giây, ghi hình dọc chín mười sáu.',
    ],
    ['Uống mỗi ngày 2-3 lần, mỗi lần 5 ml.', 'Uống mỗi ngày hai đến ba lần, mỗi lần năm mi li lít.'],
    [
      'Khung tranh 30x40 cm, dày 1,5 cm.',
      'Khung tranh ba mươi nhân bốn mươi xăng ti mét, dày một phẩy năm xăng ti mét.',
    ],
    [
      'Cửa hàng mở cửa 7h30-21h, hỗ trợ 24/7 qua Zalo.',
      'Cửa hàng mở cửa bảy giờ ba mươi phút đến hai mươi mốt giờ, hỗ trợ hai mươi tư trên bảy qua da lô.',
    ],
    [
      'Bàn gỗ cao 1,5 m, nặng 12,5kg, giá 2.490.000đ.',
      'Bàn gỗ cao một phẩy năm mét, nặng mười hai phẩy năm ki lô gam, giá hai triệu bốn trăm chín mươi nghìn đồng.',
    ],
    [
      'Có 50+ mẫu túi mới, giá từ 199k đến 399k.',
      'Có hơn năm mươi mẫu túi mới, giá từ một trăm chín mươi chín nghìn đến ba trăm chín mươi chín nghìn.',
    ],
    [
      'Gọi tổng đài 1900 6789 để nhận mã giảm 50.000đ.',
      'Gọi tổng đài một chín không không sáu bảy tám chín để nhận mã giảm năm mươi nghìn đồng.',
    ],
    [
      'Săn sale 11.11 từ 0h, hàng mới trên Shopee và TikTok.',
      'Săn sale mười một mười một từ không giờ, hàng mới trên Sóp pi và Tích tóc.',
    ],
  ],
}

describe.each(Object.entries(NARRATIONS))('%s', (_topic, narrations) => {
  test.each(narrations)('%s', (written, spoken) => {
    expect(
      applyPronunciationDictionaryForTts(written, 'vi-VN', { overrideConfig: DEFAULT_PRONUNCIATION_CONFIG }),
    ).toBe(spoken)
    expect(spoken).not.toMatch(/\d/)
  })
})
