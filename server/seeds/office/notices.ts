/*
 * Stores two kinds of dated office records, whose dates are all counted back from the current day.
 * The notices belong to the organisation and are reversed so that the oldest is stored first. The
 * calendar entries are stored under each login user's ID instead, and run from past to future
 * without a reversal.
 */
import { attachmentsJson } from '../files'
import { at, dateDaysAgo, list, pickCyclic } from '../make'
import { accounts, subsidiaryID, userByName } from '../people'
import { type Seed, store } from '../store'

/**
 * Newest first, nine days apart. A text that contains 附件 also gets an attachment, so wording
 * decides whether AnnexFile is filled.
 */
const notices: [title: string, content: string][] = [
  ['关于开展年度继续教育的通知', '<p>注册人员请于本月底前完成 <b>30 学时</b> 继续教育，名单见附件。</p>'],
  ['公司通过质量管理体系监督审核', '<p>审核组对造价三级复核流程给予肯定，提出 2 项改进建议。</p>'],
  ['关于规范印章使用的通知', '<p>项目章使用须先完成线上审批，纸质登记同步留存。</p>'],
  ['本月优秀项目部评选结果', '<p>临溪新城文化艺术中心项目部获评第一名。</p>'],
  ['关于调整差旅标准的通知', '<p>省内住宿标准调整为 380 元每天，自下月起执行。</p>'],
  ['信息化平台升级公告', '<p>周六 22:00 至次日 2:00 暂停服务，请提前保存资料。</p>'],
  ['关于年度体检的通知', '<p>各部门按分组时间前往，项目部人员可另约周末。</p>'],
  ['造价成果文件抽查通报', '<p>抽查 12 份，优良 10 份；两份底稿缺少复核签字，已补齐。</p>'],
  ['新员工入职培训安排', '<p>培训三天，第二天到临溪新城文化艺术中心现场学习。</p>'],
  ['关于报送培训计划的通知', '<p>各部门请于下周五前报送明年的培训计划和预算。</p>'],
  ['招标代理资料归档要求', '<p>中标通知书发出后 15 日内归档，电子版与纸质版一致。</p>'],
  ['公司获评守合同重信用企业', '<p>证书原件存人事行政部，投标需要时请提前一天借用。</p>'],
  ['冬季施工监理要点', '<p>重点检查混凝土入模温度、覆盖保温和同条件试块。</p>']
]

const officeNotices = (organisation: string): void =>
  store(
    'OrzProjectNotification',
    organisation,
    notices
      .map(
        ([Title, Content], turn): Seed => ({
          by: '夏雨薇',
          at: at(turn * 9, '09:00'),
          Title,
          Publisher: pickCyclic(['人事行政部', '总经理办公室'], turn),
          ReleaseDate: dateDaysAgo(turn * 9),
          Content,
          AnnexFile: Content.includes('附件') ? attachmentsJson(['monthlyReport', '名单']) : '[]'
        })
      )
      .toReversed()
  )

type Reminder = [text: string, from: string, to: string]
const onSite: Reminder[] = [
  ['工地例会', '09:30', '11:00'],
  ['顶板浇筑旁站', '06:30', '18:00'],
  ['幕墙样板段评审', '14:00', '15:30'],
  ['提交监理月报', '16:00', '17:00'],
  ['钢屋盖拼装巡视', '07:00', '11:30']
]
const inOffice: Reminder[] = [
  ['部门经理例会', '08:30', '09:30'],
  ['进度款审核意见签署', '10:00', '11:30'],
  ['拜访望山湖水务', '14:00', '16:00'],
  ['投标文件评审', '15:00', '17:00']
]

/** Calendar entries of the demo users, some of them in the future. */
function calendars(organisation: string): void {
  for (const name of Object.values(accounts)) {
    const { ID: UserID } = userByName(name)
    // The scope is the user's ID; the organisation appears only as a field of the row.
    store(
      'Calendar',
      UserID,
      list(30, turn => {
        const [Content, from, to] = pickCyclic(name === accounts.site ? onSite : inOffice, turn)
        // Steps of one or two days, so no two entries of a user share a day. Turn 0 is 24 days
        // ago, turn 17 is today (23.8 rounds to 24), and turn 29 is 17 days ahead.
        const daysAgo = 24 - Math.round(turn * 1.4)
        const date = dateDaysAgo(daysAgo)
        // Past entries are created three days before their date. The clamp to 0 keeps future ones
        // from being created later than three days ago. Today's entry still counts as unfinished,
        // since IsFinish needs at least one full day.
        return {
          by: name,
          at: at(Math.max(daysAgo, 0) + 3, '08:00'),
          // This user sometimes works for the subsidiary.
          Organization_ID: turn % 5 === 4 ? subsidiaryID : organisation,
          UserID,
          Date: date,
          Content,
          ReminderStartTime: `${date} ${from}:00`,
          ReminderEndTime: `${date} ${to}:00`,
          ReminderCycle: turn % 7 ? 0 : 7,
          IsFinish: daysAgo > 0
        }
      })
    )
  }
}

export default [officeNotices, calendars]
