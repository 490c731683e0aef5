/** What the codes in the server's records mean: the text, and where there are any the colours, at the code's place. */

/** The approval state of every record that can be approved. */
export const AuditStatus = ['未提交', '未审核', '审核中', '已审核', '不通过', '撤销']
export const workFlowTasksStatus = ['未启用', '待审核', '工作中', '通过', '挂起', '退回', '被退回', '撤销', '未知']

export const ProjectStatus = ['在建', '竣工', '挂起', '待建', '待验收']
export const ProjectStatusColor = ['#ffc107', '#8bc34a', '#fff', '#ccc', '#FF8140']
export const OAProjectStatus = ['在建', '完成', '挂起', '退件']
export const NavState = ['', '进行中', '预警', '已延迟', '已完成']
export const ContractStatus = ['未完成', '已完成']
export const BidProjectStatus = ['未到账', '已到账']

/** Quality and safety issues. */
export const AuditStatusList = ['未发布', '已发布', '已反馈', '已完成']

export { PaymentType } from '@/entities/contract'
export { ContractState } from '@/entities/contractPlan'
export { pointTypeList } from '@/entities/inspection'
export { NavType } from '@/entities/projectForm'
export { CirculationStatus } from '@/entities/reportApproval'
export { BidMethod, BidStatus, BidType, ImplementationProgress, ProjectPhase } from '@/entities/tender'

export const BasicTaskStatus = ['未发布', '已提交', '已完成']
export const MeetingStatus = ['未开始', '已取消', '已结束']
export const RecordType = ['日报', '周报', '月报']
