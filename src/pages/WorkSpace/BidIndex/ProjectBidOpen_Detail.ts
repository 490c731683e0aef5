/*
 * Shows the opening of bids from the record in the page's query, together with the bidders that
 * `load` requests for it. Whether `bidders` is set decides which of the two candidate blocks
 * appears.
 */
import { getProjectBidRegistrationInfo } from '@/api/BidIndex'
import type { AnyRecord } from '@/api/endpoint'
import type { DisplayField } from '@/shapes/blocks/blocks'
import { defineSheet } from '@/shapes/sheet/sheet'
import { guid, where } from '@/utils/where'
import { attached, recordOf } from './parts/facts'

type Opening = AnyRecord & { bidders?: AnyRecord[] }

/**
 * `CandidateSort` counts from 0: the second label has index 1 and takes the bidder with
 * `CandidateSort` 1, provided that its `OpenBidStatus` is 2.
 */
const candidates: DisplayField<Opening>[] = ['第一候选人', '第二候选人', '第三候选人'].map((label, index) => [
  label,
  ({ bidders }) => bidders?.find(({ CandidateSort, OpenBidStatus }) => CandidateSort === index && OpenBidStatus === 2)?.Name
])

export default defineSheet({
  title: '开评标',
  async load(at): Promise<Opening | undefined> {
    const opening = recordOf(at)
    if (!opening) return
    const { ID } = (opening.ProjectBidStart ?? {}) as Partial<AnyRecord>
    const query = { ProjectInfo_ID: String(opening.ProjectInfo_ID), take: 30, skip: 0, where: where`ProjectBidStart_ID=${guid(ID)}` }
    // A failed request leaves `bidders` undefined, so the page still opens, with the block without
    // rows. An empty list is truthy and keeps the three rows.
    return { ...opening, bidders: await getProjectBidRegistrationInfo(query).catch(() => undefined) }
  },
  blocks: [
    {
      title: '基本信息',
      rows: [
        ['名称', 'Title'],
        ['开标时间', 'OpenDate'],
        ['开标地点', 'Address'],
        ['投标人数量', 'BidderNumber'],
        ['合格数量', 'QualifiedNumber'],
        ['废标数量', 'WasteBidNumber']
      ]
    },
    { title: '中标候选人信息', when: ({ bidders }) => bidders, rows: candidates },
    { title: '中标候选人信息', when: ({ bidders }) => !bidders, always: true },
    attached
  ]
})
