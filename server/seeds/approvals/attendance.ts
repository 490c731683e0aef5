import { at, day, idOf, list, pick } from '../make'
import { companyID, type Name, positions, staff, who } from '../people'
import { store } from '../store'

const leaveTypes = ['事假', '病假', '年假', '调休', '产假', '婚假', '丧假', '陪产假', '工伤假', '探亲假', '公假', '哺乳假']

/** Leave, errands, trips, overtime and missed punches, in the order of their kinds. */
const requests: [reason: string, place: string, hours: number][] = [
  ['家中有事，需外出办理。', '', 8],
  ['前往质监站递交资料。', '临溪市质监站', 4],
  ['参加钢结构深化设计评审。', '绍兴市柯桥区', 16],
  ['顶板夜间浇筑旁站。', '', 5],
  ['早高峰地铁故障，未能按时打卡。', '', 0]
]

const departOf = (name: Name): string => Object.entries(staff).find(([, group]) => name in group)?.[0] ?? ''

export function attendance(): void {
  store('OrzAttendanceSetting', companyID, [{ by: '夏雨薇', at: at(300, '09:00'), Key: '请假类型', Value: JSON.stringify(leaveTypes) }])
  store(
    'OrzOutArea',
    companyID,
    ['余杭区', '临平区', '西湖区', '滨江区', '市外'].map(Name => ({ by: '夏雨薇' as const, at: at(300, '09:00'), Name }))
  )
  store(
    'OrzOAApplyRecord',
    companyID,
    list(30, turn => {
      const by = pick<Name>(['王建国', '赵文博', '许静怡', '王建国', '罗子昂'], turn)
      const ApplyType = turn % 5
      const [Reason, Address, TotalHours] = pick(requests, ApplyType)
      const daysAgo = turn * 3 - 2
      const depart = departOf(by)
      return {
        by,
        at: at(Math.max(daysAgo + 2, 0), '08:50'),
        OrganizeInfoID: companyID,
        ApplyType,
        UserID: who(by).ID,
        UserName: by,
        DepartID: idOf(companyID, depart),
        DepartName: depart,
        Department: depart,
        RoleID: idOf(companyID, positions[by]),
        RoleName: positions[by],
        BeginTime: `${day(daysAgo)}T09:00:00`,
        EndTime: `${day(daysAgo - Math.floor(TotalHours / 9))}T18:00:00`,
        TotalDays: TotalHours / 8,
        TotalHours,
        Hierarchy: '普通员工',
        LeaveType: ApplyType ? null : turn % 4,
        IsIncludeVacation: false,
        Reason,
        Address,
        Area: ApplyType === 1 ? '["余杭区"]' : '[]',
        OrzOAApplyRecordMembers: '[]',
        OrzLeaveApplyRecordMembers: [],
        OrzTravelRecords: [],
        AnnexFile: null,
        AuditStatus: pick([1, 2, 3, 3, 4, 3], turn)
      }
    }).toReversed()
  )
}

/** When people came and went on each working day of the last weeks. */
export function punches(): void {
  const people: Name[] = ['王建国', '李慧敏', '赵文博', '许静怡', '罗子昂', '何志强']
  const weekdays = ['日', '一', '二', '三', '四', '五', '六']
  const days = list(35, daysAgo => ({ date: day(daysAgo), weekday: new Date(day(daysAgo)).getUTCDay() }))
  store(
    'OrzSchedulingPlan',
    companyID,
    days.flatMap(({ date, weekday }, turn) =>
      people.map((by, place) => {
        const isFree = weekday === 0 || weekday === 6
        const time = (hour: string, minute: number) => (isFree ? '' : `${hour}:${String(minute + ((turn + place) % 9)).padStart(2, '0')}`)
        return {
          by,
          at: `${date}T00:00:00`,
          UserID: who(by).ID,
          UserName: by,
          Department: departOf(by),
          WorkNo: `YF${String(1001 + place * 7)}`,
          WorkDate: `${date}T00:00:00`,
          HolidayName: isFree ? '周末' : '',
          AttendanceInfo: {
            Date: date,
            Week: `星期${weekdays[weekday]}`,
            MorningIn: time('08', 21),
            MorningOut: time('12', 1),
            AfternoonIn: time('13', 20),
            AfternoonOut: time('17', 36)
          }
        }
      })
    )
  )
}
