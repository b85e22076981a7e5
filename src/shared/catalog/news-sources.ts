/*
 * The news sources that the studio offers. A foreign outlet needs a row here, for the window, and one in
 * `src/intake/news/international-sites.ts`, for reading it.
 */
import { deepFreeze } from '../plain-data.ts'

/** A source whose articles and media may be translated and reused when it is credited. */
export interface OpenLicenseNewsSource {
  /** Lower case, without "www.". */
  domain: string
  /**
   * Short display name, written by hand because the domain does not yield it: `globalvoices.org`
   * is shown as `Global Voices`, while `energy.gov` keeps its ending and is shown as `Energy.gov`.
   */
  label: string
  /**
   * Short form of the licence: `Public Domain` on the government rows, `CC BY 3.0` for Global
   * Voices and `CC BY 4.0` for EFF. The version number belongs to the terms, so the two Creative
   * Commons badges are not interchangeable.
   */
  licenseBadge: string
  /**
   * Names the licence together with the body behind it. It repeats what the badge says in longer
   * words, so badge, full name and deed must change together; for Global Voices all three carry
   * 3.0.
   */
  licenseFull: string
  /** The licence deed or the outlet's page on reuse. */
  licenseUrl: string
  /**
   * Topic id in the unaccented, hyphenated spelling that the foreign outlets below use too, such
   * as `khoa-hoc`. The type is a plain string, so the compiler does not catch a misspelt id.
   */
  defaultTopic: string
  /**
   * Display text with the subjects separated by " · ". It can be finer than the topic id: NASA has
   * the single default `khoa-hoc`, yet its hint names space, science and aeronautics.
   */
  topicHintVi: string
  /**
   * English counterpart of the hint above, matched in sense and not word for word. The CDC row,
   * for example, speaks of medical releases where the Vietnamese text just says medicine.
   */
  topicHintEn: string
  /**
   * Tells the user in Vietnamese what reuse asks for. Each row wants the source credited; NASA,
   * CDC, FDA, NIST and Energy.gov also warn against third-party pictures, and the two Creative
   * Commons rows ask for the original link and the licence name as well.
   */
  attributionNoteVi: string
  /**
   * States the same conditions in English. Edit it together with the Vietnamese note, or readers
   * of the two languages are told different terms for the same source.
   */
  attributionNoteEn: string
}

/**
 * The lookup by address takes the first row whose domain equals the host or is a parent of it.
 * `sub.nasa.gov` ends in `.nasa.gov` and so finds NASA, while `notnasa.gov` finds nothing because
 * the dot is part of the comparison. A domain lying below that of an earlier row would therefore
 * never be reached. Several notes differ in whether pictures of third parties are excluded, so a
 * new row should not simply copy the note of its neighbour.
 */
