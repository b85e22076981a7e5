import { countCorrected, tell, useLumetraStore } from '../store/index.ts'

/**
 * Settles for whom the film on the screen is made, before films are made of what waits. Who chose the next customer's logo
 * or number first, and no name yet, has to hear that the former one's films get it.
 */
export function settleBeforeRun(): void {
  const studio = useLumetraStore.getState()
  const { channelBadge } = studio.brandKit
  const count = countCorrected(studio)
  studio.settleFilm()
  if (count === 0) return
  tell(
    'info',
    `${count} mục chờ của ${channelBadge} cũng nhận thay đổi vừa làm ở video đang mở, như số hay logo. Nếu đó là của khách khác, hãy dừng, hoàn tác rồi sửa những mục đã có kịch bản.`,
    `${count} waiting items of ${channelBadge} also get what you changed in the open video, such as its number or logo. If that is another customer's, stop, undo, and correct those that have a script by then.`,
  )
}
