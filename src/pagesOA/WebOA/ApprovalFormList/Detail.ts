/*
 * Builds the detail page of approvals with the `office` abilities.
 */
import { office } from '@/approval/detail/abilities'
import { approvalPage } from '@/approval/detail/approvalPage'

export default approvalPage({ abilities: office, of: 'approval' })
