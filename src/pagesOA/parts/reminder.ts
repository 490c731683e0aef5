/** Reminders in the user's calendar. Each belongs to one organisation. */
import dayjs from 'dayjs'
import { AddCalendar, editCalendar, getCalendar } from '@/api/UserCenter'
import { cutTime, daysBetween } from '@/common/dates'
import { dateTime } from '@/entities/codecs'
import { createMergedEdit } from '@/entities/edit'
import type { Reminder } from '@/entities/reminder'
import type { FormField, FormValues } from '@/forms/formList/fields'
import type { Accept } from '@/forms/formList/saving'
import { guid, where } from '@/utils/where'

export const reminderFields: FormField<keyof Reminder>[] = [
  { code: 'Content', label: '日程内容', el: 'textArea', errTips: '请输入相关信息' },
  { code: 'ReminderStartTime', label: '开始时间', el: 'date', timeType: 'datetime-all', required: false },
  {
    code: 'ReminderEndTime',
    label: '结束时间',
    el: 'date',
    timeType: 'datetime-all',
    required: false,
    refuse: ({ ReminderStartTime: start, ReminderEndTime: end }) =>
      start && end && dateTime.read(start) > dateTime.read(end) ? '结束时间不能早于开始时间' : undefined
  },
  { code: 'ReminderCycle', label: '提醒周期', placeholder: '请输入天数', type: 'digit', errTips: '提醒周期应为整数天', required: false }
]

/** The initial times of a new reminder: the whole day. */
export const wholeDay = (day: string) => ({ ReminderStartTime: `${day} 00:00:00`, ReminderEndTime: `${day} 23:59:59` })

/** Returns a reminder with its times. Without stored ones it lasts the whole day. */
export function timed(one: Reminder): Reminder {
  const whole = wholeDay(cutTime(one.Date))
  return {
    ...one,
    ReminderStartTime: one.ReminderStartTime || whole.ReminderStartTime,
    ReminderEndTime: one.ReminderEndTime || whole.ReminderEndTime
  }
}

type Place = Pick<Reminder, 'Organization_ID' | 'UserID' | 'Date'>

const valuesOf = ({ Content, ReminderStartTime, ReminderEndTime, ReminderCycle }: FormValues) => ({
  Content,
  ReminderStartTime,
  ReminderEndTime,
  ReminderCycle: Number(ReminderCycle) || 0
})

type Dated = Pick<Reminder, 'Date'> & Partial<Reminder>
/** Returns the day of a reminder in the calendar. It moves with the start, which other clients may have stored on an earlier day. */
export function dayOf({ ReminderStartTime }: FormValues, { Date: day, ReminderStartTime: before }: Dated): string {
  const start = dateTime.read(ReminderStartTime)
  return (start !== dateTime.read(before) && cutTime(start)) || day
}

/** Moves the end by as many days as the start. */
export function followStart(values: FormValues, before: unknown): void {
  const { ReminderStartTime: start, ReminderEndTime: end } = values
  const days = daysBetween(cutTime(dateTime.read(before)), cutTime(dateTime.read(start)))
  if (end && days) values.ReminderEndTime = dayjs(String(end)).add(Number(days), 'day').format('YYYY-MM-DD HH:mm:ss')
}

/** Saves a new reminder, and returns the message for the user. */
export async function addReminder(place: Place, values: FormValues): Promise<string> {
  await AddCalendar({ ...place, ...valuesOf(values), Date: dayOf(values, place) })
  return '添加成功'
}

/** Returns the function that saves a changed reminder, which returns the message for the user. */
export function createReminderEdit(opened: Reminder): (values: FormValues, accept: Accept) => Promise<string> {
  const save = createMergedEdit({
    opened,
    async newest() {
      const [stored] = await getCalendar({ where: where`ID=${guid(opened.ID)}` }, { quiet: true })
      return stored && timed(stored)
    },
    valuesOf: reminder => valuesOf({ ...reminder }),
    async send(merged, stored) {
      await editCalendar({ ...stored, ...merged, Date: dayOf(merged, stored) })
      return '修改成功'
    }
  })
  return (values, accept) => save(valuesOf(values), accept)
}
