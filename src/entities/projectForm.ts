import { type Codec, choice, flag, people, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import { either } from './states'
import { archiveState, type SummaryField } from './summary'
import { ProjectPhase } from './tender'

/** Names of the consulting lines, by their codes. */
export const NavType = [
  '前期咨询',
  '勘察咨询',
  '设计咨询',
  '监理咨询',
  '招标代理',
  '造价咨询',
  'BIM咨询',
  '财务咨询',
  '法务咨询',
  'PPP咨询'
]

/** Like `choice`, but the first text is the default, because the server stores it if none is selected. */
function choiceOrFirst(texts: readonly string[]): Codec<string> {
  const codec = choice(texts)
  return { ...codec, read: raw => codec.read(raw) || codec.read(0), write: value => Math.max(texts.indexOf(value), 0) }
}

/** A filled-in form that is sent to people. */
export const projectForm = defineEntity('ProjectForm', {
  Name: text,
  /** Its body, as markup. */
  FormData: text,
  Template: text,
  ProjectState: choiceOrFirst(ProjectPhase),
  NavType: choiceOrFirst(NavType),
  Recipients: { ...people, write: value => value.map(({ UserID, UserName }) => ({ UserID, UserName })) } as typeof people,
  IsRead: either('未读', '已读', ['s0', 's3']),
  HasRelationComponent: flag
})
export type ProjectForm = RecordOf<typeof projectForm.fields>

/** What the approvers of a form read. */
export const projectFormSummary: SummaryField<ProjectForm>[] = [
  ['表单名称', 'Name'],
  ['类型', () => '项目表单'],
  archiveState,
  ['阅读情况', 'IsRead'],
  ['创建人', 'CreatedUserInfo'],
  ['创建时间', 'CreatedTime']
]
