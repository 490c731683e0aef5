/** Tenders that the organisation runs for clients. */

import { commissioned, type Entry, type Line, type LineProject, projectID, type Stage, storeLineMenu, storeLineProject } from '../line'
import { dateDaysAgo } from '../make'
import { storeAward, storeTenderRecords, tenderRegistration } from './parts/bidRecords'
import { storeDocuments } from './parts/documents'
import { storeReceivables } from './parts/money'

/**
 * The code is hashed with the project's name into its ID and begins its ProjectCode, so a new code
 * means new project IDs.
 */
const line: Line = { type: 2, code: 'ZB', group: '招标代理' }

const entries: Entry[] = [
  ['项目收款', '/ProjectPayment', 'PROJECT_SUMMARY'],
  ['绩效核算', '/Performance', 'PROJECT_COST'],
  ['工本费结算', '/DocumentSettlementFee', 'PAYMENTSTATISTICS'],
  ['项目资料', '/ProjectDocument']
]
/**
 * The order counts: a stage's index is compared with `done`. 17 finishes all of them, while 4
 * leaves 报名登记（网上） open. 项目资料 is also an entry above; their node IDs differ by parent, but they
 * share a Token, made from line type and name.
 */
const stages: Stage[] = [
  ['项目登记', '/RecordsRegister', '罗子昂'],
  ['委托合同签订', '/ContractCommissionedSign', '林若溪'],
  ['招标文件编制', '/BiddingDocuments', '罗子昂'],
  ['报名登记', '/Register', '谢婉婷'],
  ['报名登记（网上）', '/Register_wp', '谢婉婷'],
  ['报名登记（函件）', '/Register_hw', '谢婉婷'],
  ['变更答疑', '/ChangeAnswer', '罗子昂'],
  ['变更答疑（网上）', '/ChangeAnswer_wp', '罗子昂'],
  ['补充通知', '/Anotice', '罗子昂'],
  ['补充通知（网上）', '/Anotice_wp', '罗子昂'],
  ['开标评标', '/BidAssessment', '林若溪'],
  ['中标公示', '/Publicity', '谢婉婷'],
  ['中标通知', '/NoticeOfAward', '李慧敏'],
  ['退还保证金', '/DepositReleased', '谢婉婷'],
  ['退还保证金（网上）', '/DepositReleased_wp', '谢婉婷'],
  ['项目资料', '/ProjectDocument', '谢婉婷'],
  ['工程归档', '/EngineeringArchive', '冯雨晴']
]

const projects = [
  {
    ...{ name: '云岭路综合管廊施工招标', ...commissioned('云岭路综合管廊', '招标代理服务'), leader: '林若溪' },
    ...{ category: '施工招标', begun: 250, done: 17 },
    ...{ site: '云岭路综合管廊', scale: '全长 4.3 km', price: 268_400_000 }
  },
  {
    ...{ name: '档案馆新馆设计招标', ...commissioned('临溪档案馆新馆', '招标代理服务'), leader: '罗子昂' },
    ...{ category: '设计招标', begun: 75, done: 4 },
    ...{ site: '临溪档案馆新馆', scale: '28,600 ㎡', price: 8_650_000 }
  }
] satisfies (LineProject & { price: number })[]

export default function bidAgency(): void {
  for (const [turn, project] of projects.entries()) {
    const { leader, contract, begun, price } = project
    // The result belongs to the first project of the list, so reordering the list moves the award.
    const isWon = !turn
    // The registration needs the ID before this call returns it; `projectID` computes the same
    // one. The fields after `registered` go to the project itself. The winning price is
    // 268,400,000 * 0.953 = 255,785,200, and bids opened 250 - 150 = 100 days ago.
    const ID = storeLineProject(line, project, turn, {
      stages,
      registered: tenderRegistration(projectID(line, project), project),
      TenderPrice: price,
      WinningBidPrice: isWon ? price * 0.953 : null,
      OpenBidDate: isWon ? dateDaysAgo(begun - 150) : null,
      WinningBidUnit: isWon ? '长岭工程有限公司' : '',
      WinningBidContact: isWon ? '常佑民' : '',
      ContractStatus: 1,
      ContractAmount: contract.amount
    })
    // With 75 days begun and 4 stages done, the open stage started 19 days ago and was due 5 days
    // ago.
    storeLineMenu(line, project, entries, stages)
    storeReceivables('Bid', project, ID, contract.amount)
    storeDocuments('Bid', ID, leader)
    storeTenderRecords(ID, project, price)
    if (isWon) storeAward(ID, project, price)
  }
}
