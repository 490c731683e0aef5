/** Times are stored as Beijing time without a time zone. China has a single zone and no daylight saving time. */
const ahead = 8 * 3_600_000

export const timeText = (moment: number): string => new Date(moment + ahead).toISOString().slice(0, 19)
export const now = (): string => timeText(Date.now())

/** Converts "2026-03-05", "2026-03-05 08:30" and "2026-03-05T00:30:00Z" to the stored format, which sorts as text. */
export function moment(text: string): string {
  if (text.endsWith('Z')) return timeText(Date.parse(text) || 0)
  return `${text.slice(0, 10)}T${text.slice(11, 19)}${'00:00:00'.slice(Math.max(text.length - 11, 0))}`
}
