/*
 * Describes the request to correct a missed punch. Choosing a time makes the server count the
 * user's requests in that month, and the form shows the number beside the fields.
 */
import { ref } from 'vue'
import { Count } from '@/api/ApprovalFormList'
import { useUser } from '@/store/user'
import { guid, where } from '@/utils/where'
import { useCounted } from './counting'
import { annex, applicant, moment } from './fields'
import type { Request } from './request'

export const missedPunch: Request = {
  applyType: 4,
  name: '补卡申请',
  icon: 'punch',
  use: (values, organisation) => ({
    /** Counts the approved and pending requests of the same month. */
    settle: useCounted(
      values,
      { Number: '' },
      () => (values.BeginTime ? { year: Number(values.BeginTime.slice(0, 4)), month: Number(values.BeginTime.slice(5, 7)) } : undefined),
      async ({ year, month }) => {
        // The status test needs its parentheses, since `and` binds more tightly than `or`.
        const ofUser = where`ApplyType=4 and UserID=${guid(useUser().UserID)} and (AuditStatus=2 or AuditStatus=3)`
        // For "2024-03-15 08:30" the slices above give year 2024 and month 3. Another day in March
        // leaves the parameters equal, so no new request is sent.
        const inMonth = where`${ofUser} and BeginTime.Value.Year=${year} and BeginTime.Value.Month=${month}`
        return { Number: await Count({ orgID: organisation, where: inMonth }) }
      }
    ),
    fields: [
      ...applicant('姓名', '岗位'),
      moment('BeginTime', '补打卡时间'),
      { code: 'Number', label: '本月已补打卡次数', el: 'span', placeholder: '--', required: false },
      annex
    ],
    help: ref({
      lines: [
        '1、固定四次打卡人员，补卡时间选择当日漏打卡上下班时间点（如：8:30,12:00,14:30,18:00）',
        '2、弹性工作时间人员，补卡时间与上班或下班有打卡时间累计须满足7小时',
        '3、请准确填写补卡日期和补卡时间'
      ]
    })
  })
}
