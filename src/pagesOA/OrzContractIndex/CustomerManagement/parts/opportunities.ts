/*
 * Defines the list, form, detail page and approval of the customer opportunities. Rows from the
 * server pass through `list`, which joins them with their building projects before the cards and
 * blocks show them. On the way back, `complete` decides whether a saved record loses its approval.
 * The same menu entry serves the list query and the approval.
 */
import { type Crud, crud } from '@/api/crud'
import {
  addOrzCustomerOpportunities,
  deleteOrzCustomerOpportunities,
  getOrzCustomerOpportunities,
  getProjectList,
  putOrzCustomerOpportunities
} from '@/api/OrzContractIndex'
import { officeEntry } from '@/components/frame/organisation'
import { isSame } from '@/entities/merge'
import { opportunity, opportunitySummary } from '@/entities/opportunity'
import { defineRecordArea } from '@/shapes/area/area'
import { date, pickOne } from '@/shapes/area/fields'
import { longField } from '@/shapes/blocks/blocks'

/** The menu entry of the opportunities. */
const entry = 'BusinessChanceList'
/** The server's number for building projects. */
const construction = 5

/**
 * Supplies the other requests of the area; its `list` is wrapped below to add the projects.
 */
const api = crud(getOrzCustomerOpportunities, addOrzCustomerOpportunities, putOrzCustomerOpportunities, deleteOrzCustomerOpportunities)
/** The server returns only the project's ID. */
const list: Crud['list'] = async (at, query) => {
  // The requests run side by side. If the projects fail to load, an empty list takes their place
  // and the opportunities still appear, while a failure of the opportunities themselves is passed
  // on.
  const [rows, projects] = await Promise.all([
    api.list(at, query),
    getProjectList({ Organization_ID: at.organisation, projectType: construction }, { quiet: true }).catch(() => ({ data: [] }))
  ])
  // A row with ConstructionProjectInfo_ID 'p1' gets the project whose ID is 'p1'. Without a match,
  // ConstructionProject is undefined.
  return rows.map(row => ({ ...row, ConstructionProject: projects.data.find(({ ID }) => ID === row.ConstructionProjectInfo_ID) }))
}

export const opportunities = defineRecordArea(opportunity, {
  name: '',
  api: { ...api, list },
  pages: { folder: '/pagesOA/OrzContractIndex/CustomerManagement', form: 'AddOpportunities', detail: 'OpportunitiesDetail' },
  list: {
    title: '商机',
    size: 20,
    // Looked up again for each query; without a matching menu entry, WorkNav_ID is undefined.
    query: async () => ({ WorkNav_ID: (await officeEntry(entry))?.ID }),
    card: [
      {
        subject: 'OrzCommissionedUnit',
        rows: [
          ['关键人', 'KeyPerson'],
          ['填报时间', 'CreatedTime']
        ]
      }
    ],
    empty: '暂无相关数据'
  },
  form: () => [
    pickOne('CreatedUserInfo', '填报人', 'OrzSysUser', { required: false }),
    date('CreatedTime', '填报时间'),
    pickOne('OrzCommissionedUnit', '客户名称', 'CommissionedUnit'),
    { code: 'KeyPerson', label: '关键人' },
    pickOne('ConstructionProject', '建设项目', 'Project', { project: construction, required: false }),
    { code: 'OpportunityInfo', label: '商机描述', el: 'textArea' },
    { code: 'PRPlan', label: '公关计划', el: 'textArea' }
  ],
  complete(values, { record }) {
    // Compares just the submitted fields. If KeyPerson goes from 'A' to 'B', AuditStatus is sent
    // as 0; if all values are the same, it is left out. A new opportunity has no record, so it
    // gets 0 too.
    const isUnchanged = record && Object.entries(values).every(([code, value]) => isSame(value, record[code as keyof typeof record]))
    // A changed record has to be approved again.
    return { ...values, ...(!isUnchanged && { AuditStatus: 0 }), isAdd: true, isEdit: true }
  },
  button: '确定',
  edited: '修改成功',
  back: { edited: 2 },
  blocks: [
    {
      subject: 'OrzCommissionedUnit',
      rows: [
        ['关键人', 'KeyPerson'],
        ['建设项目', 'ConstructionProject'],
        ['填报人', 'CreatedUserInfo'],
        ['填报时间', 'CreatedTime'],
        longField('商机描述', 'OpportunityInfo'),
        longField('公关计划', 'PRPlan')
      ]
    }
  ],
  heading: 'OrzCommissionedUnit',
  approval: {
    table: 'OrzCustomerOpportunities',
    title: '商机',
    entry,
    rows: opportunitySummary
  },
  menu: '其他',
  actions: ({ edit, start, remove }) => [edit, ...start, remove]
})
