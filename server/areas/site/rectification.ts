/** Rectification notices. Each contains its document and the issues that the check has found, and accepts a single reply. */
import { day } from '@/entities/codecs'
import { issueStates } from '@/entities/issue'
import { parseList } from '@/entities/json'
import { rectification } from '@/entities/rectification'
import { area } from '../../area'
import { now } from '../../clock'
import { throwHttpError } from '../../httpError'
import { type Row, table } from '../../rows'
import { isChanged } from '../../saving'
import { issues } from './issues'

interface Notice extends Row {
  QSType?: string
  CheckDate?: string
  /** Contains a placeholder for the issues. */
  Description: string
  QSProblems_ID: string[]
  IsReply: boolean
  ReplyContent: string
  ReplyDateTime: string | null
}
const notices = table<Notice>(rectification.name)

const document = '<p>经检查，你单位承建的工程存在以下问题，请于期限内整改并书面回复：</p><p>{安全任务}</p>'

/** The published issues of a type that were raised on these days. */
function issuesOf(scope: string, QSType: unknown, dates: unknown[]): string[] {
  const [from = '', to = from] = dates.map(date => day.read(date))
  return issues
    .all(scope)
    .filter(issue => issue.QSType === QSType && issue.AuditStatus !== issueStates.draft)
    .filter(({ CreatedTime }) => CreatedTime.slice(0, 10) >= from && CreatedTime.slice(0, 10) <= to)
    .map(({ ID }) => ID)
}

export default area(notices, {
  fields: rectification.fields,
  computed: { QSProblems: ({ QSProblems_ID }, { scope }) => QSProblems_ID.flatMap(id => issues.find(id, scope) ?? []) },
  beforeSave(notice, { scope, body }, old) {
    const { QSType, CheckDate } = notice
    if (!old) {
      const QSProblems_ID = issuesOf(scope, QSType, parseList(body.BeginEndDate))
      return { QSProblems_ID, Description: document, IsReply: false, ReplyContent: '', ReplyDateTime: null }
    }
    // An edit may be based on the version before the reply.
    const { QSProblems_ID, IsReply, ReplyContent, ReplyDateTime } = old
    const kept = { QSProblems_ID, IsReply, ReplyContent, ReplyDateTime }
    if (!isChanged(rectification, ['CheckDate'], old, notice)) return kept
    if (IsReply) throwHttpError('该通知单已回复，不能再修改检查日期')
    return { ...kept, QSProblems_ID: issuesOf(scope, QSType, [CheckDate]), Description: document }
  },
  actions: {
    'POST RectificationNoticeRelationQS': ({ create }) => create(),
    'PUT {ID}/Reply': ({ record, body, shown }) => {
      if (record.IsReply) throwHttpError('当前数据已经回复！', 409)
      return shown(notices.update(record.ID, { IsReply: true, ReplyContent: String(body.ReplyContent ?? ''), ReplyDateTime: now() }))
    }
  }
})
