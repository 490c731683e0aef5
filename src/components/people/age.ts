import { getDateDiff } from '@/common/dates'
import { minute } from '@/entities/codecs'

/** When something happened, as cards tell it: "今天09:30", and the date once that is some days ago. Midnight stands for a day without a time. */
export const age = (time: unknown): string => (time ? (getDateDiff(minute.read(time)) ?? '').replace(/ ?00:00$/, '') : '')
