import { ImageOff, Search, X } from 'lucide-react'
import { memo } from 'react'
import type { MediaAsset } from '../../../shared/index.ts'
import { runsWork, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Icon, IconButton, Input } from '../../ui/index.ts'
import { hasArticleScript } from './article-script.ts'
import { startPictureDrag } from './drag.ts'
import { usePictureBin, usePictureLines } from './picture-bin.ts'
import { PictureTile } from './picture-tile.tsx'
import { assignPicture, importPictures, searchBinPictures } from './scene-pictures.ts'

const BinPicture = memo(function BinPicture({
  picture,
  number,
  line,
}: {
  picture: MediaAsset
  number: number
  line: number
}) {
  const hasScript = useLumetraStore(hasArticleScript)
  const assign = () => {
    const { selectedSceneId } = useLumetraStore.getState()
    if (hasScript && selectedSceneId) assignPicture(selectedSceneId, picture)
  }
  const hint = 'Kéo thả vào ô ảnh của bất kỳ câu nào bên dưới (hoặc bấm để gán vào câu đang chọn)'
  return (
    <li className="bin-picture">
      <PictureTile
        picture={picture}
        number={number}
        line={line}
        title={hasScript ? `${picture.name} — ${hint}` : picture.name}
        draggable
        onDragStart={(event) => startPictureDrag(event, picture)}
        onClick={assign}
      />
      <IconButton
        size="sm"
        className="on-picture"
        label="Xóa ảnh này khỏi kho"
        onClick={() => useLumetraStore.getState().removeAsset(picture.id)}
      >
        <Icon icon={X} />
      </IconButton>
    </li>
  )
})

function BinSearch({ query, onQuery }: { query: string; onQuery: (query: string) => void }) {
  const { t } = useUiLang()
  const isSearching = useLumetraStore((studio) => runsWork(studio, 'bin search'))
  const search = async () => {
    if (!isSearching && (await searchBinPictures(query))) onQuery('')
  }
  const label = t(
    'Tìm thêm ảnh web vào kho (VD: chứng khoán, nhà phố)...',
    'Search web photos to add to bin (e.g. stock market, EV)...',
  )
  return (
    <div className="line">
      <Input
        icon={Search}
        aria-label={label}
        placeholder={label}
        data-local-input="true"
        value={query}
        onChange={(event) => onQuery(event.target.value)}
        onKeyDown={(event) => {
          // While an input method composes a word, Enter belongs to it.
          if (event.key === 'Enter' && !event.nativeEvent.isComposing) void search()
        }}
      />
      <Button busy={isSearching} disabled={!query.trim()} onClick={search}>
        {t('Tìm', 'Find')}
      </Button>
    </div>
  )
}

/** The pictures that the article's lines may show, and where more come from. */
export function MediaBin(search: { query: string; onQuery: (query: string) => void }) {
  const { t, isEn } = useUiLang()
  const bin = usePictureBin()
  const lineOf = usePictureLines()
  return (
    <section className="source-half">
      <div className="line">
        <h4 className="cut">
          {t(`Ảnh Quét Được & Có Sẵn (${bin.length})`, `Fetched & Local Media (${bin.length})`)}
        </h4>
        <Button
          size="sm"
          className="push"
          title={t(
            'Thêm ảnh hoặc video có sẵn từ máy tính vào kho của mục này',
            'Import local photos or videos into this item’s media bin',
          )}
          onClick={importPictures}
        >
          {t('+ Máy', '+ Local')}
        </Button>
      </div>
      <BinSearch {...search} />
      {bin.length > 0 ? (
        <ul className="bin-pictures">
          {bin.map((picture, index) => (
            <BinPicture key={picture.path} picture={picture} number={index + 1} line={lineOf(picture.path)} />
          ))}
        </ul>
      ) : (
        <div className="empty bin-empty">
          <Icon icon={ImageOff} />
          <span className="empty-title">{t('Chưa có ảnh quét từ bài báo.', 'No media fetched yet.')}</span>
          {isEn ? (
            <span>
              Click <b>Generate Script</b> to auto-fetch photos, or <b>+ Local</b>.
            </span>
          ) : (
            <span>
              Bấm <b>Tạo Kịch Bản</b> để tự tìm đủ ảnh mạng, hoặc bấm <b>+ Máy</b>.
            </span>
          )}
        </div>
      )}
    </section>
  )
}