export const OPEN_LICENSE_NEWS_SOURCES: readonly OpenLicenseNewsSource[] = deepFreeze([
  {
    domain: 'nasa.gov',
    label: 'NASA',
    licenseBadge: 'Public Domain',
    licenseFull: 'Public Domain (NASA — U.S. Government Works)',
    licenseUrl: 'https://www.nasa.gov/nasa-brand-center/images-and-media/',
    defaultTopic: 'khoa-hoc',
    topicHintVi: 'Vũ trụ · Khoa học · Công nghệ hàng không',
    topicHintEn: 'Space · Science · Aeronautics',
    attributionNoteVi: 'Được dịch & dùng ảnh/video thương mại (ghi nguồn NASA, tránh ảnh bên thứ 3).',
    attributionNoteEn: 'Commercial translation & media allowed (credit NASA; exclude third-party photos).',
  },
  {
    domain: 'noaa.gov',
    label: 'NOAA',
    licenseBadge: 'Public Domain',
    licenseFull: 'Public Domain (NOAA — U.S. Government Works)',
    licenseUrl: 'https://sos.noaa.gov/copyright-information/',
    defaultTopic: 'khoa-hoc',
    topicHintVi: 'Khí hậu · Đại dương · Thời tiết',
    topicHintEn: 'Climate · Oceans · Weather',
    attributionNoteVi: 'Được dịch & dùng ảnh/video công vụ miễn phí (ghi nguồn NOAA).',
    attributionNoteEn: 'Commercial translation & official climate/ocean media allowed (credit NOAA).',
  },
  {
    domain: 'usgs.gov',
    label: 'USGS',
    licenseBadge: 'Public Domain',
    licenseFull: 'Public Domain (USGS — U.S. Government Works)',
    licenseUrl: 'https://www.usgs.gov/information-policies-and-instructions/copyrights-and-credits',
    defaultTopic: 'khoa-hoc',
    topicHintVi: 'Địa chất · Động đất · Thiên nhiên',
    topicHintEn: 'Geology · Earthquakes · Earth Science',
    attributionNoteVi: 'Được dịch & dùng ảnh/bản đồ công vụ miễn phí (ghi nguồn USGS).',
    attributionNoteEn: 'Commercial translation & official geology/nature media allowed (credit USGS).',
  },
  {
    domain: 'cdc.gov',
    label: 'CDC',
    licenseBadge: 'Public Domain',
    licenseFull: 'Public Domain (CDC — U.S. Government Works)',
    licenseUrl: 'https://www.cdc.gov/other/agencymaterials.html',
    defaultTopic: 'suc-khoe',
    topicHintVi: 'Y tế · Sức khỏe cộng đồng',
    topicHintEn: 'Public Health · Medical Releases',
    attributionNoteVi: 'Được dịch & dùng tài liệu/ảnh công vụ (ghi nguồn CDC, tránh ảnh bên thứ 3).',
    attributionNoteEn:
      'Commercial translation & official health releases allowed (credit CDC; exclude third-party images).',
  },
  {
    domain: 'fda.gov',
    label: 'FDA',
    licenseBadge: 'Public Domain',
    licenseFull: 'Public Domain (FDA — U.S. Government Works)',
    licenseUrl: 'https://www.fda.gov/about-fda/about-website/website-policies',
    defaultTopic: 'suc-khoe',
    topicHintVi: 'Dược phẩm · Thực phẩm · An toàn Y tế',
    topicHintEn: 'Drugs · Food Safety · Medical Approvals',
    attributionNoteVi:
      'Được dịch & dùng thông cáo/ảnh công vụ thương mại (ghi nguồn FDA, tránh ảnh bên thứ 3).',
    attributionNoteEn:
      'Commercial translation & official releases allowed (credit FDA; exclude third-party images).',
  },
  {
    domain: 'nist.gov',
    label: 'NIST',
    licenseBadge: 'Public Domain',
    licenseFull: 'Public Domain (NIST — U.S. Government Works)',
    licenseUrl:
      'https://www.nist.gov/director/copyright-fair-use-and-licensing-statements-srd-data-and-software',
    defaultTopic: 'cong-nghe',
    topicHintVi: 'Công nghệ · AI · Chip · An ninh mạng',
    topicHintEn: 'Technology · AI · Chips · Cybersecurity',
    attributionNoteVi:
      'Được dịch & dùng tin khoa học công nghệ thương mại (ghi nguồn NIST, tránh ảnh bên thứ 3).',
    attributionNoteEn:
      'Commercial translation & tech news reuse allowed (credit NIST; exclude third-party images).',
  },
  {
    domain: 'energy.gov',
    label: 'Energy.gov',
    licenseBadge: 'Public Domain',
    licenseFull: 'Public Domain (U.S. Department of Energy)',
    licenseUrl: 'https://www.energy.gov/about-us/web-policies',
    defaultTopic: 'cong-nghe',
    topicHintVi: 'Năng lượng sạch · Xe điện · Pin · Khoa học',
    topicHintEn: 'Clean Energy · EVs · Batteries · Science',
    attributionNoteVi:
      'Được dịch & dùng tin năng lượng, xe điện thương mại (ghi nguồn Energy.gov, tránh ảnh bên thứ 3).',
    attributionNoteEn:
      'Commercial translation & clean-tech news reuse allowed (credit Energy.gov; exclude third-party images).',
  },
  {
    domain: 'eia.gov',
    label: 'EIA',
    licenseBadge: 'Public Domain',
    licenseFull: 'Public Domain (U.S. Energy Information Administration)',
    licenseUrl: 'https://www.eia.gov/about/copyrights_reuse.php',
    defaultTopic: 'kinh-doanh',
    topicHintVi: 'Kinh tế năng lượng · Giá dầu · Thị trường điện',
    topicHintEn: 'Energy Markets · Oil Prices · Power Trends',
    attributionNoteVi: 'Được dịch & dùng dữ liệu/bài phân tích thị trường thương mại (ghi nguồn EIA).',
    attributionNoteEn: 'Commercial translation & market analysis reuse allowed (credit EIA).',
  },
  {
    domain: 'globalvoices.org',
    label: 'Global Voices',
    licenseBadge: 'CC BY 3.0',
    licenseFull: 'Creative Commons Attribution 3.0 (Global Voices)',
    licenseUrl: 'https://creativecommons.org/licenses/by/3.0/',
    defaultTopic: 'the-gioi',
    topicHintVi: 'Thế giới · Văn hóa · Công nghệ số',
    topicHintEn: 'Global Culture · Digital Tech · Society',
    attributionNoteVi: 'Được dịch & dùng thương mại khi ghi nguồn tác giả + link bài gốc + CC BY 3.0.',
    attributionNoteEn: 'Commercial translation allowed with author, original URL & CC BY 3.0 attribution.',
  },
  {
    domain: 'eff.org',
    label: 'EFF',
    licenseBadge: 'CC BY 4.0',
    licenseFull: 'Creative Commons Attribution 4.0 (Electronic Frontier Foundation)',
    licenseUrl: 'https://creativecommons.org/licenses/by/4.0/',
    defaultTopic: 'cong-nghe',
    topicHintVi: 'Công nghệ số · AI · Bảo mật & Quyền số',
    topicHintEn: 'Digital Tech · AI · Privacy & Security',
    attributionNoteVi: 'Được dịch & dùng thương mại khi ghi nguồn EFF + link bài gốc + CC BY 4.0.',
    attributionNoteEn: 'Commercial translation allowed with EFF attribution, original URL & CC BY 4.0.',
  },
])

