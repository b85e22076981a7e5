import { errorText } from '../../../shared/index.ts'
import { loadOptionalHtmlImage } from '../../overlay/index.ts'
import { fileName, tell, useLumetraStore } from '../../store/index.ts'
import { showLogo } from './show-logo.ts'

interface LogoWords {
  attached: readonly [vi: string, en: string]
  failed: readonly [vi: string, en: string]
}

/** Lets the user choose a picture and hands it over once it can be shown; else the old logo stays. */
async function pickLogo(
  attach: (logoPath: string, proportion: number) => void,
  { attached, failed }: LogoWords,
): Promise<void> {
  try {
    const path = await window.lumetraApi.selectBrandImageFile()
    if (!path) return
    const name = fileName(path)
    const dataUrl = await window.lumetraApi.readImageDataUrl(path)
    const picture = dataUrl && (await loadOptionalHtmlImage(dataUrl))
    if (!picture) {
      tell(
        'error',
        `Không đọc được ảnh “${name}”. Hãy chọn ảnh PNG, JPG hoặc WebP dưới 24 MB.`,
        `Couldn't read “${name}”. Choose a PNG, JPG or WebP under 24 MB.`,
      )
      return
    }
    useLumetraStore.getState().setImageDataUrl(path, dataUrl)
    attach(path, picture.naturalHeight / picture.naturalWidth)
    tell('success', `${attached[0]} ${name}`, `${attached[1]} ${name}`)
  } catch (error) {
    tell('error', `${failed[0]} ${errorText(error)}`, `${failed[1]} ${errorText(error)}`)
  }
}

export const handlePickStaticLogo = (): Promise<void> =>
  pickLogo(showLogo, {
    attached: ['Đã gắn Logo kênh:', 'Attached channel logo:'],
    failed: ['Lỗi chọn Logo:', 'Logo pick error:'],
  })

export const handlePickBouncingLogo = (): Promise<void> =>
  pickLogo((logoPath) => useLumetraStore.getState().updateBouncingLogo({ enabled: true, logoPath }), {
    attached: ['Đã gắn Logo chạy nảy:', 'Attached bouncing logo:'],
    failed: ['Lỗi chọn Logo chạy nảy:', 'Bouncing logo error:'],
  })

/** Takes the logo of the brand kit onto the video. */
export function handleSyncFromBrandLogo(): void {
  const { brandKit } = useLumetraStore.getState()
  if (!brandKit.logoPath) return
  showLogo(brandKit.logoPath)
  tell(
    'success',
    'Đã lấy Logo Kênh đưa lên khung 9:16 (có thể kéo tự do).',
    'Synced Brand Kit logo to the 9:16 canvas (drag freely to reposition).',
  )
}
