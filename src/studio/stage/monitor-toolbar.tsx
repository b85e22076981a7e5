import { Film } from 'lucide-react'
import { ASPECT_RATIO_SPECS, VIDEO_ASPECT_RATIO_ORDER } from '../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../store/index.ts'
import { Icon, Input, Segments, Toolbar, ToolbarGroup } from '../ui/index.ts'
import { BlurTools } from './blur/blur-tools.tsx'

/** The project's title and the shape of its video. */
export function MonitorToolbar() {
  const { t } = useUiLang()
  const title = useLumetraStore((studio) => studio.projectTitle)
  const isArticle = useLumetraStore((studio) => studio.inputSourceMode === 'article')
  const aspectRatio = useLumetraStore((studio) => studio.aspectRatio)
  const { setProjectTitle, setAspectRatio } = useLumetraStore.getState()
  const placeholder = isArticle
    ? t('Tiêu đề bài báo...', 'Article title...')
    : t('Tên dự án video...', 'Project title...')
  return (
    <Toolbar label={t('Khung xem trước', 'Preview monitor')}>
      <ToolbarGroup>
        <Icon icon={Film} />
        <Input
          className="stage-title"
          value={title}
          placeholder={placeholder}
          aria-label={placeholder.replace('...', '')}
          title={title}
          onChange={(event) => setProjectTitle(event.target.value)}
        />
      </ToolbarGroup>
      <ToolbarGroup className="push">
        <Segments
          label={t('Tỷ lệ khung hình', 'Aspect ratio')}
          title={t(
            'Chọn nhanh tỷ lệ khung hình đầu ra (9:16, 3:4, 1:1, 4:3, 16:9)',
            'Quick-switch output aspect ratio (9:16, 3:4, 1:1, 4:3, 16:9)',
          )}
          value={aspectRatio}
          onChange={setAspectRatio}
          choices={VIDEO_ASPECT_RATIO_ORDER.map((id) => {
            const { shortLabel, width, height, labelVi, labelEn } = ASPECT_RATIO_SPECS[id]
            return { value: id, label: shortLabel, title: `${width}×${height} · ${t(labelVi, labelEn)}` }
          })}
        />
      </ToolbarGroup>
      <BlurTools />
    </Toolbar>
  )
}
