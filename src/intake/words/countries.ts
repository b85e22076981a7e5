import { foldLower } from '../../shared/index.ts'
import { isVietnameseSyllable } from './plain-words.ts'

const names = (text: string): readonly string[] => text.trim().split(/\s*[,\n]\s*/)

/** Countries as Vietnamese news writes them; a longer name stands before one that begins it. */
export const COUNTRIES = names(`
  Việt Nam, Trung Quốc, Hàn Quốc, Triều Tiên, Nhật Bản, Nhật, Thái Lan, Ấn Độ, Mỹ, Anh, Pháp, Đức, Nga, Ý
  Italy, Úc, Australia, Canada, Ukraine, Israel, Iran, Iraq, Syria, Thổ Nhĩ Kỳ, Ai Cập, Tây Ban Nha
  Bồ Đào Nha, Hà Lan, Ba Lan, Bỉ, Thụy Điển, Thụy Sĩ, Na Uy, Phần Lan, Đan Mạch, Hungary, Serbia, Belarus
  Hy Lạp, Áo, Brazil, Argentina, Venezuela, Colombia, Mexico, Cuba, Lào, Campuchia, Singapore, Malaysia
  Indonesia, Philippines, Myanmar, Pakistan, Nam Phi, Qatar, Kazakhstan, New Zealand, Bangladesh, Nepal
  Sri Lanka, Afghanistan, Brunei, Timor Leste, Mông Cổ, Uzbekistan, Saudi Arabia, Kuwait, Bahrain, Oman
  Yemen, Jordan, Lebanon, Palestine, Libya, Sudan, Kenya, Nigeria, Ethiopia, Congo, Somalia, Algeria
  Tunisia, Morocco, Romania, Bulgaria, Croatia, Slovakia, Slovenia, Estonia, Latvia, Lithuania, Iceland
  Ireland, Georgia, Armenia, Azerbaijan, Chile, Peru, Ecuador, Bolivia, Paraguay, Uruguay, Panama, Haiti
  Jamaica
`)

const OTHER_NAMES = names(`
  Vietnam, China, Japan, Korea, Russia, France, Germany, Britain, England, Scotland, India, Thailand
  Cambodia, Laos, Spain, Portugal, Turkey, Egypt, Poland, Netherlands, Switzerland, Sweden, Norway, Denmark
  Finland, Greece, Belgium, Austria, EU, UK, US, USA, UAE, ASEAN
`)

/**
 * The folded words of all these names that Vietnamese doesn't have, too. They tell where a story happens, never what it
 * is about.
 */
export const COUNTRY_WORDS: ReadonlySet<string> = new Set(
  [...COUNTRIES, ...OTHER_NAMES]
    .flatMap((name) => foldLower(name).split(' '))
    .filter((word) => !isVietnameseSyllable(word)),
)
