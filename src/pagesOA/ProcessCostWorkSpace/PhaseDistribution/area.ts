/*
 * Defines two linked areas: the stages of a process cost project and the child projects under each
 * stage. A child is not loaded by a request of its own: partOf loads the stages and picks the
 * child out of them. A child is added from its stage, whose ID travels in the query to the add
 * method. As the list of stages also shows the children, each successful save of a child ends with
 * refreshStages.
 */
import { crud, type Scope } from '@/api/crud'
import type { CallOptions } from '@/api/endpoint'
import {
  addCostEditingProjectStage,
  addCreateModuleProject,
  deleteCostEditingProjectStage,
  GetCostEditingProject,
  GetCostEditingProjectStage,
  putCostEditingProjectStage,
  putCreateModuleProject
} from '@/api/ReviewPro'
import { emitChange } from '@/common/changes'
import { choicesOf } from '@/common/choices'
import { daysBetween } from '@/common/dates'
import { costPart, costStage } from '@/entities/costStage'
import { openPage } from '@/runtime/stack'
import { defineRecordArea } from '@/shapes/area/area'
import { date, line, pickOne } from '@/shapes/area/fields'
import { projectQuery } from '@/shapes/pageContext'
import { noGuid } from '@/utils/where'
import Parts from './parts/Parts.vue'

const folder = '/pagesOA/ProcessCostWorkSpace/PhaseDistribution'
const button = '确定'

/** The stages of a process cost project. */
export const stages = defineRecordArea(costStage, {
  name: '',
  api: crud(GetCostEditingProjectStage, addCostEditingProjectStage, putCostEditingProjectStage, deleteCostEditingProjectStage),
  pages: { folder, form: 'Add' },
  list: {
    title: '阶段分配',
    card: [{ subject: 'Name' }],
    inner: {
      rows: ({ CostProjectInfoExtends }) => CostProjectInfoExtends,
      card: [{ subject: 'Name', rows: [['专业', 'Professional']] }],
      opens: (_, { ID: itemId }, at) => openPage(`${folder}/Detail`, { ...projectQuery(at), itemId })
    }
  },
  form: () => [{ code: 'Name', label: '项目阶段', placeholder: '请输入' }, line('Remark', '备注')],
  button,
  back: { edited: 2 },
  removed: '删除成功',
  blocks: [{ subject: 'Name', rows: [['备注', 'Remark']] }],
  more: Parts,
  menu: '其他',
  // A stage with two children yields the message as the reason for refusing. A stage without
  // children yields false, which lets the removal go on.
  actions: ({ edit, remove }) => [
    edit,
    { ...remove, refuse: ({ CostProjectInfoExtends: parts }) => parts.length > 0 && '该阶段下已有子项，不能在手机上删除' }
  ],
  next: () => [
    {
      text: '添加子项',
      // The add method of parts reads the stage's ID from the query under this same name. If only
      // one side were renamed, the child would be sent without its stage.
      run: ({ ID: CostEditingProjectStage_ID }, at) =>
        openPage(`${folder}/AddChildren`, { ...projectQuery(at), CostEditingProjectStage_ID })
    }
  ]
})

/** The days between the planned dates. The user can change the result. */
function setDuration(values: { BeginDate?: string; EndDate?: string; WorkTime?: string }) {
  // A null or undefined result keeps the value that is already there, so a duration typed by hand
  // is not emptied.
  values.WorkTime = daysBetween(values.BeginDate, values.EndDate) ?? values.WorkTime
}
/**
 * The change carries the name of the stage's entity, not the child's, because the children are
 * part of the stages' records.
 */
const refreshStages = () => emitChange({ kind: 'arranged', entity: costStage.name })

/** The fields that a stage's list contains of a project. */
async function partOf({ project: ProjectInfo_ID }: Scope, id: string, options?: CallOptions) {
  // The stages are decoded before their children are read. flatMap then joins the children into
  // one list: stages with 2, 0 and 3 children give 5 entries.
  const all = (await GetCostEditingProjectStage({ ProjectInfo_ID }, options)).flatMap(stage => costStage.read(stage).CostProjectInfoExtends)
  // The ID is compared with the child's ProjectInfo_ID. Without a match, the result is undefined.
  return all.find(part => part.ProjectInfo_ID === id)
}

