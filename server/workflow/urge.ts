/** Reminders to people who still have to read or do something. */
import type { RequestContext } from '../area'
import { projectMenu } from '../areas/core/menus'
import { type Notice, notices, notify } from '../areas/core/notices'
import { moment, timeText } from '../clock'
import { throwHttpError } from '../httpError'
import type { Row } from '../rows'
import { checkColleagues } from './approvers'

interface Urged extends Row {
  Title?: string
  NavToken?: string
}

const pause = 3 * 60_000

/** Sends a reminder. Throws if one of the people was reminded of the record within the last three minutes. */
export function urge({ user, scope }: RequestContext, record: Urged, to: string[]): Notice {
  const people = checkColleagues(to, { ProjectInfo_ID: scope, Organization_ID: '', ApplyUserID: user.ID })
  if (!people.length) throwHttpError('没有可以催办的人员')
  const since = timeText(Date.now() - pause)
  const isRecent = ({ RecordID, CreatedTime, SystemNoticeReceivers }: Notice) =>
    RecordID === record.ID && moment(CreatedTime) >= since && SystemNoticeReceivers.some(({ UserID }) => people.includes(UserID))
  if (notices.all().some(isRecent)) throwHttpError('催办间隔3分钟，请勿频繁催办！')
  return notify(user, scope, people, {
    ...leadTo(record, scope),
    Title: `${user.UserName}催办：${record.Title ?? ''}`,
    RecordID: record.ID
  })
}

/** Returns the fields with which a message opens a record of a project. */
export function leadTo({ ID, NavToken }: Urged, project: string) {
  const menu = projectMenu.all(project).find(({ Token }) => Token === NavToken)
  return { MessageType: 0, Module: menu && JSON.stringify(menu), ModuleInfo: JSON.stringify({ ID }) }
}
