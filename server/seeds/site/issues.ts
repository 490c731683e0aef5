/*
 * Creates a site's safety and quality issues together with the replies of the people responsible.
 * The findings supply the texts, and the turn decides the state, which in turn decides whether an
 * issue has a deadline, members and an answer. Answers are stored while their issue is being built
 * and refer to it by ID. The ID depends only on site and turn, so issuesOf can list issues for
 * other modules without reading the store.
 */
import { personText } from '../../people'
import { responsible } from '../calendar'
import { attachmentsJson, type FileKey } from '../files'
import { has, type Site, seedSiteRecords, textsOf, type Where } from '../fill'
import { at, dateDaysAgo, pickCyclic, stableId } from '../make'
import { type Name, userByName } from '../people'
import { store } from '../store'
import { hazardID } from './hazards'
import { pin } from './parts/pins'

interface Finding {
  title: string
  /**
   * Arguments for the place function, spread into it when the description is built.
   */
  where: Where
  part: string
  text: string
  /**
   * Used only when the state is answered or completed.
   */
  reply: string
  photos: FileKey[]
  /** The index of the hazard source. Only safety issues have one. */
  hazard?: number
}

/**
 * Index and turn go together: the first 15 issues also take their state from the list of states by
 * position. Reordering the findings therefore changes which of them are drafts or completed.
 */
const findings: Finding[] = [
  {
    title: '剪力墙根部蜂窝麻面',
    where: [' 8 轴', '拆模'],
    part: '主体结构',
    text: '墙根漏振，长约 80 cm，已圈出范围。须凿除松散部分，用高一级混凝土修补并养护 7 天。',
    reply: '已凿除至密实层，C40 细石混凝土修补，覆盖养护中。',
    photos: ['defect']
  },
  {
    title: '屋面临边防护缺失',
    where: ['南侧', '屋面防水'],
    part: '屋面',
    text: '卷材施工区栏杆被拆除，未设警戒。立即停工恢复两道横杆、挡脚板和密目网。',
    reply: '栏杆已恢复，班组当日重新交底。',
    photos: ['roof'],
    hazard: 4
  },
  {
    title: '顶板钢筋间距超差',
    where: ['顶板 D 轴', '钢筋'],
    part: '钢筋',
    text: '实测 228 mm，设计 200 mm，共 6 跨。补筋并重新绑扎后报验。',
    reply: '已补筋 11 根，复测间距 195 至 204 mm。',
    photos: ['rebar', 'deck']
  },
  {
    title: '基坑支撑下堆放材料',
    where: ['第二道支撑', '支撑拆除'],
    part: '基坑',
    text: '支撑下方堆放钢管约 6 t，影响监测点读数，且妨碍应急通道。当日清走。',
    reply: '钢管已转运至东门材料场，通道畅通。',
    photos: ['pit'],
    hazard: 1
  },
  {
    title: '外架连墙件未按方案设置',
    where: ['2号楼北侧外架'],
    part: '脚手架',
    text: '连墙件间距达三步四跨，局部缺失 5 处。补齐前禁止在该区段作业。',
    reply: '缺失部位已用刚性连墙件补齐，验收牌已更换。',
    photos: ['facade'],
    hazard: 5
  },
  {
    title: '后浇带止水钢板焊缝不连续',
    where: ['', '后浇带'],
    part: '防水',
    text: '搭接处仅点焊，存在渗漏隐患。双面满焊并清除焊渣，煤油试验后封模。',
    reply: '已双面满焊，煤油试验无渗透。',
    photos: ['rebar']
  },
  {
    title: '高支模立杆垫板悬空',
    where: ['', '高支模'],
    part: '模板支撑',
    text: '两排立杆底部垫板悬空，扫地杆缺一道。垫实并补设扫地杆后方可预压。',
    reply: '垫板已垫实，扫地杆补设完成，自检合格。',
    photos: ['props'],
    hazard: 0
  },
  {
    title: '卷材搭接宽度不足',
    where: ['', '屋面防水'],
    part: '防水',
    text: '三处搭接宽度 70 至 85 mm，规范要求不小于 100 mm。加贴 200 mm 宽盖条。',
    reply: '已热熔加贴盖条，边口密封。',
    photos: ['roof']
  },
  {
    title: '配电箱未上锁',
    where: ['钢筋加工场 3 号箱'],
    part: '临时用电',
    text: '箱门敞开，漏电保护器试验按钮失灵。更换保护器并落实专人管理。',
    reply: '保护器已更换，动作时间 0.08 s，箱门上锁。',
    photos: ['bars'],
    hazard: 9
  },
  {
    title: '砌体顶部斜砌间隔不足',
    where: ['内隔墙', '砌体'],
    part: '二次结构',
    text: '墙体砌筑 5 天即补砌顶部，规范要求不少于 14 天。拆除斜砌部分，到期后重做。',
    reply: '已拆除，计划到期后统一补砌。',
    photos: ['brick']
  },
  {
    title: '塔机吊运未设警戒',
    where: ['1 号塔机覆盖区'],
    part: '起重吊装',
    text: '吊运模板时下方有人通行，信号工不在位。立即停止吊运，补派信号工。',
    reply: '已增派信号工一名，吊运路线设硬隔离。',
    photos: ['aerial'],
    hazard: 2
  },
  {
    title: '混凝土试块养护不规范',
    where: ['标准养护室'],
    part: '试验检测',
    text: '养护室温度 16 ℃，低于 18 ℃ 下限，两组试块未编号。校准温控并补齐标识。',
    reply: '温控已调整至 20±2 ℃，试块重新编号登记。',
    photos: ['cubes']
  },
  {
    title: '桁架焊接作业无接火斗',
    where: ['', '钢屋盖'],
    part: '钢结构',
    text: '焊接火花直落下方木模堆放区。停止动火，补办审批并设接火斗和看火人。',
    reply: '接火斗、灭火器和看火人已到位，动火证补办完成。',
    photos: ['facade'],
    hazard: 7
  },
  {
    title: '预埋套管偏位',
    where: ['顶板', '钢筋'],
    part: '机电安装',
    text: '消防套管偏位 45 mm，与主管冲突。与设计确认后采用偏心柔性接头或调整位置。',
    reply: '设计同意偏心接头方案，已取得书面回复。',
    photos: ['deck']
  },
  {
    title: '集水井作业无人监护',
    where: ['东区车库 3 号集水井'],
    part: '给排水',
    text: '一名工人单独下井清淤，未检测气体。立即撤出，落实先通风、再检测、后作业。',
    reply: '已配四合一检测仪和三脚架，班组长停工学习一天。',
    photos: ['pit'],
    hazard: 8
  }
]

