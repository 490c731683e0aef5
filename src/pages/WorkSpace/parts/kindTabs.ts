import { contractKinds } from '@/entities/contractPlan'
import type { Tab } from '@/shapes/area/area'
import { where } from '@/utils/where'

/** Plans and tenders are parted by what is bought. */
export const kindTabs: Tab[] = [{ text: '全部' }, ...contractKinds.map(text => ({ text, where: where`ContractType=${text}` }))]
