/*
 * Describes the leave request, whose rules depend on the type of leave. The organisation's
 * settings supply the list of types, and the index of the chosen one decides whether days off
 * count, which help text appears and which hours are allowed. `complaint` judges hours that the
 * server has computed, so `settle` has to finish before it is called.
 */
import { computed, watch } from 'vue'
import { GetDirectives, GetOrzAttendanceSetting, GetRemainingDuration, GetSummaryApplyDuration } from '@/api/ApprovalFormList'
import { $tip } from '@/common/tip'
import { useLoad } from '@/components/load'
import { parseList } from '@/entities/json'
import { includesDaysOff } from '@/entities/request'
import type { Person } from '@/entities/user'
import { useDuration } from './counting'
import { annex, applicant, durationFields, hierarchy, moment, note } from './fields'
import type { Request } from './request'

/** Types of leave with special rules, by their index in the organisation's list. */
const [annual, compensatory, nursing] = [2, 3, 11]

export const leave: Request = {
  applyType: 0,
  name: '请假申请',
  icon: 'leave',
  use(values, organisation) {
    const settings = useLoad(() => GetOrzAttendanceSetting({ orgID: organisation }))
    const { value: directives } = useLoad(() => GetDirectives())
    const types = computed(() => parseList<string>(settings.value.value?.请假类型))
    // It is -1 until a listed type is chosen. The rules compare indexes, so they rely on the order
    // of the organisation's list.
    const typeIndex = computed(() => types.value.indexOf(values.LeaveType ?? ''))
    const isIncludeVacation = computed(() => includesDaysOff(typeIndex.value))

    // The flag for days off is one of the watched parameters. Switching to a type with another
    // flag therefore clears the duration and requests it again, even if the times stay the same.
    const settle = useDuration(
      values,
      () => ({ isIncludeVacation: isIncludeVacation.value }),
      times => GetSummaryApplyDuration({ OrganizeInfoID: organisation, ...times })
    )

    // Only annual and compensatory leave have a balance to show; the server knows them as 0 and 1.
    watch(typeIndex, async chosen => {
      if (chosen !== annual && chosen !== compensatory) return
      const days = await GetRemainingDuration({ orgID: organisation, type: chosen === annual ? 0 : 1 })
      // The user may have picked another type while the request ran. A balance that no longer
      // matches the choice is dropped.
      if (chosen === typeIndex.value) $tip.toast(`剩余${chosen === annual ? '年假' : '调休'}天数${days.toFixed(1)}`)
    })

    return {
      needs: settings,
      settle,
      fields: computed(() => [
        ...applicant('申请人', '职位'),
        hierarchy,
        { code: 'LeaveType', label: '假别', el: 'select', list: types.value, placeholder: '请选择' },
        moment('BeginTime', '请假开始日期'),
        moment('EndTime', '请假结束日期'),
        ...durationFields,
        note('Reason', '请假事由'),
        {
          code: 'RecordMembers',
          label: '工作代理人',
          required: false,
          placeholder: '请选择',
          title: '选择人员',
          el: 'OrzMemberList',
          type: 'radio',
          apiType: 'OrzSysUser',
          Organization_ID: organisation
        },
        note('WorkAgencyMatters', '工作代理事项', false),
        annex
      ]),
      help: computed(() => {
        // The directives are in the same order as the types. With index -1 there is no text, so no
        // help appears.
        const text = directives.value?.[typeIndex.value]
        return text ? { title: `${values.LeaveType}说明`, lines: [text] } : undefined
      }),
      complaint() {
        // An empty string becomes 0 and undefined becomes NaN, so both count as missing hours
        // below.
        const hours = Number(values.TotalHours)
        // "0.0" is calculated: a weekend has no working hours.
        if (!hours) return values.TotalHours ? '所选时间内没有工作时间，周末和节假日不计入请假！' : '请假时数不能为空!'
        // Must come before the general minimum, which would reject the half hour allowed for
        // nursing leave. For another type, "0.5" is refused and "1.0" passes.
        if (typeIndex.value === nursing) return hours === 0.5 || hours === 1 ? undefined : '哺乳假时数只能为0.5小时或1小时!'
        return hours < 1 ? '请假时长必须大等于1小时!' : undefined
      },
      // The type is stored as its index, not its name. The picker's list holds at most the one
      // deputy used here, of whom only the ID is kept; without a deputy an empty object is sent.
      record() {
        const [agent] = parseList<Person>(values.RecordMembers)
        return {
          LeaveType: typeIndex.value,
          IsIncludeVacation: isIncludeVacation.value,
          RecordMembers: agent ? { UserID: agent.UserID } : {},
          OrzLeaveApplyRecordMembers: []
        }
      }
    }
  }
}
