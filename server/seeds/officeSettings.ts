/*
 * Turns the option lists into setting rows whose values are JSON text. The organisation's settings
 * combine `choices` with a tree of building types, one row per key, while the selectable business
 * lines go into a single system row with an empty scope.
 */
import { projectTypes } from '../areas/core/system'
import { at, stableId } from './make'
import { store } from './store'

/** The options of the forms in OA mode. */
export const choices = {
  OrzBusinessContractStatus: ['洽谈中', '已签订', '履行中', '已完成', '已终止'].map(Name => ({ Name })),
  ConsultationCategory: ['全过程咨询', '造价咨询', '工程监理', '招标代理', '投资咨询', 'BIM 咨询'].map(Name => ({ Name })),
  Professional: ['土建', '安装', '市政', '园林', '装饰', '幕墙'],
  ExternalBusinessType: ['政府投资', '国有企业', '民营企业', '外资企业'],
  CostContractCategory: ['单项合同', '框架合同', '年度合同'],
  TenderChargeType: ['按中标价差额累进', '固定费用', '按标段计费']
}

const buildingKinds = {
  建筑: {
    居住建筑: ['住宅', '公寓', '宿舍'],
    公共建筑: ['文化建筑', '教育建筑', '医疗建筑', '办公建筑', '交通建筑'],
    工业建筑: ['厂房', '仓库']
  },
  市政: { 道路工程: ['城市道路', '桥梁'], 管网工程: ['综合管廊', '给排水管网'], 环境工程: ['污水处理', '垃圾处理'], 水利工程: ['河道整治'] }
}

/** Types of buildings as a tree, each with its own number. */
function kindTree() {
  let Sort = 0
  // Arguments are evaluated before the body runs, so children take their numbers before their
  // parent. 住宅, 公寓 and 宿舍 get 1 to 3, their group 居住建筑 gets 4, and the root 建筑 gets 14. Siblings
  // still ascend.
  const node = (Name: string, Children: object[] = []) => ({ Name, Sort: ++Sort, Unit: '㎡', Children })
  return Object.entries(buildingKinds).map(([kind, groups]) =>
    node(
      kind,
      Object.entries(groups).map(([group, types]) =>
        node(
          group,
          types.map(type => node(type))
        )
      )
    )
  )
}

export const storeOfficeSettings = (organisation: string): void =>
  store(
    'OrzSetting',
    organisation,
    Object.entries({ ...choices, ProjectTypeTree: kindTree() }).map(([Key, value]) => ({
      by: '石明远',
      at: at(300, '09:00'),
      Key,
      Value: JSON.stringify(value)
    }))
  )

/** The business lines whose projects can be selected. */
export function storeSystemSettings(): void {
  // Source keeps the name and key of every line, while Value lists the names alone. Both come from
  // the same array, so all lines start out selected.
  const lines = Object.entries(projectTypes).map(([Key, Name]) => ({ Name, Key }))
  store('SysSetting', '', [
    {
      by: '石明远',
      at: at(300, '09:00'),
      ID: stableId('setting', 'CreatedProjectType'),
      Key: 'CreatedProjectType',
      Source: JSON.stringify(lines),
      Value: JSON.stringify(lines.map(({ Name }) => Name))
    }
  ])
}
