/** What the people who log in have been told about the newest records. */
import { type AnyRow, table } from '../rows'
import { idOf } from './make'
import { accounts, who } from './people'
import { menuEntry } from './projectMenu'
import type { Site } from './site/site'

/** Where the records lie, and what a message says of one. */
const told: [menu: string, entity: string, say: (name: string) => string][] = [
  ['安全质量问题', 'ProjectQS', name => `发布了问题「${name}」，请按期限跟进整改`],
  ['旁站', 'ProjectSideStation', name => `提交了旁站记录「${name}」`],
  ['巡视', 'ProjectVisitsg', name => `提交了巡视记录「${name}」`],
  ['安全整改通知单', 'RectificationNotice', name => `下发了「${name}」，请督促回复`],
  ['取样见证', 'ProjectSampleTestimony', name => `完成了见证取样「${name}」`],
  ['合同台账', 'ProjectContract', name => `登记了「${name}」`],
  ['验收', 'ProjectAcceptance', name => `发起了「${name}」，请到场参加`]
]

/** Whoever wrote the record needs no message about it. */
const receivers = (record: AnyRow, isRead: boolean) =>
  Object.values(accounts)
    .map(name => ({ UserID: who(name).ID, IsRead: isRead }))
    .filter(({ UserID }) => UserID !== record.CreatedBy)

const messagesOf = ({ project, name }: Site) =>
  told.flatMap(([menu, entity, say]) =>
    table(entity)
      .all(project)
      .slice(-8)
      .map((record, turn) => ({
        ID: idOf(record.ID, 'message'),
        Title: `${JSON.parse(String(record.CreatedUserInfo)).UserName}${say(String(record.SampleName ?? record.TourEngineeringSite ?? record.Title ?? record.Name))}`,
        RecordID: record.ID,
        CreatedTime: String(record.CreatedTime),
        CreatedUserInfo: record.CreatedUserInfo,
        ProjectInfo_ID: project,
        ProjectName: name,
        ProjectType: 0,
        MessageType: 0,
        Module: JSON.stringify(menuEntry(project, menu)),
        ModuleInfo: JSON.stringify({ ID: record.ID }),
        SystemNoticeReceivers: receivers(record, turn < 4)
      }))
  )

export function storeMessages(sites: Site[]): void {
  const messages = sites.flatMap(messagesOf)
  for (const message of messages.toSorted((a, b) => (a.CreatedTime < b.CreatedTime ? -1 : 1))) table('SystemNotice').insert('', message)
}
