import { contractKinds } from '@/entities/contractPlan'
import type { Tab } from '@/shapes/area/area'
import { where } from '@/utils/where'

/** Tabs for the kinds of contract that plans and tenders lead to. */
export const kindTabs: Tab[] = [{ text: '全部' }, ...contractKinds.map(text => ({ text, where: where`ContractType=${text}` }))]
