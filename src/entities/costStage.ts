import { day, files, people, person, rows, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

/** A cost-consulting project that is part of a larger one. */
const part = {
  ProjectInfo_ID: text,
  Name: text,
  Professional: text,
  UserName: text,
  SysUser_ID: text,
  BeginDate: day,
  EndDate: day,
  WorkTime: text,
  Remark: text
}

/** A stage of a process cost project, with its subprojects. */
export const costStage = defineEntity('CostEditingProjectStage', { Name: text, Remark: text, CostProjectInfoExtends: rows(part, 'list') })
export type CostStage = RecordOf<typeof costStage.fields>
export type CostPart = CostStage['CostProjectInfoExtends'][number]

/** The subproject as a separate record. It is created with an administrator, and planned later. */
export const costPart = defineEntity('CostProjectInfo', {
  ...part,
  UserName: person,
  AdminInfo: people,
  Description: text,
  Picture: files
})
