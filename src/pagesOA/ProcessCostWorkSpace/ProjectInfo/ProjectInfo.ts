/*
 * Shows the receivable totals, parties and dates of a process cost project. projectNow supplies
 * the record for the current page context, and the blocks read it by field name. Amounts, dates
 * and the staff on site pass through codecs, while the other values are named without one. The
 * action is built by intoProject from the address of the project's index page.
 */
import { day, money, people } from '@/entities/codecs'
import { defineSheet } from '@/shapes/sheet/sheet'
import { intoProject, projectNow } from '../../parts/project'

export default defineSheet({
  title: '详情',
  // The totals change with each receipt in the project.
  fresh: true,
  load: at => projectNow('processCost', at),
  action: intoProject('/pagesOA/ProcessCostWorkSpace/ProjectIndex/ProjectIndex'),
  blocks: [
    {
      subject: 'Name',
      figures: [['咨询合同价款', 'EstimatedConsultingFees', money()]],
      rows: [
        ['应收金额', 'TotalReceivableAmount', money()],
        ['未收金额', 'TotalUnReceivedAmount', money()],
        ['累计收款金额', 'TotalReceivedAmount', money()]
      ]
    },
    {
      rows: [
        ['项目编号', 'ProjectCode'],
        ['委托单位', 'CommissionedUnit'],
        ['合同编号', 'ContractCode'],
        ['项目经理', 'UserName'],
        ['驻点人员', 'ResidentUserInfo', people]
      ]
    },
    {
      rows: [
        ['接收时间', 'ReceiptTime', day],
        ['计划开始时间', 'PlanBeginDate', day],
        ['计划完成时间', 'PlanEndDate', day],
        ['实际开始时间', 'ActualBeginDate', day],
        ['实际完成时间', 'ActualEndDate', day]
      ]
    }
  ]
})
