/*
 * Defines the detail page and the edit form for the basic information of a process cost project.
 * Both work on one record that is found by the project's ID, so the record ID passed by the area
 * is ignored. Loading and saving go through showName, which passes the project's name on to
 * renameProject. In the form, a change of either planned date recalculates the duration. On the
 * detail page, a duration of bare digits gets its unit: "30" becomes "30 天", while "1.5" or a text
 * with a unit stays as it is.
 */
import type { AnyRecord } from '@/api/endpoint'
import { GetCostEditingProject, putCostEditingProject } from '@/api/ReviewPro'
import { choicesOf } from '@/common/choices'
import { daysBetween } from '@/common/dates'
import { renameProject } from '@/common/project'
import { processProject } from '@/entities/processProject'
import { defineRecordArea } from '@/shapes/area/area'
import { amount, date, line, paragraph, pickOne } from '@/shapes/area/fields'

/** The days between the planned dates. The user can change the result. */
function setDuration(values: { PlanBeginDate?: string; PlanEndDate?: string; PlanWorkTime?: string }) {
  // A null or undefined result keeps the duration that is already there. A result of 0 counts as a
  // result and replaces it.
  values.PlanWorkTime = daysBetween(values.PlanBeginDate, values.PlanEndDate) ?? values.PlanWorkTime
}

/** Returns the duration with its unit, which is missing if it was calculated. */
const duration = ({ PlanWorkTime }: { PlanWorkTime: string }) => PlanWorkTime.replace(/^-?\d+$/, '$& 天')

/** Returns the project's record, and shows its name on all its open pages. */
async function showName<R extends AnyRecord | undefined>(project: string, response: Promise<R>): Promise<R> {
  // A failed request leaves the function here, so nothing is renamed after a failed load or save.
  const record = await response
  // An answer without a name, or with an empty one, renames nothing. The record goes back to the
  // caller unchanged in either case.
  if (record?.ProjectName) renameProject(project, String(record.ProjectName))
  return record
}

export const information = defineRecordArea(processProject, {
  name: '',
  api: {
    find: ({ project }, _, options) => showName(project, GetCostEditingProject({ ProjectInfo_ID: project }, options)),
    // The current project's ID follows the spread and so replaces one in the record. The name is
    // taken from the answer to the save, not from the form's values.
    edit: ({ project }, _, record) => showName(project, putCostEditingProject({ ...record, ProjectInfo_ID: project }))
  },
  pages: { folder: '/pagesOA/ProcessCostWorkSpace/BasicInformation', form: 'EditInfo', detail: 'BasicInformation' },
  formTitle: '修改',
  form: () => [
    { code: 'ProjectName', label: '项目名称' },
    line('ProjectCode', '项目编码'),
    pickOne('ContractName', '合同', 'contract', { required: false }),
    pickOne('ConstructionProject', '建设项目', 'Project', { project: 5, required: false }),
    pickOne('CommissionedUnit', '委托单位', 'unit', { required: false }),
    {
      code: 'ResidentUserInfo',
      label: '选择驻点人员',
      el: 'OrzMemberList',
      apiType: 'OrzSysUser',
      title: '驻点人员',
      placeholder: '请选择驻点人员',
      required: false
    },
    line('DelegateContact', '联系人'),
    line('Contact', '联系方式'),
    pickOne('Department', '所属部门', 'depart', { required: false }),
    pickOne('UserName', '项目经理', 'OrzSysUser', { required: false }),
    { code: 'Professional', label: '项目专业', el: 'select', list: choicesOf('Professional'), required: false },
    { code: 'Importance', label: '重要性', el: 'select', list: ['普通', '重要'], required: false },
    date('ReceiptTime', '项目接收时间'),
    date('PlanCompletionTime', '要求完成时间'),
    date('PlanBeginDate', '计划开始时间'),
    date('PlanEndDate', '计划完成时间'),
    line('PlanWorkTime', '计划工期'),
    date('ActualBeginDate', '实际开始时间'),
    date('ActualEndDate', '实际结束时间'),
    amount('EstimatedConsultingFees', '预计咨询费'),
    amount('CostBudget', '费用预算'),
    line('BuildingFloors', '建筑层数'),
    line('BuildingHeight', '建筑高度'),
    line('BuildingSize', '建筑规模'),
    paragraph('Remark', '备注')
  ],
  follow: { PlanBeginDate: setDuration, PlanEndDate: setDuration },
  // The chosen members are sent under both names, and both refer to the same value.
  complete: values => ({ ...values, ResidentUserInfos: values.ResidentUserInfo }),
  detailTitle: '基本信息',
  blocks: [
    {
      subject: 'ProjectName',
      rows: [
        ['项目编码', 'ProjectCode'],
        ['合同', 'ContractName'],
        ['建设项目', 'ConstructionProject'],
        ['委托单位', 'CommissionedUnit'],
        ['驻点人员', 'ResidentUserInfo'],
        ['联系人', 'DelegateContact'],
        ['联系方式', 'Contact'],
        ['所属部门', 'Department'],
        ['项目经理', 'UserName'],
        ['项目专业', 'Professional'],
        ['重要性', 'Importance']
      ]
    },
    {
      rows: [
        ['项目接收时间', 'ReceiptTime'],
        ['要求完成时间', 'PlanCompletionTime'],
        ['计划开始时间', 'PlanBeginDate'],
        ['计划完成时间', 'PlanEndDate'],
        ['计划工期', duration],
        ['实际开始时间', 'ActualBeginDate'],
        ['实际结束时间', 'ActualEndDate']
      ]
    },
    {
      rows: [
        ['预计咨询费', 'EstimatedConsultingFees'],
        ['费用预算', 'CostBudget'],
        ['建筑层数', 'BuildingFloors'],
        ['建筑高度', 'BuildingHeight'],
        ['建筑规模', 'BuildingSize'],
        ['备注', 'Remark']
      ]
    }
  ]
})
