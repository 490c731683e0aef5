/*
 * Builds the approval page with the `flow` abilities for an approval.
 */
import { flow } from '@/approval/detail/abilities'
import { approvalPage } from '@/approval/detail/page'

export default approvalPage({ abilities: flow, of: 'approval' })
