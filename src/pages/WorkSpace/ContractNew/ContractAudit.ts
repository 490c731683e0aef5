/*
 * Builds the approval page for contracts with the abilities of `project`.
 */
import { project } from '@/approval/detail/abilities'
import { approvalPage } from '@/approval/detail/approvalPage'

export default approvalPage({ abilities: project, of: 'record', overDetail: true })
