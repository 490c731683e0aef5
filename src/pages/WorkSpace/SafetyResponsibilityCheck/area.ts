/*
 * Describes safety assessments, each made from a template and belonging to a version given in the
 * URL. In the form, the template is a single field called `Template`; in the record, it is a name
 * and a list of details. `fill` joins these for the form and `complete` takes them apart again, so
 * the two must change together. The score appears in the card and the detail page but isn't
 * entered here.
 */
import { crud } from '@/api/crud'
import {
  addProjectSaveAssess,
  delProjectSaveAssess,
  editProjectSaveAssess,
  getProjectSaveAssess,
  getProjectSaveAssessDetail
} from '@/api/QRmobile'
import { formatRelativeTime } from '@/common/dates'
import { type AssessTemplate, assessment, scoreClass } from '@/entities/assessment'
import { assessments } from '@/forms/pickers/template/assess'
import { defineRecordArea } from '@/shapes/area/area'
import { guid, where } from '@/utils/where'
import Items from './parts/Items.vue'

export const safetyChecks = defineRecordArea(assessment, {
  name: '考核',
  api: {
    ...crud(getProjectSaveAssess, addProjectSaveAssess, editProjectSaveAssess, delProjectSaveAssess),
    // A single assessment comes from an endpoint of its own, which expects the project as
    // `projectID`.
    find: ({ project: projectID }, ID, options) => getProjectSaveAssessDetail({ projectID, ID }, options)
  },
  sharedList: assessments,
  pages: { folder: '/pages/WorkSpace/SafetyResponsibilityCheck', form: 'AddSafety' },
  list: {
    card: [
      { subject: 'Name', state: ['CurrentScore', scoreClass], who: ['Examinee', ({ CreatedTime }) => formatRelativeTime(CreatedTime)] }
    ],
    // Limits the list to the version in the URL. Without a version, the add button refuses with a
    // message.
    where: ({ query }) => where`ProjectSaveAssessVersion_ID=${guid(query.assessVersion_ID)}`,
    // Loads the whole month, because the picker rejects templates that are already used in it.
    size: 500,
    add: { refuse: ({ query }) => !query.assessVersion_ID && '请先添加版本' }
  },
  formOnly: ['Template'],
  // Builds the value of the template picker from the record, so an edited assessment opens with
  // its own details. `formOnly` names this field because records have no `Template`.
  fill: ({ Name, ProjectSaveAssessDetails }) => ({ Template: { Name, ProjectSaveAssessDetails } }),
  // The picker is told the project and whether a record is being edited.
  form: ({ at, editing }) => [
    {
      code: 'Template',
      label: '模板',
      el: 'selectTemplate',
      title: '选择模板',
      placeholder: '请选择',
      ProjectID: at.project,
      editState: editing
    },
    { code: 'AssessDate', label: '考核日期', el: 'date' },
    { code: 'Examiner', label: '考核人', placeholder: '请输入', required: false },
    { code: 'Examinee', label: '被考核人', placeholder: '请输入', required: false }
  ],
  // `Template` is left out of the values, and its parts are written in its place. The name is sent
  // under two keys. A new assessment also gets the version from the URL; an edited one doesn't
  // send it, so opening the form from elsewhere can't move it to another version.
  complete({ Template, ...values }, { at, editing }) {
    const { Name, ProjectSaveAssessDetails } = Template as AssessTemplate
    return {
      ...values,
      Name,
      ProjectSaveAssessDetailsID: Name,
      ProjectSaveAssessDetails,
      ...(editing ? { ModelHeader: '修改' } : { ModelHeader: '添加', ProjectSaveAssessVersion_ID: at.query.assessVersion_ID }),
      AssessType: 0,
      Onlyshow: false,
      TemplateOnlyshow: false
    }
  },
  blocks: [
    {
      subject: 'Name',
      state: ['CurrentScore', scoreClass],
      rows: [
        ['考核人', 'Examiner'],
        ['被考核人', 'Examinee'],
        ['考核日期', 'AssessDate'],
        ['指标', ({ CurrentScore = 0 }) => `${CurrentScore}%`]
      ]
    }
  ],
  more: Items
})