/** A foreign outlet that the news scanner offers and credits name. */
export interface InternationalNewsSource {
  domain: string
  /**
   * Name for display and credits. It cannot be worked out from the domain: `channelnewsasia.com`
   * is credited as `CNA`.
   */
  label: string
  /**
   * Home country or region first, then a wider area or reach, joined by " · " as in `Mỹ · Toàn
   * cầu`. It is one finished text, not a pair of values to filter by.
   */
  regionVi: string
  /**
   * English version of the region, kept in the same order of home and reach. The wording may be
   * more exact than the Vietnamese: CNA has `Châu Á` there and `Asia-Pacific` here.
   */
  regionEn: string
  /**
   * Must also occur in `supportedTopics`, which the type does not enforce. The rows use a real
   * subject here and never `all`; TechCrunch, for example, starts from `cong-nghe`, not from the
   * world news that the general outlets start from.
   */
  defaultTopic: string
  /**
   * Topic ids that may be offered for the outlet. Each row begins with `all`, followed by its
   * default topic and then the others. The lists differ in length: Al Jazeera has just `all`,
   * `the-gioi` and `thoi-su`, so code must not assume that a topic of one outlet exists for
   * another.
   */
  supportedTopics: readonly string[]
  /**
   * Written by hand and not built from `supportedTopics`, so a topic added there does not show up
   * here by itself. It may also name subjects that have no id of their own, such as startups and
   * AI for TechCrunch.
   */
  topicHintVi: string
  /**
   * English hint, which need not list the same subjects as the Vietnamese one. For Al Jazeera the
   * Vietnamese text mentions economy and society, while this one stays with breaking news, world
   * affairs and geopolitics.
   */
  topicHintEn: string
}

/**
 * Searched by host like the open-licence table, with one step before it: `abcnews.com` is first
 * translated to `abcnews.go.com`, which then finds the ABC row. Changing that row's domain without
 * changing the translation would leave the second address with no outlet. The rows carry no
 * licence or attribution fields, so code that handles both kinds of source cannot read reuse terms
 * from these. They do contain arrays, which a shallow `Object.freeze` would leave open to change;
 * hence the deep variant.
 */
