const PREFIX = 'NGÀY'

const twoDigits = (value: string | number | undefined): string => String(value).padStart(2, '0')

/** The badge of a day, given as day, month and year: "NGÀY 05/03/2026". */
export const dateBadge = ([day, month, year]: readonly (string | number)[], prefix = PREFIX): string =>
  `${prefix} ${twoDigits(day)}/${twoDigits(month)}/${year}`

/** The date badge of a news channel by the local calendar. */
export const formatTodayVietnameseBadge = (date = new Date(), prefix = PREFIX): string =>
  dateBadge([date.getDate(), date.getMonth() + 1, date.getFullYear()], prefix)

/** Whether a badge is that of a day on which a project was begun. */
export const isDayBadge = (text: string): boolean => /^NGÀY \d{2}\/\d{2}\/\d{4}$/.test(text)
