/** Messages to the demo users: about new records, pending approvals, and stages of projects. */
import { handovers } from '@/entities/task'
import { personText, projects } from '../people'
import { type AnyRow, table } from '../rows'
import type { Site } from './fill'
import { at, stableId } from './make'
import { accounts, companyID, type Name, userByName } from './people'
import { menuEntry } from './projectMenu'

/** The table of the records, and the text of their messages. */
const subjects: [menu: string, entity: string, say: (name: string) => string][] = [
  ['安全质量问题', 'ProjectQS', name => `发布了问题「${name}」，请按期限跟进整改`],
  ['旁站', 'ProjectSideStation', name => `提交了旁站记录「${name}」`],
  ['巡视', 'ProjectVisitsg', name => `提交了巡视记录「${name}」`],
  ['安全整改通知单', 'RectificationNotice', name => `下发了「${name}」，请督促回复`],
  ['取样见证', 'ProjectSampleTestimony', name => `完成了见证取样「${name}」`],
  ['合同台账', 'ProjectContract', name => `登记了「${name}」`],
  ['验收', 'ProjectAcceptance', name => `发起了「${name}」，请到场参加`]
]

/**
 * One step in passing on a task, stored inside the task's own row. Tasks without such a list are
 * treated as if it were empty.
 */
interface Handover {
  ID: string
  Type: number
  ToUserID: string
  FromUserID: string
  FromUserName: string
}
/**
 * Only these users get messages about tasks. The set is built when the module loads, so the
 * accounts must be resolvable by then.
 */
const accountIDs = new Set(Object.values(accounts).map(name => userByName(name).ID))

/**
 * The author is stored as JSON text. A record without it makes the parsing throw, so rows without
 * an author can't be used here.
 */
const authorOf = ({ CreatedUserInfo }: AnyRow): string => JSON.parse(String(CreatedUserInfo)).UserName
/**
 * The kinds of records keep their name in different columns, and the first one that isn't null or
 * undefined wins. An empty string counts as a name and stops the search.
 */
const nameOf = ({ SampleName, TourEngineeringSite, Title, Name: name }: AnyRow) =>
  String(SampleName ?? TourEngineeringSite ?? Title ?? name)

/** The author of a record gets no message about it. */
const to = (names: readonly Name[], { CreatedBy }: AnyRow, IsRead = false) =>
  names.map(name => ({ UserID: userByName(name).ID, IsRead })).filter(({ UserID }) => UserID !== CreatedBy)

/**
 * The ID of the message is derived from that of `about`, so each object passed in needs an ID of
 * its own. That is why tasks and stages replace it before the call. Time and author are taken from
 * the same object, while module and target are stored as JSON text. Callers add the project's
 * fields and may override MessageType.
 */
function message(about: AnyRow, Title: string, module: unknown, target: object, receivers: object[]) {
  const { CreatedTime, CreatedUserInfo } = about
  return {
    ID: stableId(about.ID, 'message'),
    Title,
    CreatedTime: String(CreatedTime),
    CreatedUserInfo,
    MessageType: 0,
    Module: JSON.stringify(module),
    ModuleInfo: JSON.stringify(target),
    SystemNoticeReceivers: receivers
  }
}

/**
 * Of each kind, the last eight records get a message, and the first four of these are already
 * read. Eight records thus give four unread messages, and three records give none.
 */
const ofRecords = ({ project, name }: Site) =>
  subjects.flatMap(([menu, entity, say]) =>
    table(entity)
      .all(project)
      // There are no messages about drafts. Notices need no approval, so that they have no other state.
      .filter(({ AuditStatus }) => AuditStatus !== 0 || entity === 'RectificationNotice')
      .slice(-8)
      .map((record, turn) => ({
        ...message(
          record,
          authorOf(record) + say(nameOf(record)),
          menuEntry(project, menu),
          { ID: record.ID },
          to(Object.values(accounts), record, turn < 4)
        ),
        ProjectInfo_ID: project,
        ProjectName: name,
        ProjectType: 0
      }))
  )

