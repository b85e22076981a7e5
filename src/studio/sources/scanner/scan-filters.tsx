import {
  getNewsTopicOption,
  NEWS_COUNT_PRESETS,
  NEWS_SORT_OPTIONS,
  NEWS_TIMEFRAME_EN,
  NEWS_TIMEFRAME_OPTIONS,
  NEWS_TOPIC_EN,
  NEWS_TOPIC_OPTIONS,
} from '../../../shared/index.ts'
import { useUiLang } from '../../store/index.ts'
import { Chip, Field, Input, NumberField, Segments, Select } from '../../ui/index.ts'
import type { NewsScanner } from './use-news-scanner.ts'

/** The topics that have a chip of their own. */
export const QUICK_TOPIC_IDS = [
  'all',
  'cong-nghe',
  'thoi-su',
  'kinh-doanh',
  'the-gioi',
  'giai-tri',
  'the-thao',
  'phap-luat',
  'suc-khoe',
  'xe',
] as const

const MOST_ARTICLES = 50

/** What the next scan looks for. */
export function ScanFilters({ scanner }: { scanner: NewsScanner }) {
  const { t } = useUiLang()
  const { state, change, chooseTopic, discover } = scanner
  const { topic, sortBy, timeframe, limit, keywordFilter } = state
  const isBusy = state.work !== undefined
  const sortWords = {
    latest: { label: t('Mới nhất', 'Latest'), titleEn: 'Sort by newest publish date' },
    most_viewed: {
      label: t('Xem nhiều nhất', 'Most Viewed'),
      titleEn: 'Prioritize top viewed & trending stories in timeframe',
    },
  }
  const captions = {
    sort: t('Tiêu chí lọc', 'Sort By'),
    count: t('Số lượng bài cần lấy', 'Article Limit'),
    time: t('Khung thời gian đăng bài', 'Publish Timeframe'),
  }
  return (
    <div className="stack">
      <div className="scan-filters">
        <Field label={t('Chủ đề bài viết', 'Topic')}>
          <Select value={topic} disabled={isBusy} onChange={(event) => chooseTopic(event.target.value)}>
            {NEWS_TOPIC_OPTIONS.map(({ id, label }) => (
              <option key={id} value={id}>
                {t(label, NEWS_TOPIC_EN.get(id)?.label ?? label)}
              </option>
            ))}
          </Select>
        </Field>
        <div className="field">
          <span className="field-label">{captions.sort}</span>
          <Segments
            label={captions.sort}
            value={sortBy}
            disabled={isBusy}
            choices={NEWS_SORT_OPTIONS.map(({ id, desc }) => ({
              value: id,
              label: sortWords[id].label,
              title: t(desc, sortWords[id].titleEn),
            }))}
            onChange={(value) => change({ sortBy: value })}
          />
        </div>
        <div className="field">
          <span className="field-label">
            {captions.count} <b className="num">{t(`${limit} bài`, `${limit} items`)}</b>
          </span>
          <div className="line">
            <Segments
              className="grow"
              label={captions.count}
              value={limit}
              disabled={isBusy}
              choices={NEWS_COUNT_PRESETS.map((count) => ({ value: count, label: count }))}
              onChange={(value) => change({ limit: value })}
            />
            <NumberField
              label={t('Nhập số lượng tùy chỉnh (1-50 bài)', 'Custom count (1–50 articles)')}
              title={t('Nhập số lượng tùy chỉnh (1-50 bài)', 'Custom count (1–50 articles)')}
              value={limit}
              min={1}
              max={MOST_ARTICLES}
              disabled={isBusy}
              readOther={(text) => (Number.parseInt(text, 10) <= 0 ? 1 : limit)}
              onCommit={(value) => change({ limit: value })}
            />
          </div>
        </div>
        <div className="field">
          <span className="field-label">{captions.time}</span>
          <Segments
            label={captions.time}
            value={timeframe}
            disabled={isBusy}
            choices={NEWS_TIMEFRAME_OPTIONS.map(({ id, shortLabel }) => ({
              value: id,
              label: t(shortLabel, NEWS_TIMEFRAME_EN.get(id) ?? shortLabel),
            }))}
            onChange={(value) => change({ timeframe: value })}
          />
        </div>
        <Field label={t('Từ khóa lọc thêm (không bắt buộc)', 'Keyword Filter (Optional)')}>
          <Input
            value={keywordFilter}
            disabled={isBusy}
            placeholder={t(
              'VD: AI, iPhone, chứng khoán (ngăn cách bằng dấu phẩy)',
              'e.g. AI, iPhone, stocks (comma-separated)',
            )}
            onChange={(event) => change({ keywordFilter: event.target.value })}
            onKeyDown={(event) => {
              if (event.key === 'Enter') void discover()
            }}
          />
        </Field>
      </div>
      <div className="scan-chips">
        {QUICK_TOPIC_IDS.map((id) => {
          const { shortLabel } = getNewsTopicOption(id)
          return (
            <Chip key={id} pressed={id === topic} disabled={isBusy} onClick={() => chooseTopic(id)}>
              {t(shortLabel, NEWS_TOPIC_EN.get(id)?.shortLabel ?? shortLabel)}
            </Chip>
          )
        })}
      </div>
    </div>
  )
}
