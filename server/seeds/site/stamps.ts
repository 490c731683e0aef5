/*
 * Seeds the stamps of a site, the log of their use, and the pages behind its custom QR codes. The
 * log entries find their stamp by calculating the same stable ID again from project, word and
 * turn, so both places must use the same formula. The stamps come from a fixed table whose order
 * sets their numbers and decides which of them are used.
 */
import { attachmentsJson, type FileKey } from '../files'
import { type Site, seedSiteRecords } from '../fill'
import { at, list, pickCyclic, stableId } from '../make'
import { type Name, userByName } from '../people'
import { store } from '../store'

const stamps: [name: string, picture: FileKey, depart: string, members: Name[]][] = [
  ['监理项目部章', 'sealSite', '监理项目部', ['王建国', '李慧敏']],
  ['造价咨询专用章', 'sealCost', '造价咨询组', ['陈思远', '许静怡', '何志强']],
  ['总承包项目部章', 'sealBuilder', '临溪建工集团有限公司', ['周立群']],
  ['资料专用章', 'sealDocuments', '监理项目部', ['冯雨晴']],
  ['安全监理章', 'sealSafety', '安全监理组', ['孙晓燕']]
]
const matters = ['进度款支付申请', '高支模专项方案审批', '隐蔽工程验收单', '工程联系单', '监理通知回复单', '材料进场报审']

/**
 * Numbers run backwards through the table: with five stamps, turn 0 gets YZ-005 and turn 4 gets
 * YZ-001.
 */
function projectStamps(site: Site): void {
  seedSiteRecords(site, 'ProjectStampManage', '印章管理', stamps.length, ({ turn }) => {
    const [Name, picture, owner, members] = pickCyclic(stamps, turn)
    // Smaller sites have no cost engineers of their own.
    const depart = site.isMain ? owner : '监理项目部'
    // Derived from the department's name, so stamps of one department share its ID. On smaller
    // sites this is the same for all five stamps.
    const ProjectDepart_ID = stableId(site.project, depart)
    return {
      ID: stableId(site.project, 'stamp', turn),
      NO: `YZ-${String(stamps.length - turn).padStart(3, '0')}`,
      Name,
      AnnexFile: attachmentsJson(picture),
      ProjectDepartProjectStampManages: [{ Name: depart, ProjectDepart_ID }],
      ProjectStampManageUsers: members.map(name => ({ UserID: userByName(name).ID, UserName: name })),
      Members: members.map(name => userByName(name).ID),
      DepartIDs: [ProjectDepart_ID]
    }
  })
  // turn % 2 points at the first two stamps only, so the others have no recorded use. Entries are
  // two days apart, starting 80 days ago; the last of 40 falls 2 days ago, so a much longer list
  // would run into the future.
  const uses = list(site.isMain ? 40 : 3, turn => ({
    by: pickCyclic<Name>(['王建国', '陈思远', '王建国'], turn),
    at: at(80 - turn * 2, pickCyclic(['09:20', '14:35', '16:50'], turn)),
    LogType: 5,
    TableName: 'ProjectStampManages',
    PrimaryKeyValue: stableId(site.project, 'stamp', turn % 2),
    Text: pickCyclic(matters, turn),
    ProjectInfoName: site.name,
    ProjectInfo_ID: site.project
  }))
  // The ID comes from the position in the list and is added here, so reordering the uses moves the
  // IDs to other entries.
  store(
    'ActionLog',
    '',
    uses.map((use, turn) => ({ ...use, ID: stableId(site.project, 'stamp use', turn) }))
  )
}

/** Each with the lines of its page. */
const codes = [
  ['大型机械公示牌', '1 号、2 号塔式起重机，检测合格', '每班作业前由司机检查，每月由监理复查'],
  ['危大工程公示', '深基坑、高支模、钢结构吊装', '无关人员不得进入作业区'],
  ['配电箱巡检码', '每日送电前巡检一次', '漏电保护器试跳正常，箱门上锁'],
  ['样板区导览', '1. 钢筋样板', '2. 砌体样板', '3. 防水样板', '4. 幕墙样板'],
  ['班组实名榜', '进场人员已实名登记并完成三级教育'],
  ['应急联系卡', '火警 119，急救 120', '先报警，再通知项目部值班人员'],
  ['材料标识牌', '钢筋按规格分类堆放', '复试合格后方可使用'],
  ['消防设施台账', '灭火器每月检查一次', '消防通道保持畅通']
] as const

const qrPages = (site: Site): void =>
  seedSiteRecords(site, 'ProjectCustomizePhonePage', '自定义二维码', codes.length, ({ pick }) => {
    // The first text of an entry is the title; however many follow, each becomes a paragraph of
    // its own.
    const [Name, ...lines] = pick(codes)
    return { Name, FormData: lines.map(line => `<p>${line}</p>`).join('') }
  })

export default [projectStamps, qrPages]
