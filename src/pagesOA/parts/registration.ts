/** The bidders registered for a tender. A setting of the project, in the client's spelling, determines whether their payments are shown. */
import type { Component } from 'vue'
import { GetBidProjectRegistration, GetSetting } from '@/api/BidPro'
import { day, money } from '@/entities/codecs'
import type { PageContext } from '@/shapes/pageContext'
import { defineSheet } from '@/shapes/sheet/sheet'
import { projectOf } from './project'

export function registration(title: string, yes: 'true' | 'True' = 'true'): Component {
  async function load(at: PageContext) {
    const place = { ProjectInfo_ID: at.project }
    const [project, record, setting] = await Promise.all([
      projectOf('bid', at),
      GetBidProjectRegistration(place),
      GetSetting(place).catch(() => undefined)
    ])
    return { ...record, projectName: project.Name, isPriced: setting?.Value === yes }
  }

  return defineSheet({
    title,
    load,
    blocks: [
      {
        title: '报名一',
        subject: 'projectName',
        cells: [
          ['开始时间', 'StartTime', day],
          ['结束时间', 'EndTime', day]
        ],
        rows: [['地点', 'Address']]
      },
      {
        when: ({ isPriced }) => isPriced,
        title: '报名二',
        figures: [['报名总费用(元)', 'RegisteredSumMoney', money()]],
        cells: [
          ['报名家数', 'RegisteredCount'],
          ['报名费用(元)', 'RegisteredMoney', money()],
          ['邮寄家数', 'MailedCount'],
          ['邮寄费用(元)', 'MailedMoney', money()],
          ['投标保证金金额(元)', 'SecurityDepositSum', money()],
          ['收据号', 'ReceiptNumber']
        ]
      }
    ]
  })
}
