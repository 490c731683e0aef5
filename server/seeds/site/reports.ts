import dayjs from 'dayjs'
import isoWeek from 'dayjs/plugin/isoWeek'
import { attachmentsJson } from '../files'
import { auditStatus, type Site, seedSiteRecords } from '../fill'
import { at, day, month, pickCyclic, stableId } from '../make'
import { people } from '../people'
import { store } from '../store'
import { pin } from './parts/pins'

dayjs.extend(isoWeek)

const works = [
  '3号楼地下室顶板钢筋绑扎完成 90 %，2号楼五层拆模。',
  '大剧院第二榀桁架地面拼装，屋面卷材第一层铺贴。',
  '2号楼六层支模，地下一层管线综合施工。',
  '裙房报告厅高支模预压，室外管沟回填。'
]
const problems = ['剪力墙根部蜂窝一处，已通知修补。', '无。', '临边防护缺失两处，当日恢复。', '钢筋间距超差，已补筋。']

const body = (turn: number): string => `<h3>施工情况</h3><p>${pickCyclic(works, turn)}</p>
<h3>监理工作</h3><ul><li>旁站 ${1 + (turn % 3)} 次，平行检验 ${turn % 4} 批，见证取样 ${2 + (turn % 5)} 组</li><li>巡视两次，出勤 6 人</li></ul>
<h3>问题与处理</h3><p>${pickCyclic(problems, turn)}</p>
<table border="1"><tr><th>工种</th><th>人数</th></tr><tr><td>钢筋工</td><td>${28 + (turn % 7)}</td></tr><tr><td>木工</td><td>${31 + (turn % 5)}</td></tr></table>`

const weekOf = (date: string): string => `第 ${dayjs(date).isoWeek()} 周`

/** The types of reports, each with the last day and the name of its period. */
const kinds = {
  日报: { end: (turn: number) => day(1 + turn), covers: (date: string) => date },
  周报: { end: (turn: number) => day(1 + turn * 7), covers: weekOf },
  月报: { end: (turn: number) => dayjs(month(turn)).subtract(1, 'day').format('YYYY-MM-DD'), covers: (date: string) => date.slice(0, 7) }
}

const reportsOf = (RecordType: keyof typeof kinds, count: number) => (site: Site) =>
  seedSiteRecords(site, 'ProjectMonthly', RecordType, count, ({ turn }) => {
    const { end, covers } = kinds[RecordType]
    const RecordTime = end(turn)
    return {
      Name: `监理${RecordType}（${covers(RecordTime)}）`,
      CreatedTime: `${RecordTime}T18:${pickCyclic(['05', '20', '42'], turn)}:00`,
      RecordTime: `${RecordTime}T00:00:00`,
      RecordType,
      Weather: pickCyclic(['晴', '多云', '小雨转阴', '阴'], turn),
      FormData: body(turn),
      AnnexFile: RecordType === '月报' ? attachmentsJson('monthlyReport') : '[]',
      UIType: 0,
      // Reports need no approval.
      AuditStatus: turn ? 3 : 0,
      IsArchive: turn > 12
    }
  })

const dailyReports = reportsOf('日报', 28)
const weeklyReports = reportsOf('周报', 26)
const monthlyReports = reportsOf('月报', 10)

const reportBoard = (site: Site): void =>
  seedSiteRecords(site, 'ProjectMonthly', '周报看板', 26, ({ turn }) => ({
    Name: `项目周报看板（${weekOf(day(turn * 7))}）`,
    CreatedTime: at(turn * 7, '17:30'),
    RecordTime: `${day(turn * 7)}T00:00:00`,
    RecordType: '周报',
    Weather: '',
    FormData: body(turn),
    AnnexFile: '[]',
    UIType: 1
  }))

const forms: [name: string, stage: number, kind: number][] = [
  ['工程开工报审表', 4, 3],
  ['施工组织设计报审表', 4, 3],
  ['工程材料报审表', 4, 3],
  ['设计变更联系单', 3, 2],
  ['工程款支付申请表', 4, 5],
  ['BIM 碰撞检查记录', 3, 6],
  ['招标文件审查意见表', 3, 4],
  ['隐蔽工程报验表', 4, 3]
]

const projectForms = (site: Site): void =>
  seedSiteRecords(site, 'ProjectForm', '项目表单', 26, ({ turn, daysAgo }) => {
    const [name, ProjectState, NavType] = pickCyclic(forms, turn)
    return {
      Name: `${name}（${String(126 - turn)}）`,
      FormData: `<table border="1"><tr><th colspan="2">${name}</th></tr><tr><td>工程名称</td><td>${site.name}</td></tr><tr><td>申报内容</td><td>${pickCyclic(works, turn)}</td></tr><tr><td>申报日期</td><td>${day(daysAgo)}</td></tr><tr><td>审查意见</td><td>同意按申报内容实施。</td></tr></table>`,
      Template: '',
      ProjectState,
      NavType,
      Recipients: JSON.parse(people('李慧敏', '王建国')),
      IsRead: turn > 4,
      IsArchive: turn > 15,
      ...(turn % 6 === 2 && pin(site, turn)),
      AnnexFile: turn % 2 ? '[]' : attachmentsJson('pourOrder'),
      AuditStatus: auditStatus(turn + 3),
      ProjectType: 0
    }
  })

export const formTemplates = (): void =>
  store(
    'FormTemplate',
    '',
    forms.map(([Name]) => ({ by: '石明远', at: '2026-01-05T09:00:00', ID: stableId('form template', Name), Name }))
  )

export default [dailyReports, weeklyReports, monthlyReports, reportBoard, projectForms]
