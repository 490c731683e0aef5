/** The types of requests, by the form names in approval templates. */
import { businessTrip } from './businessTrip'
import { goOut } from './goOut'
import { leave } from './leave'
import { missedPunch } from './missedPunch'
import type { Request } from './request'
import { workOvertime } from './workOvertime'

export const requests: ReadonlyMap<string | undefined, Request> = new Map([
  ['出差', businessTrip],
  ['请假', leave],
  ['外出', goOut],
  ['加班', workOvertime],
  ['补卡', missedPunch]
])
