import { areaTabs } from '@/shapes/area/area'
import { opportunities } from './opportunities'
import { units } from './units'
import { visits } from './visits'

export default areaTabs('客户管理', [
  ['商机列表', opportunities],
  ['客户列表', units],
  ['拜访记录列表', visits]
])