export const INTERNATIONAL_NEWS_SOURCES: readonly InternationalNewsSource[] = deepFreeze([
  {
    domain: 'cnbc.com',
    label: 'CNBC',
    regionVi: 'Mỹ · Toàn cầu',
    regionEn: 'US · Global',
    defaultTopic: 'kinh-doanh',
    supportedTopics: ['all', 'kinh-doanh', 'cong-nghe', 'the-gioi', 'thoi-su', 'suc-khoe', 'xe'],
    topicHintVi: 'Kinh doanh · Tài chính · Công nghệ · Thế giới · Sức khỏe · Xe',
    topicHintEn: 'Business · Finance · Tech · World · Health · Autos',
  },
  {
    domain: 'nbcnews.com',
    label: 'NBC News',
    regionVi: 'Mỹ · Toàn cầu',
    regionEn: 'US · Global',
    defaultTopic: 'the-gioi',
    supportedTopics: [
      'all',
      'the-gioi',
      'thoi-su',
      'cong-nghe',
      'kinh-doanh',
      'khoa-hoc',
      'suc-khoe',
      'giai-tri',
    ],
    topicHintVi: 'Thế giới · Thời sự · Công nghệ · Kinh doanh · Khoa học · Sức khỏe · Giải trí',
    topicHintEn: 'World · Breaking News · Tech · Business · Science · Health · Culture',
  },
  {
    domain: 'abcnews.go.com',
    label: 'ABC News',
    regionVi: 'Mỹ · Toàn cầu',
    regionEn: 'US · Global',
    defaultTopic: 'the-gioi',
    supportedTopics: [
      'all',
      'the-gioi',
      'thoi-su',
      'cong-nghe',
      'kinh-doanh',
      'suc-khoe',
      'giai-tri',
      'the-thao',
    ],
    topicHintVi: 'Thế giới · Thời sự · Công nghệ · Kinh doanh · Thể thao · Sức khỏe · Giải trí',
    topicHintEn: 'World · Top Stories · Tech · Money · Sports · Health · Entertainment',
  },
  {
    domain: 'npr.org',
    label: 'NPR',
    regionVi: 'Mỹ · Toàn cầu',
    regionEn: 'US · Global',
    defaultTopic: 'the-gioi',
    supportedTopics: [
      'all',
      'the-gioi',
      'thoi-su',
      'cong-nghe',
      'kinh-doanh',
      'khoa-hoc',
      'suc-khoe',
      'giai-tri',
    ],
    topicHintVi: 'Thế giới · Khoa học · Công nghệ · Kinh doanh · Sức khỏe · Văn hóa',
    topicHintEn: 'World · Science · Tech · Business · Health · Arts & Culture',
  },
  {
    domain: 'france24.com',
    label: 'France 24',
    regionVi: 'Pháp · Châu Âu',
    regionEn: 'France · Europe',
    defaultTopic: 'the-gioi',
    supportedTopics: ['all', 'the-gioi', 'thoi-su', 'kinh-doanh', 'cong-nghe', 'the-thao', 'giai-tri'],
    topicHintVi: 'Thế giới · Châu Âu · Kinh doanh & Công nghệ · Thể thao · Văn hóa',
    topicHintEn: 'World · Europe · Business & Tech · Sport · Culture',
  },
  {
    domain: 'dw.com',
    label: 'DW',
    regionVi: 'Đức · Châu Âu',
    regionEn: 'Germany · Europe',
    defaultTopic: 'the-gioi',
    supportedTopics: ['all', 'the-gioi', 'thoi-su', 'kinh-doanh', 'giai-tri', 'the-thao'],
    topicHintVi: 'Thế giới · Châu Âu · Kinh doanh · Văn hóa · Thể thao',
    topicHintEn: 'World · Europe · Business · Culture · Sports',
  },
  {
    domain: 'euronews.com',
    label: 'Euronews',
    regionVi: 'Châu Âu · Toàn cầu',
    regionEn: 'Europe · Global',
    defaultTopic: 'the-gioi',
    supportedTopics: ['all', 'the-gioi', 'thoi-su', 'cong-nghe', 'giai-tri', 'du-lich'],
    topicHintVi: 'Thế giới · Châu Âu · Công nghệ Next · Văn hóa · Du lịch',
    topicHintEn: 'World · Europe · Next Tech · Culture · Travel',
  },
  {
    domain: 'aljazeera.com',
    label: 'Al Jazeera',
    regionVi: 'Trung Đông · Toàn cầu',
    regionEn: 'Middle East · Global',
    defaultTopic: 'the-gioi',
    supportedTopics: ['all', 'the-gioi', 'thoi-su'],
    topicHintVi: 'Thời sự quốc tế · Địa chính trị · Kinh tế & Xã hội toàn cầu',
    topicHintEn: 'Global Breaking News · World Affairs · Geopolitics',
  },
  {
    domain: 'channelnewsasia.com',
    label: 'CNA',
    regionVi: 'Singapore · Châu Á',
    regionEn: 'Singapore · Asia-Pacific',
    defaultTopic: 'the-gioi',
    supportedTopics: ['all', 'the-gioi', 'thoi-su', 'kinh-doanh', 'the-thao'],
    topicHintVi: 'Châu Á - Thái Bình Dương · Thế giới · Kinh doanh · Thể thao',
    topicHintEn: 'Asia-Pacific · World · Business · Sport',
  },
  {
    domain: 'techcrunch.com',
    label: 'TechCrunch',
    regionVi: 'Mỹ · Công nghệ toàn cầu',
    regionEn: 'US · Global Tech',
    defaultTopic: 'cong-nghe',
    supportedTopics: ['all', 'cong-nghe', 'kinh-doanh', 'xe'],
    topicHintVi: 'Công nghệ · AI · Startup · Đầu tư mạo hiểm · Xe điện',
    topicHintEn: 'Technology · AI · Startups · Venture · Transportation',
  },
])
