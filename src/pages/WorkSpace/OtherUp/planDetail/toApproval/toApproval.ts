/*
 * Builds the page with approvalPage from the project abilities, with overDetail switched on.
 */
import { project } from '@/approval/detail/abilities'
import { approvalPage } from '@/approval/detail/page'

export default approvalPage({ abilities: project, overDetail: true })
