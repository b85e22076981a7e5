/*
 * Gives the voice set-up its Vietnamese wording and the means to deliver it: a plain line on
 * standard output, an error whose message is meant for the user, and a progress display. Callers
 * hand a text to say or make it the message of a SetupError. The progress display writes to the
 * same stream and remembers its last step, so it stays quiet until that changes.
 */
import { VOICES_COMMAND } from '../../src/host/index.ts'

/** What the set-up of the voices says. */
export const TEXTS = {
  studioIsOpen: `Hãy đóng Lumetra rồi chạy lại ${VOICES_COMMAND}.`,
  noPython: `Cần Python từ 3.10 đến 3.13. Hãy cài Python 3.11 rồi chạy lại ${VOICES_COMMAND}.`,
  noVenv: `Python trên máy chưa tạo được môi trường riêng. Hãy gõ lệnh này rồi chạy lại ${VOICES_COMMAND}: sudo apt install python3-venv`,
  otherPython: (folder: string) =>
    `${folder} là môi trường Python của chương trình khác nên được giữ nguyên. Hãy chuyển nó đi rồi chạy lại.`,
  online: 'Đang cài giọng Edge (edge-tts)…',
  onlineFailed: `Chưa cài được giọng Edge. Hãy chạy lại ${VOICES_COMMAND} sau.`,
  natural: 'Giọng tự nhiên: tải khoảng 1 GB, chiếm tối đa 3 GB trên ổ đĩa.',
  packages: 'Đang cài bộ đọc…',
  models: 'Đang tải giọng',
  checking: 'Đang kiểm tra các file đã có…',
  speaking: 'Đang đọc thử một câu…',
  samples: 'Đang đọc mẫu của từng giọng',
  done: 'Xong. Hãy mở lại Lumetra: các giọng CPU giờ đọc tự nhiên.',
  // The free space comes as finished text, so rounding it is up to the caller.
  noRoom: (needed: number, free: string) =>
    `Cần ${needed} GB trống, ổ đĩa chỉ còn ${free} GB. Hãy dọn bớt rồi chạy lại.`,
  noNetwork: `Mất kết nối. Phần đã tải vẫn còn; hãy chạy lại ${VOICES_COMMAND} khi có mạng.`,
  cannotSpeak: 'Giọng tự nhiên không đọc được trên máy này. Lumetra vẫn dùng giọng máy đơn giản.',
  notInstalled: `Chưa có giọng tự nhiên. Hãy chạy ${VOICES_COMMAND} trước.`,
  noCard: 'Giọng GPU cần card NVIDIA có ít nhất 4 GB bộ nhớ. Máy này không có nên chưa tải gì.',
  gpuLicence:
    'Mô hình của Giọng GPU có giấy phép CC BY-NC 4.0 (https://creativecommons.org/licenses/by-nc/4.0/deed.vi).\n' +
    'Tải khoảng 8 GB, chiếm khoảng 15 GB trên ổ đĩa.',
  gpuQuestion:
    'Giọng GPU chỉ dành cho mục đích phi thương mại: không dùng cho quảng cáo, bán hàng hay kênh kiếm tiền. Vẫn cài? (có/không)',
  noTerminal: 'Hãy chạy lệnh này trong cửa sổ dòng lệnh để trả lời. Chưa tải gì.',
  gpuDeclined: 'Không cài Giọng GPU. Chưa tải gì.',
  gpuCannotSpeak: 'Giọng GPU không đọc được trên máy này. Các giọng khác vẫn như trước.',
  gpuDone: 'Xong. Hãy mở lại Lumetra để dùng Giọng GPU.',
  failed: `Chưa cài xong. Hãy chạy lại ${VOICES_COMMAND}.`,
} as const

/** An end of the set-up that the user can understand. */
export class SetupError extends Error {
  /**
   * Makes a printed error show this name instead of the inherited "Error".
   */
  override name = 'SetupError'
}

export const say = (text: string) => process.stdout.write(`${text}\n`)

/** Shows how far something is: on a terminal in one line, elsewhere in steps of a tenth. */
export class ProgressLine {
  readonly #text: string
  readonly #total: number
  /**
   * Differs from step 0, so a first call at 0% still prints.
   */
  #shown = -1

  constructor(text: string, total: number) {
    this.#text = text
    this.#total = total
  }

  show(done: number, detail = ''): void {
    // A total of zero counts as finished, which avoids a division by zero. Rounding down keeps 100
    // for the real end: 199 of 200 gives 99.
    const percent = this.#total > 0 ? Math.floor((done / this.#total) * 100) : 100
    // Away from a terminal 37% becomes 30%, so a rising count leaves at most eleven lines in a
    // log.
    const step = process.stdout.isTTY ? percent : Math.floor(percent / 10) * 10
    // Only the step is compared: a new detail at an unchanged step isn't written.
    if (step === this.#shown) return
    this.#shown = step
    const line = `${this.#text}: ${step}%${detail}`
    // The carriage return lets a step overwrite the one before; the line break waits for 100%, so
    // that later output starts on its own line.
    process.stdout.write(process.stdout.isTTY ? `\r${line}${percent === 100 ? '\n' : ''}` : `${line}\n`)
  }
}
