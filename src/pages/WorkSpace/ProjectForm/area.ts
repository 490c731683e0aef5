/*
 * Describes project forms as one record area: how they are fetched and saved, which fields the
 * form has, and what the list and the detail show. The templates loaded first decide whether the
 * form has fields at all. Entered values pass through `complete` before they are saved, and the
 * detail adds the approval history once a record has an audit status.
 */
import { h } from 'vue'
import { crud } from '@/api/crud'
import {
  AddProjectForm,
  deleteProjectForm,
  EditProjectForm,
  GetFormTemplate,
  getProjectForm,
  getProjectProjectForm
} from '@/api/ProjectForm'
import ApprovalHistory from '@/approval/ApprovalHistory.vue'
import { NavType, type ProjectForm, projectForm, projectFormSummary } from '@/entities/projectForm'
import { ProjectPhase } from '@/entities/tender'
import type { FieldOf } from '@/forms/formList/fields'
import { defineRecordArea } from '@/shapes/area/area'
import { attachments } from '@/shapes/area/fields'
import { auditTabs } from '@/shapes/area/states'
import { defineSharedList } from '@/store/sharedLists'
import FormCard from './parts/FormCard.vue'

/**
 * Kept apart from the area because `edit` below still calls this version. In the area, `find` and
 * `edit` must stay after the spread, or these would replace them.
 */
const api = crud(getProjectProjectForm, AddProjectForm, EditProjectForm, deleteProjectForm)

/**
 * `Code` is inferred as the literal text, so the field keeps its exact code in its type instead of
 * a plain string.
 */
const choice = <Code extends string>(code: Code, label: string, list: readonly string[]): FieldOf<'select', Code> => ({
  code,
  label,
  el: 'select',
  list,
  placeholder: '请选择',
  required: false
})

export const projectForms = defineRecordArea(projectForm, {
  name: '项目表单',
  api: {
    ...api,
    /** In the response for a single form, the field for the recipients has another name than in lists. */
    async find({ project: ProjectInfo_ID }, id) {
      // An empty result is returned as it is. Otherwise `Recipients` is filled from `Recipient`,
      // because the detail maps over `Recipients`.
      const form = await getProjectForm({ ProjectInfo_ID, id })
      return form && { ...form, Recipients: form.Recipient }
    },
    /** The response only contains the recipients' IDs, so the form is fetched again. */
    edit: (at, id, form) => api.edit(at, id, form).then(() => undefined)
  },
  sharedList: defineSharedList('projectManagement', 'SET_PROJECTFORMLIST', 'ProjectFormList'),
  pages: { folder: '/pages/WorkSpace/ProjectForm', form: 'addProjectForm' },
  list: {
    title: at => at.name,
    query: () => ({ type: '0' }),
    tabs: auditTabs,
    card: { part: FormCard },
    add: { text: '增加' }
  },

  load: () => GetFormTemplate({}),
  // Only the number of templates matters here: with none, the form gets an empty list of fields.
  form: ({ loaded }) =>
    loaded.length
      ? [
          { code: 'Name', label: '名称', placeholder: '请输入' },
          {
            code: 'Recipients',
            label: '接收人',
            el: 'OrzMemberList',
            apiType: 'ProSysUser',
            title: '选择人员',
            placeholder: '请选择',
            required: false
          },
          choice('ProjectState', '选择阶段', ProjectPhase),
          choice('NavType', '咨询类别', NavType),
          attachments
        ]
      : [],
  // When editing, `!editing` is false and spreading false adds nothing, so the three extra keys
  // are set for new records only.
  complete: (values, { at, editing }) => ({ ...values, ...(!editing && { FormData: '', Template: '', NavToken: at.token }) }),
  formTitle: editing => (editing ? '编辑' : '添加'),
  back: { edited: 2 },

  blocks: [
    {
      subject: 'Name',
      rows: [
        ['创建人', 'CreatedUserInfo'],
        ['阅读情况', 'IsRead'],
        ['接收人', ({ Recipients }) => Recipients.map(({ UserName }) => UserName).join('\n')]
      ]
    },
    { title: '关联附件', files: 'AnnexFile' }
  ],
  // A status of 0 or an empty one gives null, so no history is drawn.
  more: ({ record }: { record: ProjectForm }) => (record.AuditStatus ? h(ApprovalHistory, { record: record.ID }) : null),
  menu: '其他',
  removal: { title: '确定删除？' },
  approval: {
    table: 'ProjectForms',
    rows: projectFormSummary
  }
})
