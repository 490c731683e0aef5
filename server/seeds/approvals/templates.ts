/*
 * Stores the approval templates, with one for each menu entry or request type and extra ones for
 * payments started from contract menus. A template's ID is derived from the name it is stored
 * under, which is also how templateOf finds it later, so that name has to be unique and must match
 * on both sides.
 */
import { workflowTypes } from '@/entities/workflow'
import { type Template, templates } from '../../workflow/model'
import { at, stableId } from '../make'
import { officeToken } from '../officeMenu'
import { companyID } from '../people'
import { tokenOf } from '../projectMenu'
import { store } from '../store'
import { moneyKinds, officeKinds, projectKinds, requestKinds } from './kinds'
import { stepsOf, type Way } from './steps'

const templateID = (name: string): string => stableId('workflow template', name)
export const templateOf = (name: string): Template => templates.find(templateID(name)) as Template

/** Several menu entries contain records of the same type. */
const others: [menu: string, way: Way, table: string][] = [
  ['变更登记', 'contract', 'ProjectContracts'],
  ['协议登记', 'contract', 'ProjectContracts'],
  ['合同查询', 'contract', 'ProjectContracts'],
  ['招标台账', 'usual', 'ProjectBidStarts'],
  ['通知公告', 'short', 'ProjectNews']
]
/** Payments are requested from the menu entry of the contracts. */
const contractMenus = ['合同台账', '合同查询', '合同变更', '补充协议', '变更登记', '协议登记']

export function storeTemplate(name: string, steps: Parameters<typeof stepsOf>[1], fields: Partial<Template>): void {
  // Counts the templates stored so far, so each new one sorts after them and is dated a day later:
  // with 10 stored, Sort is 10 and the day is 270. A Sort in `fields` replaces the stored value
  // but not the date.
  const Sort = templates.all(companyID).length
  store(templates.entity, companyID, [
    {
      by: '石明远',
      at: at(280 - Sort, '09:00'),
      ID: templateID(name),
      TemplateName: `${name}审批`,
      TemplateType: '',
      NavToken: null,
      Enabled: true,
      Sort,
      WorkFlowType: workflowTypes.record,
      Steps: stepsOf(name, steps),
      ...fields
    }
  ])
}

export function storeWorkflowTemplates(): void {
  for (const { menu, way, table } of projectKinds) storeTemplate(menu, way, { TableNames: [table], NavToken: tokenOf(menu) })
  for (const [menu, way, table] of others) storeTemplate(menu, way, { TableNames: [table], NavToken: tokenOf(menu) })
  // The suffix 支付 keeps these IDs apart from the contract templates, which are already stored
  // under the plain menu names.
  for (const menu of contractMenus)
    storeTemplate(`${menu}支付`, 'payment', {
      TableNames: ['ProjectContractPayRecords'],
      NavToken: tokenOf(menu),
      TemplateName: '合同支付审批',
      Sort: -1
    })
  for (const { menu, way, table } of officeKinds) storeTemplate(menu, way, { TableNames: [table], NavToken: officeToken(menu) })
  for (const { menu, way, table } of moneyKinds) storeTemplate(menu, way, { TableNames: [table] })
  storeTemplate('项目立项', 'usual', { TableNames: ['ProjectInfos'] })
  // FormUrl is the first two characters of the name, so 请假申请 gives 请假. NavToken stays null.
  for (const { menu, way } of requestKinds)
    storeTemplate(menu, way, {
      TemplateName: menu,
      TemplateType: '考勤',
      FormUrl: menu.slice(0, 2),
      WorkFlowType: workflowTypes.request
    })
}
