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

/** A stage of a project of process costs, with the projects below it. */
export const costStage = defineEntity('CostEditingProjectStage', { Name: text, Remark: text, CostProjectInfoExtends: rows(part, 'list') })
export type CostStage = RecordOf<typeof costStage.fields>
export type CostPart = CostStage['CostProjectInfoExtends'][number]

/** The same as a record of its own: it is made with an administrator, and planned once it is there. */
export const costPart = defineEntity('CostProjectInfo', {
  ...part,
  UserName: person,
  AdminInfo: people,
  Description: text,
  Picture: files
})
