/*
 * Switches the studio between making videos from existing footage and from articles. The current
 * mode lives in the store, and the tabs pass a choice straight to its setter.
 */
import { FileVideo, Newspaper } from 'lucide-react'
import type { InputSourceMode } from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Icon, Tabs } from '../../ui/index.ts'

/** What videos are made from. */
export function ModeTabs() {
  const { t } = useUiLang()
  const mode = useLumetraStore((studio) => studio.inputSourceMode)
  const setMode = useLumetraStore((studio) => studio.setInputSourceMode)
  // The type argument makes the compiler reject a choice that is not a known mode. Labels and
  // titles are built anew on each drawing, so they follow a change of language at once.
  return (
    <Tabs<InputSourceMode>
      className="mode-tabs"
      label={t('Chế độ làm việc chính', 'Primary workspace mode')}
      value={mode}
      onChange={setMode}
      choices={[
        {
          value: 'video',
          label: (
            <>
              <Icon icon={FileVideo} /> Video
            </>
          ),
          title: t(
            'Dựng & lồng tiếng từ nguồn Video có sẵn (hỗ trợ hàng loạt)',
            'Edit & dub from video sources (batch supported)',
          ),
        },
        {
          value: 'article',
          label: (
            <>
              <Icon icon={Newspaper} /> {t('Bài Báo', 'Articles')}
            </>
          ),
          title: t(
            'Chuyển bài báo / RSS thành video bản tin có ảnh & giọng đọc',
            'Turn web articles / RSS feeds into narrated news videos',
          ),
        },
      ]}
    />
  )
}
