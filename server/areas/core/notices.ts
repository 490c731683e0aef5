import { type RequestContext, service } from '../../area'
import { now } from '../../clock'
import { throwHttpError } from '../../httpError'
import { isInProject, organisations, personText, projects, type User } from '../../people'
import { newID, type Row, table } from '../../rows'
import { select } from '../../select'

interface Receiver {
  UserID: string
  IsRead: boolean
}

/** A message to some users, which opens its record. */
export interface Notice extends Row {
  Title: string
  RecordID?: string
  CreatedTime: string
  CreatedUserInfo: string
  ProjectInfo_ID?: string
  ProjectName?: string
  Organization_ID?: string
  /** The business line of its project. */
  ProjectType?: number
  /** 1 for messages about approvals. */
  MessageType?: number
  /** JSON text of the menu entry of its area. */
  Module?: string
  /** JSON text of the record and its approval. */
  ModuleInfo?: string
  SystemNoticeReceivers: Receiver[]
}

export const notices = table<Notice>('SystemNotice')

/** Used instead of a business line for the organisation's own records. */
const organisation = 20

type NoticeContent = Pick<Notice, 'Title' | 'RecordID' | 'MessageType' | 'Module' | 'ModuleInfo'>

/** Sends a message about a record of a project, or of the organisation itself. */
export function notify(from: User, place: string, to: string[], about: NoticeContent): Notice {
  const project = projects.find(place)
  return notices.insert('', {
    ...about,
    ID: newID(),
    CreatedTime: now(),
    CreatedUserInfo: personText(from),
    ProjectInfo_ID: place,
    Organization_ID: projects.scopeOf(place) ?? place,
    ProjectName: (project ?? organisations.find(place))?.Name,
    ProjectType: project?.ProjectType ?? organisation,
    SystemNoticeReceivers: [...new Set(to)].map(UserID => ({ UserID, IsRead: false }))
  })
}

const isTo =
  ({ ID }: User, read?: string) =>
  (notice: Notice) =>
    notice.SystemNoticeReceivers.some(({ UserID, IsRead }) => UserID === ID && (read === undefined || String(IsRead) === read))

const isOf =
  (organisation: unknown) =>
  ({ ProjectInfo_ID = '' }: Notice) =>
    !organisation || (projects.scopeOf(ProjectInfo_ID) ?? ProjectInfo_ID) === organisation

/** The user's own messages, newest first, optionally of a single organisation. */
const receivedNotices = ({ user, query }: RequestContext): Notice[] =>
  notices
    .all()
    .filter(isTo(user, query('isRead')?.toLowerCase()))
    .filter(isOf(query('WorkNav_ID')))
    .toReversed()

const markRead = (notice: Notice, ...people: string[]) =>
  notices.update(notice.ID, {
    SystemNoticeReceivers: notice.SystemNoticeReceivers.map(receiver => ({
      ...receiver,
      IsRead: receiver.IsRead || people.includes(receiver.UserID)
    }))
  })

/** Marks the notices of a record as read once its task is done. */
export function settle(about: string, people: string[]): void {
  const isUnread = ({ UserID, IsRead }: Receiver) => !IsRead && people.includes(UserID)
  for (const notice of notices.all())
    if (notice.RecordID === about && notice.SystemNoticeReceivers.some(isUnread)) markRead(notice, ...people)
}

export default service('SystemNotice', {
  'GET GetListByUserID': call => select(receivedNotices(call), call).shown,
  'GET GetCountByUserID': call => select(receivedNotices(call), call).matching.length,
  'GET RecordID/{about}': ({ user, about }) =>
    notices.all().filter(({ RecordID, ProjectInfo_ID = '' }) => RecordID === about && isInProject(user, ProjectInfo_ID)),
  /** Marks the messages that the user saw: those of the organisation, up to the newest one on the page. */
  'PUT AllRead': ({ user, body }) => {
    const all = notices.all()
    const newest = all.findIndex(({ ID }) => ID === body.Seen_ID)
    const seen = newest < 0 ? all : all.slice(0, newest + 1)
    for (const notice of seen.filter(isTo(user, 'false')).filter(isOf(body.WorkNav_ID))) markRead(notice, user.ID)
    return '已全部设为已读'
  },
  'PUT {notice}': ({ user, notice }) => {
    const found = notices.find(notice)
    return found && isTo(user)(found) ? markRead(found, user.ID) : throwHttpError('该消息不存在', 404)
  }
})
