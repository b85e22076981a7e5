/*
 * Draws the maker's name and slogan as a single button that opens the maker's home page, with its
 * texts in the chosen language.
 */
import { MAKER_DOMAIN } from '../../../shared/index.ts'
import { useUiLang } from '../../store/index.ts'
import { Badge, LumetraLogo, openWebPage } from '../../ui/index.ts'

/** Who made the studio, with the way to the maker's pages. */
export function BrandBlock() {
  const { t } = useUiLang()
  // The shared constant is a bare domain, shown as such in the slogan line; the tooltip and the
  // click both need the full address built here.
  const home = `https://${MAKER_DOMAIN}`
  return (
    <button
      type="button"
      className="brand"
      title={t(
        `Truy cập trang chủ ${home} — Hệ sinh thái Vantorelisk`,
        `Visit ${home} — Vantorelisk Ecosystem`,
      )}
      onClick={() => openWebPage(home)}
    >
      <LumetraLogo />
      <span>
        <span className="brand-name">
          Lumetra <Badge tone="accent">PRO</Badge>
        </span>
        <span className="brand-line">VANTORELISK</span>
        <span className="brand-line brand-slogan">
          <span>{t('Tin nhanh, hình chuẩn', 'Fast news, sharp pictures')}</span>
          <span>&nbsp;· {MAKER_DOMAIN} ↗</span>
        </span>
      </span>
    </button>
  )
}