/** Whoever hands a task on tells the receiver. */
const ofTasks = ({ project, name }: Site) =>
  table<AnyRow & { ProjectOtherExecutors?: Handover[] }>('ProjectOther')
    .all(project)
    .flatMap(task =>
      (task.ProjectOtherExecutors ?? []).flatMap(({ ID, Type, ToUserID, FromUserID, FromUserName }) => {
        if (!accountIDs.has(ToUserID)) return []
        // The handover's ID replaces the task's, so that a task passed on twice gives two messages
        // with different IDs. The sender becomes the author, but the time remains that of the
        // task.
        const about = { ...task, ID, CreatedUserInfo: personText({ ID: FromUserID, UserName: FromUserName }) }
        const text = Type === handovers.executor ? `把任务「${task.Title}」交给了您` : `请您查阅任务「${task.Title}」`
        return {
          ...message(about, FromUserName + text, menuEntry(project, '工作任务'), { ID: task.ID }, [{ UserID: ToUserID, IsRead: false }]),
          ProjectInfo_ID: project,
          ProjectName: name,
          ProjectType: 0
        }
      })
    )

/** The head of the department has pending approvals. */
const ofApprovals = ({ project, name }: Site) =>
  table('SystemWorkFlowInstance')
    .all()
    .filter(({ ProjectInfo_ID, InstanceAuditStatus }) => ProjectInfo_ID === project && InstanceAuditStatus === 1)
    .slice(-5)
    .map(instance => ({
      ...message(
        instance,
        `${authorOf(instance)}提交了「${instance.InstanceName}」，请审批`,
        table('ProjectMenu')
          .all(project)
          .find(({ Token }) => Token === instance.NavToken),
        { ID: instance.PrimaryKeyValue, InstanceID: instance.ID, HideData: instance.HideData },
        to([accounts.boss], instance)
      ),
      RecordID: instance.ID,
      MessageType: 1,
      ProjectInfo_ID: project,
      ProjectName: name,
      ProjectType: 0
    }))

/** The current stage of each business line project. */
const ofStages = () =>
  table('ProjectInfo')
    .all()
    .filter(({ ProjectType }) => ProjectType)
    .flatMap((project, turn) => {
      // Only menu rows with a Nave_ID are considered, and the first one with AuditStatus 1 is
      // taken as the current stage.
      const stage = table('ProjectMenu')
        .all(project.ID)
        .find(({ Nave_ID, AuditStatus }) => Nave_ID && AuditStatus === 1)
      // An empty list makes flatMap drop the project, so one without a current stage gives no
      // message.
      if (!stage) return []
      // The stage's ID keeps the message distinct, while the creator is still that of the project
      // and gets no message. The times go back two days per project: turn 0 is yesterday and turn
      // 6 is 13 days ago. Skipped projects count as well.
      const about = { ...project, ID: stage.ID, CreatedTime: at(1 + turn * 2, '08:30') }
      return {
        ...message(
          about,
          `阶段「${stage.Name}」已开始，计划 ${stage.PlanCompleteDate} 完成`,
          stage,
          { ID: project.ID },
          to([accounts.site, accounts.boss], about, turn > 6 && projects.scopeOf(project.ID) === companyID)
        ),
        ProjectInfo_ID: project.ID,
        ProjectName: project.Name,
        ProjectType: project.ProjectType
      }
    })

/**
 * The messages are built from rows already in the tables, so records, tasks, approvals, menus and
 * business line projects must be stored before this call. The stages are collected once, because
 * they don't depend on the sites.
 */
export function storeMessages(sites: Site[]): void {
  const messages = [...sites.flatMap(ofRecords), ...sites.flatMap(ofTasks), ...sites.flatMap(ofApprovals), ...ofStages()]
  // Rows are inserted from the oldest to the newest. Comparing the times as text works because
  // their parts run from year to minute with fixed widths.
  for (const each of messages.toSorted((a, b) => (a.CreatedTime < b.CreatedTime ? -1 : 1)))
    table('SystemNotice').insert('', { ...each, Organization_ID: projects.scopeOf(each.ProjectInfo_ID) })
}
