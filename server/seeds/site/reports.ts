/*
 * Seeds the daily, weekly and monthly reports of a site, a weekly board and the project's forms,
 * and separately the form templates. The reports and the board share one text generator, which
 * derives its counts from the period and the turn, so repeated runs agree as long as the dates do.
 * Periods are given as days ago, counted from the older end to the newer one. The default export
 * lists the functions that need a site, and the templates have their own export.
 */
import dayjs from 'dayjs'
import isoWeek from 'dayjs/plugin/isoWeek'
import { opened, phasesOn } from '../calendar'
import { attachmentsJson } from '../files'
import { auditStatus, type Site, seedSiteRecords } from '../fill'
import { at, dateDaysAgo, month, pickCyclic, stableId } from '../make'
import { peopleJson } from '../people'
import { store } from '../store'
import { pin } from './parts/pins'

// Adds isoWeek to dayjs and has to run before weekOf is first called.
dayjs.extend(isoWeek)

const problems = ['剪力墙根部蜂窝一处，已通知修补。', '无。', '临边防护缺失两处，当日恢复。', '钢筋间距超差，已补筋。']

/** The text of a report about some days. Smaller sites began later than the main one, so that they are in an earlier phase. */
function body(site: Site, turn: number, from: number, until: number): string {
  // Both ends are included, which needs the + 1: from 7 until 1 makes seven days. For 7 days and
  // turn 4, the text then reports 8, 3 and 12 for the supervision counts and 14 patrols.
  const days = from - until + 1
  // Maps the period to the main site's calendar. With an opening 600 days ago and a start 400 days
  // ago, 200 days are added, so yesterday looks up day 201 there. This is the reverse of the shift
  // in the plans, which turns calendar days into the site's own.
  return `<h3>施工情况</h3><p>${phasesOn(from + opened - site.begun, until + opened - site.begun).join('、')}。</p>
<h3>监理工作</h3><ul><li>旁站 ${days + (turn % 3)} 次，平行检验 ${Math.floor(days / 2) + (turn % 4)} 批，见证取样 ${days + 1 + (turn % 5)} 组</li><li>巡视 ${days * 2} 次，出勤 6 人</li></ul>
<h3>问题与处理</h3><p>${pickCyclic(problems, turn)}</p>
<table border="1"><tr><th>工种</th><th>人数</th></tr><tr><td>钢筋工</td><td>${28 + (turn % 7)}</td></tr><tr><td>木工</td><td>${31 + (turn % 5)}</td></tr></table>`
}

/**
 * ISO weeks begin on Monday, and the first days of January can belong to the last week of the old
 * year: 2021-01-01 is in week 53. The name contains no year.
 */
const weekOf = (date: string): string => `第 ${dayjs(date).isoWeek()} 周`

/** The types of reports, each with the last day, the length and the name of its period. */
const kinds = {
  日报: { end: (turn: number) => dateDaysAgo(1 + turn), days: 1, covers: (date: string) => date },
  周报: { end: (turn: number) => dateDaysAgo(1 + turn * 7), days: 7, covers: weekOf },
  月报: {
    // Going back one day from the start of a month handles all lengths: 2024-03-01 becomes
    // 2024-02-29.
    end: (turn: number) => dayjs(month(turn)).subtract(1, 'day').format('YYYY-MM-DD'),
    days: 30,
    covers: (date: string) => date.slice(0, 7)
  }
}

/**
 * Fixes the type and the count first and returns a function that waits for the site. The type is a
 * key of kinds, so a new type of report needs an entry there.
 */
const reportsOf = (RecordType: keyof typeof kinds, count: number) => (site: Site) =>
  seedSiteRecords(site, 'ProjectMonthly', RecordType, count, ({ turn }) => {
    const { end, days, covers } = kinds[RecordType]
    const RecordTime = end(turn)
    // Converts the end date back to days ago, because monthly periods end on calendar dates and
    // not at a fixed distance. A daily report from yesterday gives 1 for both ends. Monthly texts
    // cover 30 days whatever the month's length.
    const until = dayjs(dateDaysAgo(0)).diff(RecordTime, 'day')
    return {
      Name: `监理${RecordType}（${covers(RecordTime)}）`,
      CreatedTime: `${RecordTime}T18:${pickCyclic(['05', '20', '42'], turn)}:00`,
      RecordTime: `${RecordTime}T00:00:00`,
      RecordType,
      Weather: pickCyclic(['晴', '多云', '小雨转阴', '阴'], turn),
      FormData: body(site, turn, until + days - 1, until),
      AnnexFile:
        RecordType === '月报' ? attachmentsJson(['monthlyReport', `监理月报（第 ${Math.floor(site.begun / 30) - turn} 期）`]) : '[]',
      UIType: 0,
      // Reports need no approval.
      AuditStatus: turn ? 3 : 0,
      IsArchive: turn > 12
    }
  })

