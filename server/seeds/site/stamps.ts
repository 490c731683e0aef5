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

function projectStamps(site: Site): void {
  seedSiteRecords(site, 'ProjectStampManage', '印章管理', stamps.length, ({ turn }) => {
    const [Name, picture, owner, members] = pickCyclic(stamps, turn)
    // Smaller sites have no cost engineers of their own.
    const depart = site.isMain ? owner : '监理项目部'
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
  store(
    'ActionLog',
    '',
    uses.map((use, turn) => ({ ...use, ID: stableId(site.project, 'stamp use', turn) }))
  )
}

const qrPages = (site: Site): void =>
  seedSiteRecords(site, 'ProjectCustomizePhonePage', '自定义二维码', 8, ({ turn }) => ({
    Name: pickCyclic(
      ['大型机械公示牌', '危大工程公示', '配电箱巡检码', '样板区导览', '班组实名榜', '应急联系卡', '材料标识牌', '消防设施台账'],
      turn
    )
  }))

export default [projectStamps, qrPages]
