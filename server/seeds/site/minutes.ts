/*
 * Seeds 26 meeting minutes for a site, combining five fixed texts with the dates of its recurring
 * site meeting. The turn selects both the text and the meeting, so that five successive records
 * share one week. Attendees depend on whether the site is the main one, and the same list feeds
 * both the members and the readers of a record.
 */
import { siteMeeting } from '../calendar'
import { attachmentsJson } from '../files'
import { auditStatus, type Site, seedSiteRecords } from '../fill'
import { at } from '../make'
import { type Name, peopleJson, userByName } from '../people'

/** The minutes of a week, newest first, with the number of days before the site meeting. */
const minutes: [title: string, theme: string, content: string, before: number][] = [
  [
    '工地例会',
    '进度、质量与安全周通报',
    '一、顶板浇筑前两天，总包完成隐蔽报验。\n二、蜂窝麻面修补满 7 天后复验。\n三、临边防护拆除须经安全员签字，违者停工整顿。\n四、下次例会时间为下周同一时间。',
    0
  ],
  [
    '幕墙专题会',
    '石材样板定样',
    '一、采用 2 号石材样板，缝宽 10 mm。\n二、幕墙单位三日内提交加工图。\n三、淋水试验安排在样板段完成后第二天。',
    1
  ],
  [
    '造价协调会',
    '进度款差异处理',
    '一、模板工程量按支模高度分段计算。\n二、钢材调差依据当月信息价。\n三、争议金额 12.6 万元暂列，下期一并处理。',
    3
  ],
  ['机电协调会', '管线综合定案', '一、消防主管改走梁下。\n二、地下一层走廊净高不小于 2.8 m。\n三、预留洞口变更由设计出具联系单。', 4],
  ['内部例会', '监理部月度工作安排', '一、资料员每周五汇总闭合清单。\n二、夜间旁站排班表已更新。\n三、新入职监理员由赵文博带教。', 5]
]

export default (site: Site): void =>
  seedSiteRecords(site, 'ProjectMeetingSummary', '会议纪要', 26, ({ turn, by, pick }) => {
    // A before of 0 marks the site meeting itself, and since 0 is falsy, the record takes the
    // title of that meeting. The other texts have their own title followed by the month and day.
    const [Title, Theme, Content, before] = pick(minutes)
    // Turns 0 to 4 use meeting 1, turns 5 to 9 meeting 2, and turn 25 meeting 6. The divisor is
    // the number of texts, so adding a text makes each week one record longer.
    const meeting = siteMeeting(site, 1 + Math.floor(turn / minutes.length))
    // Days are counted backwards, so before is added: with a site meeting 7 days ago, a before of
    // 3 gives 10 days ago. The title cuts characters 5 to 10 out of this string, which relies on
    // it starting with YYYY-MM-DD.
    const MeetingDate = at(meeting.daysAgo + before, '09:30')
    // The readers are the author and the first turn % 4 of these members, so the order matters.
    // Smaller sites have two members, where a slice of three just returns both.
    const members: Name[] = site.isMain ? ['王建国', '李慧敏', '周立群', '方国平', '赵文博'] : ['王建国', '周立群']
    return {
      at: at(meeting.daysAgo + before, '16:20'),
      Title: before ? `${Title}纪要（${MeetingDate.slice(5, 10)}）` : `${meeting.title}纪要`,
      Theme,
      Address: '项目部二楼会议室',
      MeetingType: Title === '内部例会' ? '内部例会' : '工地例会',
      MeetingDate,
      MeetingMembers: JSON.stringify([{ UserID: '', UserName: '业主代表' }, ...JSON.parse(peopleJson(...members))]),
      Recorders: JSON.stringify([{ UserID: '', UserName: '冯雨晴' }]),
      Content,
      AnnexFile: turn % 2 ? attachmentsJson(['monthlyReport', '签到表']) : attachmentsJson('voiceNote', 'props'),
      Readable: JSON.stringify([by, ...members.slice(0, turn % 4)].map(name => ({ UserID: userByName(name).ID }))),
      AuditStatus: auditStatus(turn + 1),
      IsArchive: turn > 15
    }
  })
