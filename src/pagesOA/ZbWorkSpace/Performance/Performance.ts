import { money } from '@/entities/codecs'
import { opens } from '@/shapes/sheet/handing'
import { cards, sheet } from '@/shapes/sheet/sheet'
import { loadPerformances, total } from '../../parts/bidPerformance'

export default sheet({
  title: '项目绩效',
  tabs: [
    cards({
      load: loadPerformances,
      card: [{ who: ['UserName'], figures: [['个人绩效合计', total, money()]] }],
      opens: opens('BidProjectPerformance', '/pagesOA/ZbWorkSpace/Performance/Detail')
    })
  ]
})