/** Newest first: published, answered, completed or still a draft. */
const states = [1, 2, 3, 0, 1, 3, 2, 3, 3, 3, 3, 3, 2, 3, 0]
/** Almost all of the older ones are completed. */
const stateOf = (turn: number): number => states[turn] ?? (turn % 6 ? 3 : 1)

/**
 * Compares with undefined because 0 is a valid hazard index. A truthiness test would turn the
 * finding about the 高支模 props, which has hazard 0, into a quality issue.
 */
const typeOf = ({ hazard }: Finding): '安全' | '质量' => (hazard === undefined ? '质量' : '安全')
/**
 * The inspection points build this ID from the same parts, so a change here has to be made there
 * too.
 */
const issueID = (site: Site, turn: number): string => stableId(site.project, 'issue', turn)
/** Returns the IDs of a site's latest issues of one type, newest first. */
export const issuesOf = (site: Site, type: '安全' | '质量'): string[] =>
  textsOf(site, findings).flatMap((finding, turn) => (has(site, turn) && typeOf(finding) === type ? issueID(site, turn) : []))

/**
 * Takes the person's stored JSON text apart to clear the avatar, which keeps the picture out of
 * every issue that lists the person.
 */
const member = (name: Name) => ({ ...JSON.parse(personText(userByName(name))), Avatar: null })

export default function issues(site: Site): void {
  // Each finding is used for two turns, which gives 30 issues.
  seedSiteRecords(site, 'ProjectQS', '安全质量问题', findings.length * 2, ({ turn, by, daysAgo, at: created, place, pick }) => {
    const finding = pick(findings)
    const { title, where, part, text, photos, hazard, reply } = finding
    const ID = issueID(site, turn)
    // The listed states cover turns 0 to 14. The fallback uses ?? because a draft is 0 and would
    // otherwise be replaced. From turn 15 on, only multiples of six stay published, here 18 and
    // 24.
    const AuditStatus = stateOf(turn)
    const QSType = typeOf(finding)
    // The main site rotates through the people responsible for this type of issue. Other sites
    // have one fixed builder.
    const builders = site.isMain ? pickCyclic(responsible[QSType], turn) : (['周立群'] as Name[])
    // Drafts and published issues have no reply yet. An answered one (2) gets a reply that is
    // still open, a completed one (3) an accepted reply. The first builder is the one who answers.
    if (AuditStatus > 1) storeAnswer(ID, builders[0] ?? '周立群', reply, daysAgo, AuditStatus === 3, photos)
    // The deadline is five days after the issue, so an issue from 3 days ago is due in 2 days. A
    // draft has neither deadline nor members. A pin is added for turns 1, 4, 7 and so on;
    // spreading false for the others adds no fields.
    return {
      ID,
      Title: title,
      SubProject: part,
      QSType,
      Description: `${place(...where)}：${text}`,
      ProjectHazardSource_ID: hazardID(site, hazard),
      Sponsor: turn % 7 === 5 ? '施工' : '监理',
      Deadline: AuditStatus ? `${dateDaysAgo(daysAgo - 5)}T00:00:00` : null,
      QSProblemMembers: AuditStatus ? builders.map(member) : [],
      AuditStatus,
      ProjectState: 0,
      AnnexFile: attachmentsJson(...photos),
      UpdatedTime: created,
      CreatedBy: userByName(by).ID,
      ...(turn % 3 === 1 && pin(site, turn))
    }
  })
}

/** The replies of the responsible person. The first one may have been rejected. */
function storeAnswer(issue: string, by: Name, text: string, daysAgo: number, isAccepted: boolean, photos: FileKey[]): void {
  // The reply comes two days after the issue, but never later than today.
  const first = Math.max(daysAgo - 2, 0)
  // A rejected first attempt has state 4 and is dated one day before the accepted reply. For a
  // completed issue from 9 days ago, the rejection is 8 days old and the accepted reply 7. An open
  // reply never has a rejected one before it.
  const answers = isAccepted && daysAgo % 3 === 0 ? [{ text: '正在安排人员处理。', state: 4, ago: first + 1 }] : []
  // The rejected attempt goes first, so the list runs from older to newer. It carries no photos,
  // as only the later reply shows finished work.
  store(
    'QSFeedback',
    issue,
    [...answers, { text, state: isAccepted ? 3 : 0, ago: first }].map(({ text: Description, state, ago }) => ({
      by,
      at: at(ago, '17:10'),
      ProjectQSProblem_ID: issue,
      Description,
      AnnexFile: state === 4 ? '[]' : attachmentsJson(...photos),
      AuditStatus: state,
      UpdatedTime: at(ago, '17:10')
    }))
  )
}
