import { anyCase, capitals, type LexiconRow } from './lexicon-row.ts'

/** What sport, city and sales news abbreviate and nobody says letter by letter. */
export const ABBREVIATIONS: readonly LexiconRow[] = [
  capitals('HLV', 'huấn luyện viên'),
  capitals('VĐV', 'vận động viên'),
  capitals('CĐV', 'cổ động viên'),
  capitals('CLB', 'câu lạc bộ'),
  capitals('BTC', 'ban tổ chức'),
  capitals('HCV', 'huy chương vàng'),
  capitals('HCB', 'huy chương bạc'),
  capitals('HCĐ', 'huy chương đồng'),
  capitals('NSND', 'nghệ sĩ nhân dân'),
  capitals('NSƯT', 'nghệ sĩ ưu tú'),
  capitals('BĐS', 'bất động sản'),
  capitals('TNGT', 'tai nạn giao thông'),
  capitals('KCN', 'khu công nghiệp'),
  capitals('CNTT', 'công nghệ thông tin'),
  capitals('TMĐT', 'thương mại điện tử'),
  capitals('ĐBSCL', 'đồng bằng sông Cửu Long'),
  capitals('ĐH', 'đại học'),
  capitals('KTX', 'ký túc xá'),
  capitals('TW', 'trung ương'),
  capitals('VN', 'Việt Nam'),
  capitals('HSD', 'hạn sử dụng'),
  capitals('cp', 'cổ phiếu'),
  capitals('QL(?=\\s?\\d)', 'quốc lộ'),
  anyCase('vs\\.?', 'với'),
]
