/** The error of a failed write as a sentence that tells the user what to do next. */
export function explainWriteError(error: unknown, what: string, folder: string): Error {
  const isDiskFull = (error as NodeJS.ErrnoException | null)?.code === 'ENOSPC'
  const advice = isDiskFull
    ? 'Ổ đĩa đã đầy. Hãy xóa bớt tệp rồi xuất lại.'
    : `Hãy kiểm tra quyền ghi của thư mục "${folder}" rồi xuất lại.`
  return new Error(`Không ghi được ${what}. ${advice}`, { cause: error })
}
