/** The texts, and some colours, for the codes in the server's records. The code is the index in the list. */

export const workFlowTasksStatus = ['未启用', '待审核', '工作中', '通过', '挂起', '退回', '被退回', '撤销', '未知']

export const ProjectStatus = ['在建', '竣工', '挂起', '待建', '待验收']
export const ProjectStatusColor = ['#ffc107', '#8bc34a', '#fff', '#ccc', '#FF8140']
export const OAProjectStatus = ['在建', '完成', '挂起', '退件']
export const NavState = ['', '进行中', '预警', '已延迟', '已完成']
export const ContractStatus = ['未完成', '已完成']
export const BidProjectStatus = ['未到账', '已到账', '部分到账']

/** Quality and safety issues. */
export const AuditStatusList = ['未发布', '已发布', '已反馈', '已完成']

export { PaymentType } from '@/entities/contract'
export { ContractState } from '@/entities/contractPlan'
export { auditStates as AuditStatus } from '@/entities/entity'
export { NavType } from '@/entities/projectForm'
export { BasicTaskStatus } from '@/entities/task'
export { BidMethod, BidStatus, ProjectPhase } from '@/entities/tender'

/** Names of the kinds of reports, by their codes. */
export const RecordType = ['日报', '周报', '月报']
