import { office } from '@/approval/detail/abilities'
import { approvalPage } from '@/approval/detail/page'

export default approvalPage({ abilities: office, of: 'approval' })
