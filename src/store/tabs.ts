/** The tabs of project mode and office mode. */
import type { Mode } from './keys'

export type TabBar = 'mainTab' | 'secondTab'
export interface TabItem {
  name: string
  text: string
  /** Picture under static/tabbar/; the current tab shows the one that ends in "_active". */
  icon: string
}
export interface TabConfig {
  tabPath: string
  tabList: TabItem[]
  /** The frame inside a chosen project; none in OA mode. */
  secondTabPath: string
  secondTabList: TabItem[]
}

const tab = (name: string, text: string, icon = name): TabItem => ({ name, text, icon })

const qz: TabConfig = {
  tabPath: '/pages/tab/tab',
  tabList: [tab('project', '项目'), tab('contacts', '通讯录'), tab('my', '我的')],
  secondTabPath: '/pages/project/tab/tab',
  secondTabList: [tab('index', '首页', 'home'), tab('circles', '审批'), tab('workMenu', '工作菜单'), tab('contacts', '通讯录')]
}
const oa: TabConfig = {
  tabPath: '/pagesOA/tab/tab',
  tabList: [tab('index', '首页', 'home'), tab('project', '项目'), tab('schedule', '日程'), tab('contacts', '通讯录'), tab('my', '我的')],
  secondTabPath: '',
  secondTabList: []
}

export const versionConfig = (mode: Mode): TabConfig => (mode === 'QZ' ? qz : oa)
