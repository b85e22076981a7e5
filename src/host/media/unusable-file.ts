import type { RefusalReason } from '../../shared/index.ts'

const SENTENCES: Readonly<Record<RefusalReason, string>> = {
  empty: 'File này trống, không có nội dung.',
  text: 'File này là văn bản, không phải ảnh, video hay âm thanh.',
  tooLarge: 'Ảnh này quá lớn. Hãy thu nhỏ nó rồi thử lại.',
  format: 'Định dạng của file này chưa được hỗ trợ. Hãy lưu nó thành JPG, PNG hoặc MP4.',
  damaged: 'File này bị hỏng hoặc chưa tải xong.',
  forbidden: 'Bạn không có quyền đọc file này.',
  silentDrive: 'Ổ đĩa chứa file này không trả lời. Hãy kiểm tra kết nối của nó rồi thử lại.',
  network:
    'Lumetra không mở được file ở địa chỉ mạng. Trong Explorer, hãy bấm “Map network drive” (“Ánh xạ ổ đĩa mạng”) để thư mục đó có chữ ổ đĩa như Z:, rồi chọn lại ở đó.',
}

/** A file that no video can use; its message tells the user why. */
export class UnusableFileError extends Error {
  override name = 'UnusableFileError'
  readonly reason: RefusalReason

  constructor(reason: RefusalReason, message = SENTENCES[reason]) {
    super(message)
    this.reason = reason
  }
}
