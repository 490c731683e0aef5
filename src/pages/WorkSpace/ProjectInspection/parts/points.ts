/*
 * Describes inspection points as a record area, with the hazards and the quality issues that can
 * be linked to them. Both lists of options are loaded before the form is built. The type of the
 * point decides whether hazards can be selected, and a change to a type without hazards clears
 * them. On saving, the selections are also turned into lists of IDs.
 */
import { getHazardSource } from '@/api/commons'
import { crud, wrapped } from '@/api/crud'
import {
  addInspectionPoint,
  deleteInspectionPoint,
  editInspectionPoint,
  getProjectInspectionPoint,
  getProjectQS
} from '@/api/siteSupervision'
import { links } from '@/entities/codecs'
import { inspectionPoint, pointTypeList, watchesHazards } from '@/entities/inspection'
import { word } from '@/entities/states'
import { photoField } from '@/forms/watermark/photos'
import { defineRecordArea } from '@/shapes/area/area'
import { addedBy, remark } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'
import { combineFilters } from '@/utils/where'

export const inspectionPoints = defineRecordArea(inspectionPoint, {
  name: '巡检点',
  api: wrapped(
    crud(getProjectInspectionPoint, addInspectionPoint, editInspectionPoint, deleteInspectionPoint),
    'ProjectInspectionPoint',
    'ProjectHazardSourceIDs'
  ),
  sharedList: defineSharedList('zj_project', 'SET_INSPECTIONLIST', 'inspectionList'),
  pages: { folder: '/pages/WorkSpace/ProjectInspection', form: 'AddInspectionPoint', detail: 'InspectionPointDetail' },
  edited: '修改成功',
  list: { title: '巡检点管理', card: [{ subject: 'Name', state: ['PointType', word()], who: addedBy }] },
  async load({ project: projectID }) {
    // The requests run side by side. If the issues can't be fetched, the form still opens with
    // none to choose from, whereas a failure for the hazards makes the whole load fail.
    const [hazards, issues] = await Promise.all([
      getHazardSource({ projectID }),
      getProjectQS({ projectID, where: combineFilters() }, { quiet: true }).catch(() => [])
    ])
    // Issues have a `Title` where the hazards have a name, so they are renamed before the same
    // conversion is used for both.
    return { hazards: links.read(hazards), issues: links.read(issues.map(({ ID, Title }) => ({ ID, Name: Title }))) }
  },
  follow: {
    // The hazard field disappears for such a type, but its value would remain in the form, and
    // `complete` would still send the IDs. A change between two types that watch hazards keeps the
    // selection.
    PointType(values) {
      if (!watchesHazards(values.PointType)) values.ProjectHazardSources = []
    }
  },
  // The fields depend on the current values: the last entry is false unless the type watches
  // hazards. When it is there, it is mandatory, as it lacks the `required: false` of the other
  // selections.
  form: ({ at, values, loaded }) => [
    { code: 'Name', label: '名称', placeholder: '请输入' },
    { code: 'Remark', label: '备注', el: 'textArea', placeholder: '请输入', required: false },
    {
      code: 'ProjectInspectionPointQSProblems',
      label: '关联安全质量问题',
      el: 'selectMultiple',
      title: '安全质量问题',
      list: loaded.issues,
      placeholder: '请选择',
      required: false
    },
    {
      code: 'Documents',
      label: '关联材料',
      el: 'selectTree',
      title: '关联材料',
      ProjectID: at.project,
      placeholder: '请选择',
      required: false
    },
    { code: 'PointType', label: '巡检点类别', el: 'selectPop', typeList: pointTypeList.map(text => ({ text })) },
    { code: 'AnnexFile', label: '附件', el: 'uploadFile', required: false },
    photoField(at.project),
    watchesHazards(values.PointType) && {
      code: 'ProjectHazardSources',
      label: '关联危险源',
      el: 'selectMultiple',
      title: '选择危险源',
      list: loaded.hazards,
      placeholder: '请选择'
    }
  ],
  // The hazards are taken out of the values and go on only as `ProjectHazardSourceIDs`, the key
  // also named in `wrapped` above. The issues are passed on both as entries and as IDs. Two
  // hazards with the codes "a" and "b" give ["a", "b"], and no selection gives an empty list.
  // Category and state are fixed here, for new and edited points alike.
  complete: ({ ProjectHazardSources = [], ProjectInspectionPointQSProblems = [], ...values }) => ({
    ...values,
    Category: '质量',
    ProjectState: 0,
    ProjectHazardSourceIDs: ProjectHazardSources.map(({ valueCode }) => valueCode),
    ProjectInspectionPointQSProblems,
    ProjectInspectionPointQSProblems_ID: ProjectInspectionPointQSProblems.map(({ valueCode }) => valueCode)
  }),
  blocks: [
    {
      subject: 'Name',
      state: ['PointType', word()],
      rows: [
        ['类型', 'Category'],
        ['关联安全质量问题', 'ProjectInspectionPointQSProblems'],
        ['关联危险源', 'ProjectHazardSources'],
        remark('Remark')
      ]
    },
    { title: '关联资料', files: 'Documents' }
  ]
})
