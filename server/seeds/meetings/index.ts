/** Meetings, briefings, reports and news of a project. */
import { cloudMeetings } from './cloudMeetings'
import { meetingNotices, safetyBriefings, technicalBriefings } from './meetings'
import { meetingMinutes } from './minutes'
import { siteAnnouncements, siteNews } from './news'
import { dailyReports, monthlyReports, projectForms, reportBoard, weeklyReports } from './reports'

export { formTemplates } from './reports'
/**
 * Importing a new kind of record above isn't enough; it has to be added here to be part of the
 * list. The form templates are exported separately and don't belong to it.
 */
export const meetingRecords = [
  meetingNotices,
  technicalBriefings,
  safetyBriefings,
  meetingMinutes,
  cloudMeetings,
  siteNews,
  siteAnnouncements,
  dailyReports,
  weeklyReports,
  monthlyReports,
  reportBoard,
  projectForms
]
