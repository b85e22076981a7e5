import { Image, Newspaper } from 'lucide-react'
import { useState } from 'react'
import { foldVietnamese, resolveArticlePreviewThumbUrl } from '../../../shared/index.ts'
import { toPageAddress } from '../../platform/index.ts'
import { useUiLang } from '../../store/index.ts'
import { classes, Icon } from '../../ui/index.ts'

const NO_NAME = 'NEWS'

/** The letters that stand for a site without a picture. */
export function siteInitials(siteName = ''): string {
  const plain = foldVietnamese(siteName)
    .replace(/[^A-Za-z\d\s]/g, '')
    .trim()
  return plain.slice(0, 4).toUpperCase() || NO_NAME
}

function Letters({ siteName }: { siteName?: string }) {
  return (
    <span className="scan-thumb-site">
      <Icon icon={Newspaper} />
      {siteInitials(siteName)}
    </span>
  )
}

function Picture({ address, siteName }: { address: string; siteName?: string }) {
  const [state, setState] = useState<'loading' | 'loaded' | 'error'>('loading')
  if (state === 'error') return <Letters siteName={siteName} />
  return (
    <>
      {state === 'loading' && (
        <span className="skeleton scan-thumb-wait">
          <Icon icon={Image} />
        </span>
      )}
      <img
        className={classes(state === 'loading' && 'is-loading')}
        src={toPageAddress(address)}
        alt=""
        loading="lazy"
        decoding="async"
        draggable={false}
        // A picture that has come but isn't decoded yet would be a black box.
        onLoad={(event) =>
          event.currentTarget.decode().then(
            () => setState('loaded'),
            () => setState('error'),
          )
        }
        onError={() => setState('error')}
      />
    </>
  )
}

/** An article's picture: its downloaded one, the one on the web, or the letters of its site. */
export function ArticleThumbnailBox({
  localPath,
  remoteUrl,
  siteName,
  mediaCount = 0,
}: {
  localPath?: string
  remoteUrl?: string
  siteName?: string
  mediaCount?: number
}) {
  const { t } = useUiLang()
  const address = resolveArticlePreviewThumbUrl(localPath, remoteUrl)
  return (
    <span className="scan-thumb">
      {address ? <Picture key={address} {...{ address, siteName }} /> : <Letters siteName={siteName} />}
      {mediaCount > 0 && (
        <span className="scan-thumb-count">{t(`${mediaCount} ảnh`, `${mediaCount} img`)}</span>
      )}
    </span>
  )
}
