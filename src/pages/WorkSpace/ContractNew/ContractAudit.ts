import { project } from '@/components/approval/detail/abilities'
import { approvalPage } from '@/components/approval/detail/page'

export default approvalPage({ abilities: project, of: 'record', overDetail: true })
