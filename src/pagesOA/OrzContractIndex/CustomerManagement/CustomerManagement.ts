/*
 * Puts the areas of opportunities, units and visits side by side as tabs.
 */
import { areaTabs } from '@/shapes/area/area'
import { opportunities } from './parts/opportunities'
import { units } from './parts/units'
import { visits } from './parts/visits'

export default areaTabs('客户管理', [
  ['商机列表', opportunities],
  ['客户列表', units],
  ['拜访记录列表', visits]
])
