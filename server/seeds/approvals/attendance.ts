/*
 * Seeds the attendance data of the organisation: its settings, thirty applications and the punches
 * of 35 days. Dates are counted back from the current day, and the type of an application decides
 * its times, its place and how its hours are calculated. Both exported functions share the list of
 * holidays, which is stored as a setting and also decides on which days nobody punches.
 */
import { leave, overtime } from '../../workflow/hours'
import { at, dateDaysAgo, list, pickCyclic, stableId } from '../make'
import { companyID, departOf, type Name, positions, userByName } from '../people'
import { store } from '../store'

/** The app has special rules for some types, by their index in this list. */
const leaveTypes = ['事假', '病假', '年假', '调休', '产假', '婚假', '丧假', '陪产假', '工伤假', '探亲假', '公假', '哺乳假']
/** Holidays with a fixed date. The others are entered when they are announced. */
const holidays = ['01-01', '05-01', '05-02', '10-01', '10-02', '10-03']
/**
 * Each entry becomes a row with the key as `Key` and the value as JSON text.
 */
const settings = { 请假类型: leaveTypes, 年假天数: 10, 节假日: holidays }
const areas = ['余杭区', '临平区', '西湖区', '滨江区', '市外']

/**
 * Requests in the order of their types: leave, errands, trips, overtime and missed punches. Each has its start, its end, and the days
 * between them.
 */
const requests: [reason: string, place: string, from: string, until: string, days: number][] = [
  ['家中有事，需外出办理。', '', '09:00', '18:00', 0],
  ['前往建设局递交资料。', '临溪建设局', '14:00', '18:00', 0],
  ['参加项目评审会。', '绍兴市柯桥区', '09:00', '18:00', 1],
  ['赶编次日评审会的汇报材料。', '', '18:30', '23:30', 0],
  ['早高峰地铁故障，未能按时打卡。', '', '08:30', '08:30', 0]
]

export function storeAttendance(): void {
  const common = { by: '夏雨薇', at: at(300, '09:00') } as const
  store(
    'OrzAttendanceSetting',
    companyID,
    Object.entries(settings).map(([Key, value]) => ({ ...common, Key, Value: JSON.stringify(value) }))
  )
  store('OrzSetting', companyID, [{ ...common, Key: 'OrzOutArea', Value: JSON.stringify(areas) }])
  store(
    'OrzOAApplyRecord',
    companyID,
    list(30, turn => {
      // There are five names and five types, so `turn` alone would give each position in the list
      // the same type forever. The extra step shifts the names by one per round: turn 0 picks
      // index 0 and turn 5 picks index 6, both for type 0.
      const by = pickCyclic<Name>(['王建国', '赵文博', '许静怡', '王建国', '罗子昂'], turn + Math.floor(turn / 5))
      const ApplyType = turn % 5
      const [Reason, Address, from, until, days] = pickCyclic(requests, ApplyType)
      // Turn 0 starts in two days, turn 1 started yesterday, and turn 29 started 85 days ago. The
      // list is reversed before it is stored, so that the oldest application comes first.
      const daysAgo = turn * 3 - 2
      const BeginTime = `${dateDaysAgo(daysAgo)}T${from}:00`
      // Fewer days ago means later: the trip of turn 2 starts four days ago and ends three days
      // ago.
      const EndTime = `${dateDaysAgo(daysAgo - days)}T${until}:00`
      const depart = departOf(by)
      return {
        by,
        at: at(Math.max(daysAgo + 2, 0), '08:50'),
        OrganizeInfoID: companyID,
        ApplyType,
        UserID: userByName(by).ID,
        UserName: by,
        DepartID: stableId(companyID, depart),
        DepartName: depart,
        Department: depart,
        RoleID: stableId(companyID, positions[by]),
        RoleName: positions[by],
        BeginTime,
        EndTime,
        ...(ApplyType === 3 ? overtime(BeginTime, EndTime) : leave(BeginTime, EndTime, () => true)),
        Hierarchy: '普通员工',
        LeaveType: ApplyType ? null : Math.floor(turn / 5) % 4,
        IsIncludeVacation: false,
        Reason,
        Address,
        Area: ApplyType === 1 ? '["余杭区"]' : '[]',
        OrzOAApplyRecordMembers: '[]',
        OrzLeaveApplyRecordMembers: [],
        OrzTravelRecords: [],
        AnnexFile: null,
        AuditStatus: pickCyclic([1, 2, 3, 3, 4, 3, 5], turn)
      }
    }).toReversed()
  )
}

/** The times at which people arrived and left on the working days of the last weeks. */
export function storePunches(): void {
  const people: Name[] = ['王建国', '李慧敏', '赵文博', '许静怡', '罗子昂', '何志强']
  const weekdays = ['日', '一', '二', '三', '四', '五', '六']
  // A date without a time is parsed as midnight in UTC, so `getUTCDay` returns its weekday in
  // whatever time zone the server runs.
  const days = list(35, daysAgo => ({ date: dateDaysAgo(daysAgo), weekday: new Date(dateDaysAgo(daysAgo)).getUTCDay() }))
  store(
    'OrzSchedulingPlan',
    companyID,
    days.flatMap(({ date, weekday }, turn) =>
      people.map((by, place) => {
        // A holiday takes precedence over a weekend. `weekday % 6` is 0 for both Sunday (0) and
        // Saturday (6).
        const HolidayName = holidays.includes(date.slice(5)) ? '节假日' : weekday % 6 ? '' : '周末'
        // Adds 0 to 8 minutes, so that people and days differ: a morning starts between 08:41 and
        // 08:49. The base minutes must stay below 52, because nothing carries over into the hour.
        const time = (hour: string, minute: number) =>
          HolidayName ? '' : `${hour}:${String(minute + ((turn + place) % 9)).padStart(2, '0')}`
        return {
          by,
          at: `${date}T00:00:00`,
          UserID: userByName(by).ID,
          UserName: by,
          Department: departOf(by),
          WorkNo: `YF${String(1001 + place * 7)}`,
          WorkDate: `${date}T00:00:00`,
          HolidayName,
          AttendanceInfo: {
            Date: date,
            Week: `星期${weekdays[weekday]}`,
            MorningIn: time('08', 41),
            MorningOut: time('12', 1),
            AfternoonIn: time('13', 20),
            AfternoonOut: time('18', 2)
          }
        }
      })
    )
  )
}
