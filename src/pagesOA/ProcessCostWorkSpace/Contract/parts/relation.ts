/*
 * Loads the contract of a project and describes the blocks that show it. The blocks mostly name
 * fields of the loaded record, so both must be changed together.
 */
import { GetProjectContractRelation } from '@/api/ReviewPro'
import { lines } from '@/entities/codecs'
import { type From, hideIfEmpty, type UntypedRecord } from '@/shapes/blocks/blocks'
import type { PageContext } from '@/shapes/pageContext'
import { contractBlocks } from '../../../parts/contract'

/** The contract of the project with its totals, if one has been chosen. */
export const loadContract = ({ project: ProjectInfo_ID, organisation: Orz_ID }: PageContext) =>
  GetProjectContractRelation({ Orz_ID, ProjectInfo_ID })

/**
 * The caller supplies the profit, as a field or a calculation. The parent contract's name is
 * wrapped in hideIfEmpty.
 */
export const relationBlocks = (profit: From<UntypedRecord>) =>
  contractBlocks({
    unpaid: 'UnTotalReceivedAmount',
    invoiced: 'TotalInvoiceAmount',
    open: 'UnTotalInvoiceAmount',
    unreceived: 'TotalInvoiceUnReceivedAmount',
    spent: 'TotalExpenditure',
    profit,
    customer: 'CustomerUnitName',
    operator: 'Operator',
    files: 'AnnexFile',
    more: [['所属业务', 'ConsultationType', lines], hideIfEmpty('父级合同', 'Parent.Name')]
  })
