import type { DialogRequest } from '../platform/dialog-commands.ts'

const MEDIA = ['mp4', 'mov', 'mkv', 'avi', 'webm', 'jpg', 'jpeg', 'png', 'webp']
const PROJECT = ['lumetra', 'json']

/** What each dialog is called and offers. */
export const DIALOGS = {
  media: {
    kind: 'open',
    title: 'Chọn video và ảnh',
    multiple: true,
    filter: { name: 'Video và ảnh', extensions: MEDIA },
  },
  mediaFolder: { kind: 'folder', title: 'Chọn thư mục ảnh và video' },
  outputFolder: { kind: 'folder', title: 'Chọn thư mục lưu video xuất ra' },
  music: {
    kind: 'open',
    title: 'Chọn nhạc nền',
    filter: { name: 'Âm thanh', extensions: ['mp3', 'wav', 'm4a', 'aac', 'ogg', 'flac', 'opus'] },
  },
  brandImage: {
    kind: 'open',
    title: 'Chọn logo hoặc ảnh thương hiệu',
    filter: { name: 'Ảnh', extensions: ['png', 'jpg', 'jpeg', 'webp'] },
  },
  background: {
    kind: 'open',
    title: 'Chọn ảnh hoặc video bên ngoài làm nền',
    filter: { name: 'Ảnh và video', extensions: MEDIA },
  },
  wavVoice: {
    kind: 'open',
    title: 'Chọn file giọng mẫu WAV (.wav)',
    filter: { name: 'WAV', extensions: ['wav'] },
  },
  cloneVoice: {
    kind: 'open',
    title: 'Chọn giọng mẫu để nhân bản (nên dài 6 đến 10 giây, file âm thanh hoặc video)',
    filter: {
      name: 'Âm thanh và video',
      extensions: ['wav', 'mp3', 'm4a', 'aac', 'ogg', 'flac', 'opus', 'mp4', 'mov', 'webm'],
    },
  },
  saveProject: {
    kind: 'save',
    title: 'Lưu dự án Lumetra (.lumetra)',
    filter: { name: 'Dự án Lumetra', extensions: PROJECT },
  },
  openProject: {
    kind: 'open',
    title: 'Mở dự án Lumetra (.lumetra)',
    filter: { name: 'Dự án Lumetra', extensions: PROJECT },
  },
} as const satisfies Record<string, DialogRequest>
