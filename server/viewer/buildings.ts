/** The elements of the demo models, as the server of a real model would have read them from its file. */
import { createHash } from 'node:crypto'
import { gatehouse } from '../../scripts/models'
import { elementsOf, type Part, type Plan } from '../../scripts/models-pack'
import { tower } from '../../scripts/models-tower'

/** By the name of their package. The broken one has the same elements as the tower. */
const plans: Record<string, Plan> = { [tower.stem]: tower, [gatehouse.stem]: gatehouse, DemoBroken000001: tower }

export type Element = ReturnType<typeof elementsOf>[number] & Pick<Part, 'size'>

const known = new Map<string, ReadonlyMap<string, Element>>()
/** The elements of a model by their numbers. */
export function elementsIn(DBName: string): ReadonlyMap<string, Element> {
  const plan = plans[DBName]
  const elements = known.get(DBName) ?? new Map(plan && (elementsOf(plan) as Element[]).map(element => [String(element.id), element]))
  known.set(DBName, elements)
  return elements
}

interface Kind {
  category: string
  family: string
  /** The place of the works in the bill of quantities. */
  cost: [number: string, name: string, unit: 'm³' | 'm²' | '根', price: number]
  finish: Record<string, string>
}
const concrete = { 混凝土: 'C40 商品混凝土', 抗渗等级: 'P6' }
const kinds: Record<string, Kind> = {
  楼板: { category: '楼板', family: '楼板', cost: ['010505001001', '有梁板', 'm³', 862.4], finish: concrete },
  剪力墙: { category: '墙', family: '基本墙', cost: ['010504001001', '直形墙', 'm³', 918.7], finish: concrete },
  结构柱: { category: '柱', family: '混凝土-矩形-柱', cost: ['010502001001', '矩形柱', 'm³', 946.2], finish: { 混凝土: 'C50 商品混凝土' } },
  幕墙: {
    category: '围护',
    family: '幕墙嵌板',
    cost: ['011209001001', '带骨架幕墙', 'm²', 1268],
    finish: { 面板: '双银 Low-E 中空钢化玻璃 8+12A+8', 龙骨: '铝合金型材 氟碳喷涂 深灰' }
  },
  砖墙: { category: '墙', family: '基本墙', cost: ['010401003001', '实心砖墙', 'm³', 486.3], finish: { 砌体: 'MU10 页岩砖 M7.5 砂浆' } },
  地坪: { category: '楼板', family: '楼板', cost: ['010501001001', '垫层', 'm³', 512.8], finish: { 面层: '混凝土固化地坪' } },
  屋面板: { category: '楼板', family: '楼板', cost: ['010505003001', '平板', 'm³', 874.5], finish: concrete }
}
const kindOf = ({ kind }: Element): Kind => kinds[kind] ?? (kinds.楼板 as Kind)
const nameOf = ({ name, id }: Element): string => `${name} ${id}`

export const component = (element: Element) => {
  const { category, family } = kindOf(element)
  return { glid: String(element.id), name: nameOf(element), floor: element.storey, family, category }
}

/** Storeys, and below each its categories, families, types and elements. Only elements have short ids. */
export function treeOf(DBName: string) {
  const rows = new Map<string, { glid: string; pGlid: string; name: string; level: number }>()
  for (const element of elementsIn(DBName).values()) {
    const { category, family } = kindOf(element)
    let pGlid = '0'
    for (const [level, name] of [element.storey, category, family, element.name].entries()) {
      const glid = createHash('md5').update(`${DBName}/${pGlid}/${name}`).digest('hex')
      rows.set(glid, { glid, pGlid, name, level })
      pGlid = glid
    }
    const glid = String(element.id)
    rows.set(glid, { glid, pGlid, name: nameOf(element), level: 4 })
  }
  return [...rows.values()]
}

/** Length, width and thickness in metres, the largest first. */
const measuresOf = ({ size }: Element): [number, number, number] =>
  size.map(side => side / 1000).toSorted((a, b) => b - a) as [number, number, number]

export function propertiesOf(element: Element) {
  const [length, width, thickness] = measuresOf(element)
  const { family, category, finish } = kindOf(element)
  const groups: Record<string, Record<string, string>> = {
    约束: { 底部标高: element.storey, 底部偏移: '0' },
    标识数据: { 类型名称: element.name, 族: family, 类别: category },
    材质和装饰: finish,
    尺寸标注: {
      长度: String(length),
      高度: String(width),
      厚度: String(thickness),
      面积: String(length * width),
      体积: String(length * width * thickness)
    }
  }
  return Object.entries(groups).flatMap(([type, rows]) => Object.entries(rows).map(([name, value]) => ({ type, name, value })))
}

const quantityOf = (element: Element): number => {
  const [length, width, thickness] = measuresOf(element)
  return kindOf(element).cost[2] === 'm³' ? length * width * thickness : length * width
}

/** The cost of an element, and the quantity of its kind. */
export function costOf(DBName: string, element: Element) {
  const [InventoryNo, InventoryName, InventoryUnit, price] = kindOf(element).cost
  const same = [...elementsIn(DBName).values()].filter(({ kind }) => kind === element.kind)
  const [all, one] = [same.reduce((sum, other) => sum + quantityOf(other), 0), quantityOf(element)]
  return [
    {
      InventoryNo,
      InventoryName,
      InventoryFeature: Object.entries(kindOf(element).finish)
        .map(([name, value]) => `${name}：${value}`)
        .join('；'),
      InventoryUnit,
      GCSL: all.toFixed(3),
      Quantity: one.toFixed(3),
      ZHDJ: price.toFixed(2),
      HJ: (one * price).toFixed(2)
    }
  ]
}