/** The child projects of the stages, which belong to cost consulting. */
export const parts = defineRecordArea(costPart, {
  name: '',
  api: {
    async find(at, id, options) {
      const found = await partOf(at, id, options)
      // An unknown child stays undefined. Otherwise ID becomes the project's ID, by which partOf
      // finds the child again on saving. The manager's ID and name are joined into one object,
      // since the edit method takes them apart again as UserID and UserName.
      return found && { ...found, ID: id, UserName: { UserID: found.SysUser_ID, UserName: found.UserName } }
    },
    async add({ project, organisation, query }, record) {
      const { Name, Description, AdminInfo, Picture } = costPart.read(record)
      // The IDs are easily confused: the process cost project goes into
      // CostEditingProjectInfoExtend_ID, while ProjectInfo_ID gets the organisation's ID. An empty
      // list of pictures is sent as null, any other as JSON text.
      await addCreateModuleProject({
        AdminInfo: AdminInfo.map(({ UserID: AdminID, UserName: AdminName }) => ({ AdminID, AdminName, Type: '1' })),
        ConstructionProject_ID: null,
        CostEditingProjectInfoExtend_ID: project,
        CostEditingProjectStage_ID: (query as { CostEditingProjectStage_ID?: string }).CostEditingProjectStage_ID,
        ProjectInfo: {
          Name,
          Description,
          Organization_ID: organisation,
          Type: '["1"]',
          Picture: Picture.length ? JSON.stringify(Picture) : null
        },
        ProjectInfo_ID: organisation,
        ProjectType: 1
      })
      // Runs only after the request has succeeded, as a failure leaves the method before this
      // line.
      refreshStages()
      // The answer to the request is not read, so this ID must not be taken for that of the new
      // project.
      return { ID: noGuid }
    },
    async edit(at, id, record) {
      const { Name, Professional, UserName: manager, BeginDate, EndDate, WorkTime, Remark } = costPart.read(record)
      // The stored fields are spread first, so the form's values and the IDs replace them: a
      // stored WorkTime of 10 gives way to 12 from the form. ID and ProjectInfo_ID both get the
      // child's ID, Parent_ID and ParentID both that of the process cost project.
      const answer = await putCreateModuleProject({
        // The stage contains only some fields of the project. The others must not be sent, or they would be emptied.
        ...(await partOf(at, id)),
        Name,
        Professional,
        BeginDate,
        EndDate,
        WorkTime,
        Remark,
        UserName: manager.UserName,
        SysUser_ID: manager.UserID,
        ID: id,
        ProjectInfo_ID: id,
        Parent_ID: at.project,
        ParentID: at.project,
        isEdit: true
      })
      refreshStages()
      return answer
    }
  },
  pages: { folder, form: 'AddChildren' },
  // Loads the process cost project above the child, not the child itself, for the initial name
  // below.
  load: ({ project: ProjectInfo_ID }) => GetCostEditingProject({ ProjectInfo_ID }),
  // A new child starts with the name of the process cost project, or with an empty text if there
  // is none.
  initial: (_, project) => ({ Name: String(project?.Name ?? '') }),
  // The two sets of fields match what the methods read: administrators, description and picture
  // when adding; manager, dates and remark when editing. A field added to one set also has to be
  // added to the matching method, or its value is not sent.
  form: ({ editing }) =>
    editing
      ? [
          { code: 'Name', label: '项目名称', placeholder: '请输入' },
          { code: 'Professional', label: '项目专业', el: 'select', list: choicesOf('Professional'), required: false },
          pickOne('UserName', '负责人', 'OrzSysUser'),
          date('BeginDate', '计划开始时间'),
          date('EndDate', '计划结束时间'),
          line('WorkTime', '计划工时'),
          line('Remark', '备注')
        ]
      : [
          { code: 'Name', label: '项目名称', placeholder: '请输入' },
          pickOne('AdminInfo', '管理员', 'OrzSysUser'),
          line('Description', '项目简介'),
          { code: 'Picture', label: '效果图', el: 'uploadFile', count: 1, required: false }
        ],
  follow: { BeginDate: setDuration, EndDate: setDuration },
  button,
  back: { added: 2, edited: 2 },
  blocks: []
})
