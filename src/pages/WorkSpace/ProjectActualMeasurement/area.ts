/*
 * Describes the measurements of a project: their requests, list, form and detail. One table of
 * captions feeds both the form and the detail rows, so the two can't drift apart. A new
 * measurement is sent together with the templates selected for it, while an edit leaves these out.
 * From the list, a button leads on to the check items of a measurement.
 */
import { crud } from '@/api/crud'
import {
  DeleteProjectActualMeasurement,
  getProjectActualMeasurement,
  PostProjectActualMeasurement,
  PutProjectActualMeasurement
} from '@/api/ProjectActualMeasurement'
import { today } from '@/common/dates'
import { measurement, percentOf } from '@/entities/measurement'
import { openPage } from '@/runtime/stack'
import { defineRecordArea } from '@/shapes/area/area'
import { line } from '@/shapes/area/fields'
import { defineSharedList } from '@/store/sharedLists'
import TemplateField from './parts/TemplateField.vue'

/**
 * The order of the entries is the order in the form and the detail. A new entry appears in both
 * without further changes.
 */
const captions = {
  GeneralUnit: '总包单位',
  SubcontractUnit: '分包单位作业班组',
  ConstructionPhase: '施工阶段',
  ConstructionUnitUser: '施工单位负责人',
  SupervisionUnit: '监理单位',
  SupervisionUnitUser: '监理单位负责人',
  ConstructionArea: '建筑面积㎡',
  CheckSize: '检查部分',
  PartyAUser: '甲方项目负责人',
  CheckUserName: '检查人员'
}
/**
 * Object.keys is typed as returning plain strings; the cast restores the exact names, so that
 * captions and record fields stay checked. The detail rows later leave out CheckSize, which
 * already stands in the heading.
 */
const codes = Object.keys(captions) as (keyof typeof captions)[]

export const measurements = defineRecordArea(measurement, {
  name: '实测实量',
  api: {
    ...crud(getProjectActualMeasurement, PostProjectActualMeasurement, PutProjectActualMeasurement, DeleteProjectActualMeasurement),
    /** The server creates the check items from the selected templates. */
    createsParts: true,
    // Has to follow the spread of crud, whose add it replaces. It separates the selected templates
    // from the record: items with leaves ['a', 'b'] are sent as ActualMeasurementItems ['a', 'b'],
    // and without a selection an empty list is sent.
    add: ({ project: ProjectInfo_ID }, { items, ...record }: { items?: { leaves: string[] } }) =>
      PostProjectActualMeasurement({ ProjectInfo_ID, ActualMeasurementItems: items?.leaves ?? [], ProjectActualMeasurement: record })
  },
  sharedList: defineSharedList('projectManagement', 'SET_ACTUALMEASUREMENTLIST', 'ActualMeasurementList'),
  pages: { folder: '/pages/WorkSpace/ProjectActualMeasurement', form: 'Add' },
  heading: ['CheckSize', 'SubcontractUnit'],
  list: {
    card: [
      {
        subject: ({ CheckSize }) => CheckSize || '--',
        rows: [
          ['作业班组', 'SubcontractUnit'],
          ['检查时间', 'CheckDateTime'],
          ['合格率(%)', ({ PassRate }) => percentOf(PassRate)]
        ]
      }
    ],
    // The measurement's ID travels as itemID; the list of check items reads it from the query
    // under that name to build its condition.
    buttons: () => [
      {
        text: '检查数据录入',
        run: ({ ID: itemID }, { project: proId }) =>
          openPage('/pages/WorkSpace/ProjectActualMeasurement/InspectActualMeasurement', { itemID, proId })
      }
    ],
    empty: '暂无相关数据'
  },
  // A function, so that the date is determined when a form needs it, not when the module is
  // loaded.
  initial: () => ({ CheckDateTime: today() }),
  formOnly: ['items'],
  // When editing, the last entry is false instead of a field. Templates can be selected only for a
  // new measurement, because only add sends them.
  form: ({ editing }) => [
    ...codes.map(code => line(code, captions[code])),
    { code: 'CheckDateTime', label: '检查时间', el: 'date', placeholder: '请选择' },
    !editing && { code: 'items', label: '检查内容', el: 'part', part: TemplateField, required: false }
  ],
  formTitle: editing => `${editing ? '编辑' : '添加'}实测实量记录`,
  button: '确定',
  edited: '修改成功',
  blocks: [
    {
      figures: [['合格率(%)', ({ PassRate }) => percentOf(PassRate)]],
      rows: [
        ...codes.filter(code => code !== 'CheckSize').map((code): [string, typeof code] => [captions[code], code]),
        ['检查时间', 'CheckDateTime']
      ]
    }
  ]
})
