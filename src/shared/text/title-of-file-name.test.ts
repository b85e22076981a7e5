import { expect, it } from 'vitest'
import { titleOfFileName } from './title-of-file-name.ts'

it('finds no title in what a device or program calls a clip', () => {
  const names = [
    'VID_20260305_081244.mp4',
    'IMG_2034 (1).mp4',
    'IMG_E2034.MOV',
    'C0001.MP4',
    'DJI_20260305081244_0001_D.MP4',
    'RPReplay_Final1772686800.MP4',
    'ScreenRecording_03-05-2026 08-12-44_1.MP4',
    'Screen_Recording_20260305_081244_Chrome.mp4',
    'lv_0_20260305081244.mp4',
    'z5829012345678_0f3abc12de.mp4',
    'received_123456789.mp4',
    'WhatsApp Video 2026-03-05 at 08.12.44.mp4',
    'trim.8A3F2B1C-1234-4C1A-9F11-ABCDEF012345.MOV',
  ]
  expect(names.filter(titleOfFileName)).toEqual([])
})

it('keeps what somebody called it, also with numbers and models', () => {
  const names = [
    'Ghẹ 520k',
    'iPhone 15',
    'SH150i',
    'C200',
    'Z1000 2026',
    'Áo P2',
    'Screen iPad 10',
    'Final 2026',
    'Pin 5000mAh',
  ]
  expect(names.map((name) => titleOfFileName(`${name}.mp4`))).toEqual(names)
})
