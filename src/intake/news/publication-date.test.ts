import { beforeAll, expect, test, vi } from 'vitest'
import { formatPublishedLabel, parseDateTimestamp } from './publication-date.ts'

beforeAll(() => void vi.stubEnv('TZ', 'Asia/Ho_Chi_Minh'))

const at = (text: string) => new Date(`${text}+07:00`).getTime()
const now = at('2026-11-20T10:00:00')

test('reads dates as feeds, pages and addresses write them', () => {
  const cases: [text: string | undefined, read: string, precision: string][] = [
    ['11/8/2026 4:03:00 PM', '2026-11-08T16:03:00', 'exact'],
    ['11/8/2026 12:03 AM', '2026-11-08T00:03:00', 'exact'],
    ['11/8/2026', '2026-08-11T12:00:00', 'day'],
    ['Sat, 14 Nov 26 22:53:16 +0700', '2026-11-14T22:53:16', 'exact'],
    ['Sat, 14 Nov 2026 15:53:16 GMT', '2026-11-14T22:53:16', 'exact'],
    ['Sat, 14 Nov 2026 10:53:16 EST', '2026-11-14T22:53:16', 'exact'],
    ['14 Nov 2026 22:53 GMT+7', '2026-11-14T22:53:00', 'exact'],
    ['2026-11-14T15:53:16.250Z', '2026-11-14T22:53:16', 'exact'],
    ['2026-11-14 22:53:16+07', '2026-11-14T22:53:16', 'exact'],
    ['2026-11-14T22:53', '2026-11-14T22:53:00', 'exact'],
    ['Thứ 5, 28/05/2026 17:00:00 GMT+7', '2026-05-28T17:00:00', 'exact'],
    ['12-05-2024, 08:30', '2024-05-12T08:30:00', 'exact'],
    ['Thứ Năm, 05/11/2026 - 20:10', '2026-11-05T20:10:00', 'exact'],
    ['05/11/2026 | 20:10', '2026-11-05T20:10:00', 'exact'],
    ['20:10 05/11/2026', '2026-11-05T20:10:00', 'exact'],
    ['Cập nhật lúc 8:10:30 ngày 5/11/2026', '2026-11-05T08:10:00', 'exact'],
    ['05-11-2026 - 08:10 PM', '2026-11-05T20:10:00', 'exact'],
    ['2026/11/05 - 20:10', '2026-11-05T20:10:00', 'exact'],
    ['05/11/2026 20:10 PM', '2026-11-05T20:10:00', 'exact'],
    ['31/02/2024', '2024-03-02T12:00:00', 'day'],
    ['/2024/12/05/20241205-a.jpg', '2024-12-05T12:00:00', 'day'],
    ['5 phút trước', '2026-11-20T09:55:00', 'exact'],
    ['2h ago', '2026-11-20T08:00:00', 'exact'],
    ['3 ngày trước', '2026-11-17T10:00:00', 'day'],
    ['Vừa xong', '2026-11-20T09:30:00', 'day'],
    ['Hôm qua', '2026-11-19T10:00:00', 'day'],
  ]
  for (const [text, read, precision] of cases)
    expect(parseDateTimestamp(text, now), text).toEqual({ ms: at(read), precision })
  for (const text of [
    undefined,
    ' ',
    'cập nhật 5',
    '99999999999999 ngày trước',
    '25/13/2024',
    '23/11/2026',
    'Fri, 1 Jan 1999 10:00:00 GMT',
  ])
    expect(parseDateTimestamp(text, now), text).toEqual({ precision: 'none' })
})

test('says how long ago a story was published', () => {
  const minute = 60_000
  const cases: [age: number, label: string][] = [
    [-5 * minute, 'Vừa xong'],
    [minute / 2, 'Vừa xong'],
    [45 * minute, '45 phút trước'],
    [60 * minute, '1 giờ trước'],
    [24 * 60 * minute - minute, '23 giờ trước'],
    [24 * 60 * minute, '19/11/2026'],
  ]
  for (const [age, label] of cases) expect(formatPublishedLabel(now - age, now)).toBe(label)
  expect(formatPublishedLabel(at('2026-11-20T12:00:00'), now, 'day')).toBe('20/11/2026')
  expect(formatPublishedLabel(undefined, now)).toBe('Không rõ giờ đăng')
})
