/*
 * Stores online meetings from a small table, some still ahead and the others in the past at the
 * times that seedSiteRecords gives.
 */
import { type Site, seedSiteRecords } from '../fill'
import { dateDaysAgo, pickCyclic } from '../make'

const meetings: [subject: string, kind: string, reason: string, remark: string][] = [
  ['设计变更远程会签', '设计协调', '设计负责人出差，当天需要确定套管方案。', ''],
  ['集团月度安全视频会', '安全例会', '各项目统一通报隐患整改情况。', '项目经理和安全员参加'],
  ['BIM 模型碰撞检查会', '技术讨论', '共享屏幕逐处确认碰撞点。', ''],
  ['造价咨询中期汇报', '汇报', '向建设单位汇报投资控制情况。', '会后发送 PDF'],
  ['舞台机械技术澄清会', '技术讨论', '供应商在外地，远程确认荷载与联锁要求。', '录屏后归档']
]

export default (site: Site): void =>
  seedSiteRecords(site, 'ProjectCloudMeeting', '云会议', meetings.length, ({ turn, daysAgo }) => {
    const [Subject, Name, ReasonDetail, Remark] = pickCyclic(meetings, turn)
    const isAhead = turn < 3
    // A negative number of days lies in the future: turns 0, 1 and 2 give -3, -2 and -1, so the
    // meeting furthest ahead comes first.
    const date = isAhead ? dateDaysAgo(turn - 3) : dateDaysAgo(daysAgo)
    // MeetingStatus is left out except on turn 4, which is a past meeting.
    return {
      Subject,
      ...(!isAhead && turn === 4 && { MeetingStatus: 1 }),
      StartTime: `${date}T14:00:00`,
      EndTime: `${date}T15:${pickCyclic(['00', '30', '45'], turn)}:00`,
      OrzCloudMeetingClass: { Name },
      ReasonDetail,
      Remark
    }
  })
