/*
 * Describes the overtime request for the approval form: its fields, help, validation and the
 * record to send. `use` presets the overtime kind, then returns parts that work on the same
 * `values` object. `settle` asks the server for the total over the chosen times, and `complaint`
 * and `record` later read that total from `values`.
 */
import { ref } from 'vue'
import { GetSummaryOvertimeDuration } from '@/api/ApprovalFormList'
import { overtimeKinds } from '@/entities/request'
import { useDuration } from './counting'
import { annex, applicant, moment, note } from './fields'
import type { Request } from './request'

/**
 * Relies on the order of `overtimeKinds`: the first entry is the preset, and the second is the one
 * that changes `NeedClockIn`.
 */
const [inside, outside] = overtimeKinds

export const workOvertime: Request = {
  applyType: 3,
  name: '加班申请',
  icon: 'overtime',
  use(values, organisation) {
    // Runs before the fields are returned, so the select starts with a choice; a kind already in
    // `values` is overwritten.
    values.needClockin = inside
    return {
      settle: useDuration(
        values,
        () => ({ overtimeType: 0 }),
        times => GetSummaryOvertimeDuration({ OrganizeInfoID: organisation, ...times })
      ),
      fields: [
        ...applicant('申请人', '职位'),
        { code: 'needClockin', label: '加班类别', el: 'select', list: [inside, outside], placeholder: '请选择' },
        moment('BeginTime', '开始时间'),
        moment('EndTime', '结束时间'),
        note('Reason', '加班事宜'),
        { code: 'TotalHours', label: '加班时长', el: 'span', placeholder: '--', required: false },
        annex
      ],
      help: ref({
        lines: [
          '1、工作日晚上加班开始时间必须大于18:00 才可以发起审批。',
          '2、实际加班时间以钉钉打卡时间为准。',
          '3、加班时长可用于当季度内调休，次季度首月10号前系统自动清零。'
        ]
      }),
      // A total of 0.5 gives the message. A missing total converts to NaN, which is not below 1,
      // so nothing is reported here.
      complaint: () => (Number(values.TotalHours) < 1 ? '加班时长必须大于一个小时!' : undefined),
      // `needClockin` holds the chosen text and is blanked; `NeedClockIn`, which differs only in
      // case, is false for the second kind and otherwise undefined.
      record: () => ({
        TotalDays: undefined,
        TotalHours: values.TotalHours,
        needClockin: undefined,
        NeedClockIn: values.needClockin === outside ? false : undefined
      })
    }
  }
}