const dailyReports = reportsOf('日报', 28)
const weeklyReports = reportsOf('周报', 26)
const monthlyReports = reportsOf('月报', 10)

/**
 * Stored as the same entity and record type as the weekly reports, from which it differs by a
 * UIType of 1. Its weeks end today, 7 days ago and so on, one day later than those of the reports.
 */
const reportBoard = (site: Site): void =>
  seedSiteRecords(site, 'ProjectMonthly', '周报看板', 26, ({ turn }) => ({
    Name: `项目周报看板（${weekOf(dateDaysAgo(turn * 7))}）`,
    CreatedTime: at(turn * 7, '17:30'),
    RecordTime: `${dateDaysAgo(turn * 7)}T00:00:00`,
    RecordType: '周报',
    Weather: '',
    FormData: body(site, turn, turn * 7 + 6, turn * 7),
    AnnexFile: '[]',
    UIType: 1
  }))

/**
 * The two numbers are copied to ProjectState and NavType. The names must be unique because the IDs
 * of the templates are derived from them.
 */
const forms: [name: string, stage: number, kind: number, matter: string][] = [
  ['监理通知单', 4, 3, '屋面临边防护缺失，限三日内整改并书面回复。'],
  ['施工方案报审表', 4, 3, '高支模专项施工方案。'],
  ['工程材料报审表', 4, 3, 'HRB400E Φ25 钢筋 58.6 t，质量证明书和复试报告随附。'],
  ['设计变更联系单', 3, 2, '消防主管改走梁下，走廊净高不变。'],
  ['工程款支付申请表', 4, 5, '本期进度款，工程量计算表随附。'],
  ['BIM 碰撞检查记录', 3, 6, '风管与梁碰撞 6 处，已调整标高。'],
  ['招标文件审查意见表', 3, 4, '剧场座椅采购招标文件。'],
  ['隐蔽工程报验表', 4, 3, '顶板钢筋安装，自检合格。']
]

/**
 * Numbers count down from 126 on the main site. Elsewhere they start from the site's age: after
 * 300 days, turn 0 has number 50 and turn 25 number 25.
 */
const projectForms = (site: Site): void =>
  seedSiteRecords(site, 'ProjectForm', '项目表单', 26, ({ turn, daysAgo, pick }) => {
    const [name, ProjectState, NavType, matter] = pick(forms)
    // Turns 2, 8, 14 and 20 are pinned to the model. For the others the condition is false, and
    // spreading false adds no fields. The recipients are parsed again since this field holds a
    // list and not a JSON string.
    return {
      Name: `${name}（${(site.isMain ? 126 : Math.round(site.begun / 6)) - turn}）`,
      FormData: `<table border="1"><tr><th colspan="2">${name}</th></tr><tr><td>工程名称</td><td>${site.name}</td></tr><tr><td>申报内容</td><td>${matter}</td></tr><tr><td>申报日期</td><td>${dateDaysAgo(daysAgo)}</td></tr><tr><td>审查意见</td><td>同意按申报内容实施。</td></tr></table>`,
      Template: '',
      ProjectState,
      NavType,
      Recipients: JSON.parse(peopleJson('李慧敏', '王建国')),
      IsRead: turn > 4,
      IsArchive: turn > 15,
      ...(turn % 6 === 2 && pin(site, turn)),
      AnnexFile: turn % 2 ? '[]' : attachmentsJson(['pourOrder', name]),
      AuditStatus: auditStatus(turn + 3),
      ProjectType: 0
    }
  })

/**
 * Uses the same list as the forms, so each name has one template. It takes no site and is
 * therefore called on its own.
 */
export const formTemplates = (): void =>
  store(
    'FormTemplate',
    '',
    forms.map(([Name]) => ({ by: '石明远', at: '2026-01-05T09:00:00', ID: stableId('form template', Name), Name }))
  )

export default [dailyReports, weeklyReports, monthlyReports, reportBoard, projectForms]
