/** Rectification notices. Each contains its document and the issues that the check has found, and accepts a single reply. */
import { issueStates } from '@/entities/issue'
import { parseList } from '@/entities/json'
import { rectification } from '@/entities/rectification'
import { area, type RequestContext } from '../../area'
import { now } from '../../clock'
import { throwHttpError } from '../../httpError'
import { type Row, table } from '../../rows'
import { issues } from './issues'

interface Notice extends Row {
  QSType?: string
  /** Contains a placeholder for the issues. */
  Description: string
  QSProblems_ID: string[]
  IsReply: boolean
  ReplyContent: string
  ReplyDateTime: string | null
}
const notices = table<Notice>(rectification.name)

const document = '<p>经检查，你单位承建的工程存在以下问题，请于期限内整改并书面回复：</p><p>{安全任务}</p>'

/** The published issues of its type that were raised on the days of the check. */
function issuesOf({ scope, body }: RequestContext, QSType: unknown): string[] {
  const days = parseList(body.BeginEndDate).map(date => String(date).slice(0, 10))
  const [from = '', to = from] = days
  return issues
    .all(scope)
    .filter(issue => issue.QSType === QSType && issue.AuditStatus !== issueStates.draft)
    .filter(({ CreatedTime }) => CreatedTime.slice(0, 10) >= from && CreatedTime.slice(0, 10) <= to)
    .map(({ ID }) => ID)
}

export default area(notices, {
  fields: rectification.fields,
  computed: { QSProblems: ({ QSProblems_ID }, { scope }) => QSProblems_ID.flatMap(id => issues.find(id, scope) ?? []) },
  // An edit may be based on the version before the reply.
  beforeSave({ QSType }, call, old) {
    const { QSProblems_ID, IsReply, ReplyContent, ReplyDateTime } = old ?? {
      QSProblems_ID: issuesOf(call, QSType),
      IsReply: false,
      ReplyContent: '',
      ReplyDateTime: null
    }
    return { QSProblems_ID, IsReply, ReplyContent, ReplyDateTime, ...(!old && { Description: document }) }
  },
  actions: {
    'POST RectificationNoticeRelationQS': ({ create }) => create(),
    'PUT {ID}/Reply': ({ record, body, shown }) => {
      if (record.IsReply) throwHttpError('当前数据已经回复！', 409)
      return shown(notices.update(record.ID, { IsReply: true, ReplyContent: String(body.ReplyContent ?? ''), ReplyDateTime: now() }))
    }
  }
})
