/*
 * Lists the labour fees as cards, filtered by audit state, and hands the chosen one to the detail
 * page.
 */
import { money } from '@/entities/codecs'
import { openPage } from '@/runtime/stack'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { handOver } from '@/store/handed'
import { where } from '@/utils/where'
import { loadFees } from './parts/fees'

/**
 * Serves both as choices on the page and as values compared with PerAuditStatus, so the wording
 * must match the server's.
 */
const states = ['审核中', '预估已审核', '实际已审核']
const waitingForMe = '待我审核'

export default defineSheet({
  title: '劳务管理',
  tabs: [
    defineCards({
      size: 20,
      choices: ['全部', ...states, waitingForMe],
      // A state adds a filter, `waitingForMe` sets the flag of `loadFees` instead, and 全部 adds
      // neither.
      load: (at, page, choice) => {
        const state = states.includes(choice) && { where: where`PerAuditStatus=${choice}` }
        return loadFees(at, { ...page, ...state }, choice === waitingForMe)
      },
      card: [{ subject: 'Name' }, { who: ['UserName', () => '项目负责人'], figures: [['复审后劳务费用(元)', 'RepeatAmount', money()]] }],
      opens(fee) {
        handOver('LaborFeeSummaryFilter', fee)
        openPage('/pagesOA/OrzContractIndex/LaborManagement/Detail', { Item_ID: fee.ID })
      }
    })
  ]
})
