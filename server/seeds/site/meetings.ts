/*
 * Seeds a site's meetings and its two kinds of briefings. Meetings repeat a weekly set of six,
 * dated backwards from the site meeting of that week, and past ones also get sign-ins and a post.
 * Briefings share one seeder, made by briefingsOf for each menu, which stores a post and a read
 * record along with every briefing. The dependent rows refer to their meeting by an ID computed
 * before the meeting itself is returned. The default export is a list of seeders, each taking the
 * site.
 */
import { siteMeeting } from '../calendar'
import { attachmentsJson, type FileKey } from '../files'
import { type Site, seedSiteRecords } from '../fill'
import { at, dateDaysAgo, pickCyclic, stableId } from '../make'
import { departOf, type Name, peopleJson, peopleOf, userByName } from '../people'
import { store } from '../store'

/**
 * The last number is added to the age of the site meeting, so a larger one means an earlier day.
 */
type Meeting = [name: string, subject: string, place: string, members: string, text: string, steps: string[], before: number]

/** The meetings of a week, newest first, with the number of days before the site meeting. */
const meetings: Meeting[] = [
  [
    '',
    '本周进度与场地交接',
    '项目部二楼会议室',
    '建设、监理、总包、设计',
    '通报上周问题闭合情况，确定下周施工安排和场地交接。',
    ['签到', '总包汇报进度', '监理通报问题', '议定事项'],
    0
  ],
  [
    '幕墙样板段评审会',
    '石材颜色与缝宽',
    '样板段现场',
    '建设、设计、幕墙、监理',
    '对三种石材样板现场比选，明确缝宽 10 mm 和收口做法。',
    ['现场查看', '设计说明', '比选定样'],
    1
  ],
  [
    '危大工程专题会',
    '高支模与基坑',
    '项目部二楼会议室',
    '监理、总包、监测单位',
    '复核高支模预压数据，明确浇筑顺序和监测频率。',
    ['监测单位汇报', '方案复核', '责任分工'],
    2
  ],
  [
    '进度款审核会',
    '工程量与单价差异',
    '造价组办公室',
    '建设、造价、总包',
    '逐项核对顶板、钢筋和模板工程量，争议项形成书面意见。',
    ['总包说明', '造价核对', '签署确认单'],
    3
  ],
  [
    '机电管线综合协调会',
    '地下一层走廊净高',
    'BIM 工作室',
    '设计、机电、总包、监理',
    '消防主管改走梁下，风管压扁一档，净高保证 2.8 m。',
    ['模型浏览', '逐段定案', '出图计划'],
    4
  ],
  [
    '安全生产例会',
    '全员责任落实',
    '生活区广场',
    '全体管理人员和班组长',
    '宣读安全承诺，表彰上月优秀班组，布置隐患随手拍。',
    ['主持人开场', '责任书签订', '应急演练'],
    5
  ]
]

const meetingNotices = (site: Site): void =>
  seedSiteRecords(site, 'ProjectOnlineMeeting', '会议', 26, ({ turn, pick }) => {
    const [Name, Title, Location, Members, Description, steps, before] = pick(meetings)
    // Six consecutive turns share one site meeting. Turn 8 belongs to week 1 and is the third
    // meeting of the set, two days before the site meeting of that week.
    const meeting = siteMeeting(site, Math.floor(turn / meetings.length))
    const daysAgo = meeting.daysAgo + before
    const date = dateDaysAgo(daysAgo)
    const ID = stableId(site.project, 'meeting', turn)
    // Meetings of today or later have no attendance yet.
    if (daysAgo > 0) storeAttendance(site, ID, daysAgo)
    // A missing name is replaced by the title of the week's site meeting. The 6 in MeetingType has
    // to equal the number of meetings in the set, so that the first one is marked as the regular
    // meeting. Agenda steps are 20 minutes apart from 09:30: step 2 gives 70 minutes after 9, so
    // 10:10. The four newest meetings have no minutes.
    return {
      ID,
      ProjectID: site.project,
      Name: Name || meeting.title,
      Title,
      Location,
      MeetingType: turn % 6 ? '专题会' : '工地例会',
      BeginTime: `${date}T09:30:00`,
      EndTime: `${date}T11:00:00`,
      Members,
      Description,
      Process: JSON.stringify(
        steps.map((Status, step) => ({
          Time: `${String(9 + Math.floor((30 + step * 20) / 60)).padStart(2, '0')}:${String((30 + step * 20) % 60).padStart(2, '0')}`,
          Status
        }))
      ),
      AnnexFile: attachmentsJson(...pickCyclic<FileKey[]>([['pitPlan'], ['monthlyReport', 'quantities'], []], turn)),
      SummaryAnnexFile: turn > 3 ? attachmentsJson(['monthlyReport', `${Name || meeting.title}纪要`]) : '[]'
    }
  })

