import { officeMenu } from '../areas/core/menus'
import { stableId } from './make'

/** The entries of the organisation's menu: name, URL, and the token if the app uses it. */
const listed: [name: string, url: string, token?: string][] = [
  ['发起流程审批', '/SendApprovalForm', 'cb1e0ade-7bfb-dc1c-6667-bc4dcb2e92ad'],
  ['流程审批设置', '/CustomFormList', '08572160-72e7-0e70-527c-fa02d1e6a326'],
  ['流程审批列表', '/ApprovalFormList', '43cd370a-0c19-5b53-ef2c-749d0ee5108e'],
  ['合同管理', '/OrzContractIndex/CollectionContract'],
  ['项目收款', '/OrzContractIndex/ProjectCollection'],
  ['开票登记', '/OrzContractIndex/InvoiceRegister'],
  ['收款登记', '/OrzContractIndex/CollectionRegister'],
  ['商机管理', '/OrzContractIndex/BusinessChanceList'],
  ['客户管理', '/OrzContractIndex/CustomerList'],
  ['拜访记录', '/OrzContractIndex/VisitRecordList'],
  ['劳务费汇总', '/OrzContractIndex/LaborCostSummary'],
  ['供应商管理', '/OrzContractIndex/ProducerManage'],
  ['询价管理', '/OrzContractIndex/EnquiryManage']
]

const entries = listed.map(([Name, Url, NavToken = stableId('office token', Name)], Sort) => ({ Name, Url, NavToken, Sort }))

/** Returns the token of an entry, or `null` if the menu has none with this name. */
export const officeToken = (name: string): string | null => entries.find(({ Name }) => Name === name)?.NavToken ?? null

export function storeOfficeMenus(organisation: string): void {
  for (const entry of entries) officeMenu.insert(organisation, { ID: stableId(organisation, 'menu', entry.Name), ...entry })
}
