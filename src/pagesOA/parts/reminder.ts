/** Reminders in the user's calendar. Each belongs to one organisation. */
import { AddCalendar, editCalendar } from '@/api/UserCenter'
import { cutTime } from '@/common/dates'
import { dateTime } from '@/entities/codecs'
import type { Reminder } from '@/entities/reminder'
import type { FormField, FormValues } from '@/forms/formList/fields'

export const reminderFields: FormField<keyof Reminder>[] = [
  { code: 'Content', label: '日程内容', el: 'textArea', errTips: '请输入相关信息' },
  { code: 'ReminderStartTime', label: '开始时间', el: 'date', timeType: 'datetime-all', required: false },
  { code: 'ReminderEndTime', label: '结束时间', el: 'date', timeType: 'datetime-all', required: false },
  { code: 'ReminderCycle', label: '提醒周期', type: 'number', rexStr: /^\d*$/, errTips: '提醒周期应为整数天', required: false }
]

/** The whole day, unless the user says otherwise. */
export const wholeDay = (day: string) => ({ ReminderStartTime: `${day} 00:00:00`, ReminderEndTime: `${day} 23:59:59` })

/** A reminder with its times, also where the server holds none. */
export function timed(one: Reminder): Reminder {
  const whole = wholeDay(cutTime(one.Date))
  return {
    ...one,
    ReminderStartTime: one.ReminderStartTime || whole.ReminderStartTime,
    ReminderEndTime: one.ReminderEndTime || whole.ReminderEndTime
  }
}

/** Returns why a reminder can't be saved. */
export const reminderFault = ({ ReminderStartTime: start, ReminderEndTime: end }: FormValues): string | undefined =>
  start && end && dateTime.read(start) > dateTime.read(end) ? '结束时间不能早于开始时间' : undefined

type Place = Pick<Reminder, 'Organization_ID' | 'UserID' | 'Date'>

/** Saves a new reminder, or changes `old`, and answers the message for the user. */
export async function saveReminder(place: Place, values: FormValues, old?: Reminder): Promise<string> {
  const { Content, ReminderStartTime, ReminderEndTime, ReminderCycle } = values
  const record = { ...place, Content, ReminderStartTime, ReminderEndTime, ReminderCycle: Number(ReminderCycle) || 0 }
  if (old) await editCalendar({ ID: old.ID, IsFinish: old.IsFinish, ...record })
  else await AddCalendar(record)
  return old ? '修改成功' : '添加成功'
}
