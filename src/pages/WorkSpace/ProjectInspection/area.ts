/*
 * Describes inspections as a record area whose form depends on the chosen inspection point. The
 * project's points are loaded first; the point's type then decides whether the form asks for a
 * hazard and for a type of record. Choosing another point clears both answers, and `complete`
 * derives the IDs and a missing type when the values are saved. List and detail avoid showing the
 * same text twice when the address and the name of the point agree.
 */
import { crud } from '@/api/crud'
import {
  addProjectInspectionPointRecord,
  delProjectInspectionPointRecord,
  editProjectInspectionPointRecord,
  getProjectInspection,
  getProjectInspectionPoint
} from '@/api/siteSupervision'
import { links } from '@/entities/codecs'
import { type Inspection, inspection, inspectionPoint, inspectionTypes, pointTypeList, watchesHazards } from '@/entities/inspection'
import { defineRecordArea } from '@/shapes/area/area'
import { addedBy, hideIfEmpty, longField } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'
import { combineFilters } from '@/utils/where'
import WatchedHazard from './parts/WatchedHazard.vue'

/**
 * Taken by position: the third point type is the one for which the form asks for the type of
 * record. Reordering the list in the entity changes that.
 */
const [, , mixedPoint] = pointTypeList
/**
 * Also by position: the first type is the fallback without a hazard, the second the one with a
 * hazard.
 */
const [daily, hazardous] = inspectionTypes

/**
 * The point is stored as a list, of which just the first entry counts. An empty list gives
 * undefined.
 */
const pointOf = ({ ProjectInspectionPoint: [point] }: Inspection) => point?.valueName
const placeOf = (record: Inspection) => record.Address || pointOf(record)

export const inspections = defineRecordArea(inspection, {
  name: '巡检',
  api: crud(getProjectInspection, addProjectInspectionPointRecord, editProjectInspectionPointRecord, delProjectInspectionPointRecord),
  // Shared with the inspection points: each list publishes its rows when it is shown.
  sharedList: defineSharedList('zj_project', 'SET_INSPECTIONLIST', 'inspectionList'),
  pages: { folder: '/pages/WorkSpace/ProjectInspection', form: 'AddProjectInspection', detail: 'ProjectInspectionDetail' },
  heading: 'Address',
  edited: '修改成功',
  list: {
    card: [
      {
        // Without a description, the point's name moves up to the subject and the first gist line
        // stays empty, so the name isn't repeated. The second line is left out when the address
        // equals the name. For a point "A" with no description and no address, the card shows "A"
        // and "地点：暂无".
        subject: record => record.Description || pointOf(record),
        gist: [
          record => record.Description && pointOf(record),
          record => (record.Address === pointOf(record) ? '' : `地点：${record.Address || '暂无'}`)
        ],
        who: addedBy
      }
    ]
  },
  async load({ project: projectID }) {
    // Newest points come first, and the picker keeps this order.
    const points = await getProjectInspectionPoint({ projectID, where: combineFilters(), order: 'CreatedTime desc' })
    return points.map(inspectionPoint.read)
  },
  // A hazard that is no longer watched at the point has to be selected again.
  fill: ({ ProjectInspectionPoint: [point], ProjectHazardSource_ID: id }, points) => ({
    ProjectHazardSource: points.find(({ ID }) => ID === point?.valueCode)?.ProjectHazardSources.filter(hazard => hazard.valueCode === id)
  }),
  follow: {
    // The hazards on offer belong to the point, so a hazard chosen for the previous one may not
    // exist at the new one. Emptying the type lets `complete` derive it again if the new point
    // doesn't ask for it.
    ProjectInspectionPoint(values) {
      values.ProjectHazardSource = []
      values.InspectionType = ''
    }
  },
  form({ values, loaded: points }) {
    // The chosen entry only holds a code and a name, so the full point is looked up for its type
    // and hazards. It is undefined until one is chosen.
    const point = points.find(({ ID }) => ID === values.ProjectInspectionPoint?.[0]?.valueCode)
    // The empty object keeps the destructuring from throwing when no point is found.
    const { PointType, ProjectHazardSources } = point ?? {}
    return [
      {
        code: 'ProjectInspectionPoint',
        label: '巡检点',
        el: 'selectMultiple',
        type: 'radio',
        title: '巡检点',
        list: links.read(points),
        placeholder: '请选择',
        required: false
      },
      { code: 'Address', label: '地址', el: 'textArea', placeholder: '请输入', required: false },
      { code: 'Description', label: '描述', el: 'textArea', placeholder: '请输入', required: false },
      watchesHazards(PointType) && {
        code: 'ProjectHazardSource',
        label: '关联危险源',
        el: 'selectMultiple',
        type: 'radio',
        title: '选择危险源',
        list: ProjectHazardSources,
        placeholder: '请选择'
      },
      PointType === mixedPoint && {
        code: 'InspectionType',
        label: '巡检记录类型',
        el: 'selectPop',
        typeList: inspectionTypes.map(text => ({ text }))
      }
    ]
  },
  // A type the user chose wins; otherwise a chosen hazard gives the second inspection type, and no
  // hazard the first. Each ID repeats the code of the first selected entry: a point with the code
  // "7" gives `ProjectInspectionPoint_ID` "7", and an empty selection gives an empty text. The
  // defaults cover fields that are missing from the values.
  complete: ({ ProjectInspectionPoint = [], ProjectHazardSource = [], InspectionType, ...values }) => ({
    ...values,
    InspectionType: InspectionType || (ProjectHazardSource.length ? hazardous : daily),
    ProjectInspectionPoint,
    ProjectInspectionPoint_ID: ProjectInspectionPoint[0]?.valueCode ?? '',
    ProjectHazardSource,
    ProjectHazardSource_ID: ProjectHazardSource[0]?.valueCode ?? ''
  }),
  blocks: [
    {
      subject: placeOf,
      rows: [
        hideIfEmpty('巡检点', record => (placeOf(record) === pointOf(record) ? '' : pointOf(record))),
        longField('描述', 'Description'),
        ['创建人', 'CreatedUserInfo'],
        ['创建时间', 'CreatedTime']
      ]
    }
  ],
  more: WatchedHazard
})