function storeAttendance(site: Site, ProjectOnlineMeeting_ID: string, daysAgo: number): void {
  // The slice yields one person of the client or none, so a client without people leaves the list
  // shorter instead of adding undefined.
  const attended: Name[] = ['王建国', '周立群', ...peopleOf(site.client).slice(0, 1), '李慧敏']
  // Sign-ins run from 09:24 in steps of a minute, before the meeting begins at 09:30. The ID
  // contains the name, so a person can sign in only once per meeting.
  store(
    'ProjectOnlineMeetingSignIn',
    site.project,
    attended.map((by, turn) => ({
      by,
      at: at(daysAgo, `09:${24 + turn}`),
      ProjectOnlineMeeting_ID,
      ID: stableId(ProjectOnlineMeeting_ID, by),
      UserID: userByName(by).ID,
      UserName: by,
      Phone: String(13800003001 + turn),
      Location: '项目部二楼',
      DepartName: departOf(by)
    }))
  )
  // Posted at 10:10, while the meeting is still running until 11:00.
  store('ProjectOnlineMeetingDynamic', site.project, [
    {
      by: '王建国',
      at: at(daysAgo, '10:10'),
      ID: stableId(ProjectOnlineMeeting_ID, 'post'),
      ProjectOnlineMeeting_ID,
      Content: '会议进行中，到场 14 人。',
      AnnexFile: attachmentsJson('props')
    }
  ])
}

/**
 * The kind becomes the subtitle, and the team is completed with a head count to form the members.
 */
type Briefing = [title: string, kind: string, team: string, text: string, files: FileKey[]]

const technical: Briefing[] = [
  ['后浇带施工技术交底', '混凝土', '混凝土', '凿毛、止水钢板、膨胀剂掺量和养护时间的控制要点。', ['pour']],
  ['卷材防水技术交底', '防水', '防水', '附加层、搭接、收头和管根节点，样板边做边讲。', ['roof']],
  ['直螺纹连接技术交底', '钢筋', '钢筋', '丝头加工、通止规检查、拧紧扭矩和外露丝扣。', ['bars']],
  ['砌体样板技术交底', '二次结构', '砌筑', '排砖、拉结筋、构造柱和顶部斜砌的统一做法。', ['brick']],
  ['钢桁架吊装技术交底', '钢结构', '钢结构安装', '讲解吊点、就位顺序、临时固定和卸载步骤，现场答疑 6 项。', ['hero', 'pitPlan']]
]
const safety: Briefing[] = [
  ['高支模安全交底', '危大工程', '架子工', '双钩安全带、工具袋和作业限载；浇筑时架体下禁止站人。', ['props']],
  ['屋面动火安全交底', '动火作业', '防水', '审批、看火、接火斗和收工后留守 30 分钟。', ['roof']],
  ['临时用电安全交底', '临时用电', '机电', '三级配电两级保护，潮湿场所照明电压不超过 24 V。', ['facade']],
  ['有限空间安全交底', '有限空间', '机电', '先通风、再检测、后作业；禁止盲目施救。', ['pit']],
  ['塔机吊装安全交底', '起重吊装', '信号司索', '信号统一，吊运路线下方清场，六级以上大风停止作业。', ['aerial']]
]

/**
 * Takes the settings first and returns the seeder for a site. Both kinds go into the same table,
 * so the key must differ between them to keep their IDs apart. The number of records equals the
 * number of texts, so each text is used once.
 */
const briefingsOf = (menu: string, key: string, texts: Briefing[]) => (site: Site) =>
  seedSiteRecords(site, 'ProjectCurrencyMeeting', menu, texts.length, ({ turn, at: MeetingTime, pick }) => {
    const [Title, Subtitle, team, Remark, files] = pick(texts)
    const ID = stableId(site.project, key, turn)
    // Even turns have two executors, odd turns one.
    const executors = peopleJson(...(turn % 2 ? (['胡晓明'] as const) : (['周立群', '胡晓明'] as const)))
    // The first file of the briefing doubles as the photo of the post.
    store('ProjectCurrencyMeetingDynamic', site.project, [
      {
        by: '王建国',
        at: MeetingTime,
        ID: stableId(ID, 'post'),
        ProjectCurrencyMeeting_ID: ID,
        Content: '交底完成，全员签字。',
        AnnexFile: attachmentsJson(files[0] ?? 'props')
      }
    ])
    // Stores a single attachment object instead of the usual list, hence the parsing and the first
    // element.
    store('ProjectCurrencyMeetingReadRecord', site.project, [
      {
        by: '胡晓明',
        at: MeetingTime,
        ID: stableId(ID, 'read'),
        ProjectCurrencyMeeting_ID: ID,
        ReadType: 1,
        AnnexFile: JSON.stringify(JSON.parse(attachmentsJson(['pourOrder', '交底签字页']))[0])
      }
    ])
    // Each executor gets the ID and name a second time as valueCode and valueName, next to the
    // original fields. The list is parsed for this and stored as text again.
    return {
      ID,
      ProjectID: site.project,
      MeetingType: menu,
      Title,
      Subtitle,
      MeetingTime,
      Members: `${team}班组 ${12 + (turn % 9)} 人`,
      Executor: JSON.stringify(
        (JSON.parse(executors) as { UserID: string; UserName: string }[]).map(person => ({
          ...person,
          valueCode: person.UserID,
          valueName: person.UserName
        }))
      ),
      AnnexFile: attachmentsJson(...files),
      Remark
    }
  })

const technicalBriefings = briefingsOf('技术交底', 'clarification', technical)
const safetyBriefings = briefingsOf('安全交底', 'safety clarification', safety)

export default [meetingNotices, technicalBriefings, safetyBriefings]
