/*
 * Defines the hazards of a project as one record area, with its requests, list, form and detail
 * blocks. The form depends on `load`, which fetches the inspection points that can be linked to a
 * hazard. The chosen points travel as whole links in the form values, and `complete` derives from
 * them the plain IDs, under the same key that is given to `wrapped`.
 */
import { crud, wrapped } from '@/api/crud'
import { addHazardSource, deleteHazardSource, GetInspectionPoint, getHazardSource, setHazardSource } from '@/api/DangerPublic'
import { links } from '@/entities/codecs'
import { hazardCategories, hazardSource } from '@/entities/hazardSource'
import { inspectionPoint, watchesHazards } from '@/entities/inspection'
import { defineRecordArea } from '@/shapes/area/area'
import { addedBy, longField } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'

const placeholder = '请输入'

export const hazards = defineRecordArea(hazardSource, {
  name: '危险源',
  api: wrapped(
    crud(getHazardSource, addHazardSource, setHazardSource, deleteHazardSource),
    'ProjectHazardSource',
    'ProjectInspectionPointIDs'
  ),
  sharedList: defineSharedList('zj_project', 'SET_HAZARDSOURCE', 'HazardSource'),
  pages: { folder: '/pages/WorkSpace/DangerPublic', form: 'addAndMod' },
  button: '确定',
  list: { title: '危险源管理', card: [{ subject: 'Name', state: ['HazardCategory'], who: addedBy }] },
  /** The points where hazards are watched. */
  async load({ project: projectID }) {
    // A failed request counts as no points, so the hazard can still be entered, just without
    // anything to link.
    const points = await GetInspectionPoint({ ProjectInfo_ID: projectID }, { quiet: true }).catch(() => [])
    // Points are decoded before the filter, because `watchesHazards` is asked about the decoded
    // `PointType`. The rest become links, the form in which the field `ProjectInspectionPoints`
    // offers them as its `list`.
    return links.read(points.map(inspectionPoint.read).filter(({ PointType }) => watchesHazards(PointType)))
  },
  form: ({ values, loaded }) => [
    { code: 'Name', label: '危险源', placeholder },
    { code: 'PartProject', label: '分部分项工程', placeholder, required: false },
    { code: 'HiddenTrouble', label: '可能导致的事故', placeholder, required: false },
    { code: 'ControlMeasures', label: '控制措施', placeholder, required: false },
    { code: 'IsControlled', label: '是否受控', el: 's', required: false },
    // Hidden while the switch is off. Its text is kept.
    { code: 'ControlledTime', label: '受控时间', el: values.IsControlled ? 'input' : 'system', placeholder, required: false },
    { code: 'HazardCategory', label: '危险源类别', el: 'select', list: hazardCategories, placeholder },
    { code: 'UserName', label: '负责人', placeholder, required: false },
    {
      code: 'ProjectInspectionPoints',
      label: '关联巡检点',
      el: 'selectMultiple',
      title: '选择关联巡检点',
      list: loaded,
      placeholder: '请选择',
      required: false
    }
  ],
  // The default covers a form in which no points were chosen, so the ID list is then empty rather
  // than missing. Two links with the `valueCode` 'a' and 'b' give the IDs ['a', 'b']. The IDs are
  // computed anew at each call, so they can't drift from the links.
  complete: ({ ProjectInspectionPoints = [], ...values }) => ({
    ...values,
    ProjectInspectionPoints,
    ProjectInspectionPointIDs: ProjectInspectionPoints.map(({ valueCode }) => valueCode)
  }),
  blocks: [
    {
      subject: 'Name',
      state: ['HazardCategory'],
      rows: [
        ['分部分项功能', 'PartProject'],
        ['可能导致的事故', 'HiddenTrouble'],
        ['是否受控', 'IsControlled'],
        longField('控制措施', 'ControlMeasures'),
        ['受控时间', 'ControlledTime'],
        ['负责人', 'UserName'],
        ['关联巡检点', 'ProjectInspectionPoints']
      ]
    }
  ]
})
