import { Check, Film, ImageIcon, Plus, Trash2, X } from 'lucide-react'
import { buildLocalMediaUrl, type CustomBackgroundItem, isSameFile } from '../../../shared/index.ts'
import { useIsFileGone } from '../../platform/index.ts'
import { fileName, useLumetraStore, usePageAddress, useUiLang } from '../../store/index.ts'
import { Button, Card, Icon, IconButton, Note, SliderRow } from '../../ui/index.ts'
import { BackdropPicture } from './backdrop-picture.tsx'
import { activateCustomBg, handlePickCustomBackground } from './choose-backdrop.ts'

function OwnBackdropCard({ item }: { item: CustomBackgroundItem }) {
  const { t } = useUiLang()
  const isActive = useLumetraStore(({ customOverlay: { background } }) =>
    isSameFile(background.customMediaPath, item.path),
  )
  const dimPercent = useLumetraStore(({ customOverlay }) => customOverlay.background.dimPercent ?? 0)
  const { removeCustomBackgroundItem } = useLumetraStore.getState()
  const address = usePageAddress(buildLocalMediaUrl(item.path))
  return (
    <div className="own-backdrop">
      <Card
        className="backdrop-card"
        pressed={isActive}
        title={item.path}
        onClick={() => activateCustomBg(item.path, item.kind)}
      >
        <BackdropPicture
          marks={
            <>
              <span className="thumb-tag">
                <Icon icon={item.kind === 'video' ? Film : ImageIcon} />
              </span>
              {isActive && <Icon icon={Check} className="backdrop-tick" />}
            </>
          }
        >
          {item.kind === 'video' ? (
            // The time makes the browser draw a frame, which the metadata alone would not.
            <video src={`${address}#t=0.1`} muted preload="metadata" />
          ) : (
            <img src={address} alt="" loading="lazy" draggable={false} />
          )}
          {isActive && <span style={{ background: '#000', opacity: Math.min(0.85, dimPercent / 100) }} />}
        </BackdropPicture>
        <span className="cut">{item.name}</span>
      </Card>
      <IconButton
        size="sm"
        className="own-backdrop-remove"
        label={t('Xóa khỏi danh sách nền đã lưu', 'Remove from saved backdrops')}
        onClick={() => removeCustomBackgroundItem(item.id)}
      >
        <Icon icon={Trash2} />
      </IconButton>
    </div>
  )
}

function ActiveFile({ path }: { path: string }) {
  const { t } = useUiLang()
  const dimPercent = useLumetraStore(({ customOverlay }) => customOverlay.background.dimPercent ?? 0)
  const { updateCustomBackground } = useLumetraStore.getState()
  const isGone = useIsFileGone(path)
  return (
    <>
      <div className="line">
        <span className="field-label">{t('Đang dùng:', 'Active:')}</span>
        <span className="cut grow" title={path}>
          {fileName(path)}
        </span>
        <IconButton
          size="sm"
          label={t('Gỡ nền ngoài', 'Remove custom backdrop')}
          onClick={() =>
            updateCustomBackground({ mode: 'preset_deck', customMediaPath: '', customMediaKind: undefined })
          }
        >
          <Icon icon={X} />
        </IconButton>
      </div>
      {isGone && (
        <Note tone="warn">
          {t(
            'Không tìm thấy file này. Video sẽ không có nền này.',
            'File not found. The video will not have this backdrop.',
          )}
        </Note>
      )}
      <SliderRow
        label={t('Làm tối nền ngoài', 'Dim backdrop')}
        title={t('Làm tối nền ngoài (tăng tương phản chữ)', 'Dim backdrop (improve text contrast)')}
        value={dimPercent}
        min={0}
        max={80}
        step={5}
        shown={`${dimPercent}%`}
        onChange={(value) => updateCustomBackground({ dimPercent: value })}
      />
    </>
  )
}

/** The pictures and clips that the user has put behind her scenes. */
export function OwnBackdrops() {
  const { t } = useUiLang()
  const library = useLumetraStore((studio) => studio.customBackgroundLibrary)
  const path = useLumetraStore(({ customOverlay }) => customOverlay.background.customMediaPath.trim())
  const add = t('Thêm Ảnh / Video', 'Add Image / Video')
  return (
    <>
      <div className="line">
        <span className="field-label">
          {t('Ảnh / Video Nền Riêng', 'Custom Images / Videos')} ({library.length})
        </span>
        <Button size="sm" className="push" onClick={() => void handlePickCustomBackground()}>
          <Icon icon={Plus} /> {add}
        </Button>
      </div>
      {library.length > 0 ? (
        <div className="thirds">
          {library.map((item) => (
            <OwnBackdropCard key={item.id} item={item} />
          ))}
        </div>
      ) : (
        <p className="hint">
          {t('Bấm ', 'Click ')}
          <b>+ {add}</b>
          {t(
            ' để nạp nền riêng của bạn (hỗ trợ PNG, JPG, MP4, MOV) và tự lưu dùng lại nhiều lần.',
            ' to upload your own backdrop (PNG, JPG, MP4, MOV) and save it for reuse.',
          )}
        </p>
      )}
      {path && <ActiveFile path={path} />}
    </>
  )
}
