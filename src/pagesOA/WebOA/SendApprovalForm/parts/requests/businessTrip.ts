/*
 * Describes the business trip request: its form fields, and a duration that the server computes
 * from the two times.
 */
import { GetSummaryApplyDuration } from '@/api/ApprovalFormList'
import { useDuration } from './counting'
import { applicant, durationFields, hierarchy, moment, note } from './fields'
import type { Request } from './request'

export const businessTrip: Request = {
  applyType: 2,
  name: '出差申请',
  icon: 'trip',
  // Days off count towards a trip, hence the fixed `true`. The form has to await `settle` before
  // it reads the duration.
  use: (values, organisation) => ({
    settle: useDuration(
      values,
      () => ({ isIncludeVacation: true }),
      times => GetSummaryApplyDuration({ OrganizeInfoID: organisation, ...times })
    ),
    fields: [
      ...applicant('申请人', '职位'),
      hierarchy,
      moment('BeginTime', '出行开始日期'),
      moment('EndTime', '出行结束日期'),
      ...durationFields,
      note('Address', '出差地点'),
      note('Reason', '出差事由')
    ]
  })
}
