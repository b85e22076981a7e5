import { Radar, Square, Star, X } from 'lucide-react'
import {
  INTERNATIONAL_NEWS_SOURCES,
  type InternationalNewsSource,
  matchInternationalNewsSourceByUrl,
  matchOpenLicenseSourceByUrl,
} from '../../../shared/index.ts'
import { useUiLang } from '../../store/index.ts'
import { Button, Checkbox, Chip, classes, Icon, IconButton, Input } from '../../ui/index.ts'
import { isSameSource, normalizeSavedSource } from './saved-sources.ts'
import type { NewsScanner } from './use-news-scanner.ts'

export const EXAMPLE_FEED = 'https://baocuaban.example/rss'

function SiteLine({ scanner }: { scanner: NewsScanner }) {
  const { t } = useUiLang()
  const { state, change, discover, stop, toggleSaved } = scanner
  const isBusy = state.work !== undefined
  const isBlank = state.siteUrl.trim() === ''
  const source = normalizeSavedSource(state.siteUrl)
  const isSaved =
    source !== undefined && state.savedSources.some((saved) => isSameSource(saved, source.domain))
  const placeholder = t(
    `Nhập tên miền website hoặc đường dẫn RSS Feed của bạn (VD: ${EXAMPLE_FEED})...`,
    `Enter your website domain or authorized RSS feed URL (e.g. ${EXAMPLE_FEED})...`,
  )
  return (
    <div className="line">
      <Input
        className="grow"
        data-autofocus
        value={state.siteUrl}
        disabled={isBusy}
        placeholder={placeholder}
        aria-label={t('Trang web hoặc RSS', 'Website or RSS')}
        onChange={(event) => change({ siteUrl: event.target.value })}
        onKeyDown={(event) => {
          if (event.key === 'Enter') void discover()
        }}
      />
      <Button
        className={classes(isSaved && 'is-saved')}
        disabled={isBusy || isBlank}
        title={
          isSaved
            ? t('Bỏ lưu nguồn này khỏi Nguồn của tôi', 'Remove this source from My Sources')
            : t('Lưu nguồn này để chọn nhanh 1 chạm lần sau', 'Save this source for 1-click reuse later')
        }
        onClick={toggleSaved}
      >
        <Icon icon={Star} /> {isSaved ? t('Đã lưu', 'Saved') : t('Lưu nguồn', 'Save')}
      </Button>
      {isBusy ? (
        <Button kind="danger" onClick={stop}>
          <Icon icon={Square} /> {t('Dừng', 'Stop')}
        </Button>
      ) : (
        <Button kind="primary" disabled={isBlank || !state.rightsConfirmed} onClick={discover}>
          <Icon icon={Radar} /> {t('Quét Nguồn RSS / Web', 'Scan RSS / Web')}
        </Button>
      )}
    </div>
  )
}

function OutletChips({ scanner, active }: { scanner: NewsScanner; active?: InternationalNewsSource }) {
  const { t } = useUiLang()
  return (
    <div className="scan-chips">
      <span className="hint">{t('Báo quốc tế:', 'Global press:')}</span>
      {INTERNATIONAL_NEWS_SOURCES.map((outlet) => (
        <Chip
          key={outlet.domain}
          pressed={outlet.domain === active?.domain}
          disabled={scanner.state.work !== undefined}
          title={t(
            `${outlet.label} (${outlet.regionVi}) — ${outlet.topicHintVi}`,
            `${outlet.label} (${outlet.regionEn}) — ${outlet.topicHintEn}`,
          )}
          onClick={() => scanner.chooseOutlet(outlet)}
        >
          {outlet.label}
        </Chip>
      ))}
    </div>
  )
}

/** What is known about the typed site: who it is, or under which licence it may be used. */
function SourceFacts({ siteUrl, outlet }: { siteUrl: string; outlet?: InternationalNewsSource }) {
  const { t } = useUiLang()
  if (outlet)
    return (
      <p className="hint">
        <span className="scan-outlet">✓ {outlet.label}</span>{' '}
        {t(
          `(${outlet.regionVi}) — ${outlet.topicHintVi} · `,
          `(${outlet.regionEn}) — ${outlet.topicHintEn} · `,
        )}
        {t(
          'Quét RSS trực tiếp · Tự động trích xuất nội dung & hình ảnh sắc nét',
          'Direct RSS scan · Auto-extracts full article content & sharp photos',
        )}
      </p>
    )
  const open = matchOpenLicenseSourceByUrl(siteUrl)
  if (!open) return null
  const licence = /cc\s*by/i.test(open.licenseBadge) ? ` (${open.licenseBadge})` : ''
  return (
    <p className="hint is-ok">
      ✓ {open.label}
      {licence} —{' '}
      {t(
        `${open.topicHintVi} · ${open.attributionNoteVi} `,
        `${open.topicHintEn} · ${open.attributionNoteEn} `,
      )}
      {t('(Tự động lọc ảnh hãng tin bên thứ 3)', '(Auto-filters third-party wire photos)')}
    </p>
  )
}

function SavedSources({ scanner }: { scanner: NewsScanner }) {
  const { t } = useUiLang()
  const { state, change, removeSource } = scanner
  const isBusy = state.work !== undefined
  const typed = normalizeSavedSource(state.siteUrl)
  return (
    <div className="scan-chips">
      <span className="hint">{t('Nguồn của tôi:', 'My sources:')}</span>
      {state.savedSources.map((source) => (
        <span key={source.domain} className="scan-saved">
          <Chip
            pressed={typed !== undefined && isSameSource(source, typed.domain)}
            disabled={isBusy}
            title={source.domain}
            onClick={() => change({ siteUrl: source.domain })}
          >
            {source.label}
          </Chip>
          <IconButton
            size="sm"
            disabled={isBusy}
            label={t(`Xóa nguồn ${source.label}`, `Remove source ${source.label}`)}
            title={t('Xóa khỏi danh sách đã lưu', 'Remove from saved sources')}
            onClick={() => removeSource(source.domain)}
          >
            <Icon icon={X} />
          </IconButton>
        </span>
      ))}
      {state.savedSources.length === 0 && (
        <span className="hint">
          {t(
            'Chưa có nguồn đã lưu — nhập link web/RSS hợp lệ rồi bấm "Lưu nguồn" để dùng lại 1 chạm.',
            'No saved sources yet — enter an authorized web/RSS link and click "Save" for 1-click reuse.',
          )}
        </span>
      )}
    </div>
  )
}

/** Where the news come from: the typed site, the outlets on offer and the user's own sources. */
export function SourceArea({ scanner }: { scanner: NewsScanner }) {
  const { t } = useUiLang()
  const { siteUrl, rightsConfirmed } = scanner.state
  const outlet = matchInternationalNewsSourceByUrl(siteUrl)
  return (
    <div className="stack">
      <SiteLine scanner={scanner} />
      <OutletChips scanner={scanner} active={outlet} />
      <SourceFacts siteUrl={siteUrl} outlet={outlet} />
      <SavedSources scanner={scanner} />
      <Checkbox checked={rightsConfirmed} onChange={scanner.confirmRights}>
        {t(
          'Tôi xác nhận mình sở hữu hoặc có quyền sử dụng hợp pháp nội dung / hình ảnh từ địa chỉ RSS/Web trên và chịu trách nhiệm tuân thủ bản quyền.',
          'I confirm I own or hold lawful authorization to use content and images from this RSS/Web source and accept full copyright responsibility.',
        )}
      </Checkbox>
    </div>
  )
}
