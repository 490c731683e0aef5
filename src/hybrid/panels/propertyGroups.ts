/** Groups the properties of an element in the model. */

interface PropertyRow {
  type: string
  name: string
  value: string
}
export interface PropertyGroup {
  type: string
  data: PropertyRow[]
}

const sizes = '尺寸标注'
const materials = '材质和装饰'

/** Units by a word in the property's name. A name may contain several. */
const units: [words: RegExp, unit: string][] = [
  [/长度|周长|厚|宽度|高|窗嵌入/, 'm'],
  [/面积/, 'm²'],
  [/体积/, 'm³'],
  [/角度|坡度/, '°']
]

/** Adds the unit to a dimension, and limits it to three decimals. */
function measure(row: PropertyRow): PropertyRow {
  const { name, value } = row
  if (!value || Number.isNaN(Number(value))) return row
  const number = /\.\d{1,3}$/.test(value) ? value : Number(value).toFixed(3)
  const found = units.filter(([words]) => words.test(name)).map(([, unit]) => unit)
  return { ...row, value: [number, ...found].join(' ') }
}

function swap(types: string[], a: number, b: number): void {
  ;[types[a], types[b]] = [types[b] as string, types[a] as string]
}

/** Returns the element's ID, then its dimensions and materials, and then all other groups in the order of the model. */
export function groupProperties(id: string, rows: readonly PropertyRow[]): PropertyGroup[] {
  const types = [...new Set(rows.map(({ type }) => type))]
  for (const [place] of types.entries()) {
    if (types[place] === sizes) swap(types, place, 0)
    if (types[place] === materials && types.length > 1) swap(types, place, 1)
  }
  const groups = types.map(type => {
    const data = rows.filter(row => row.type === type)
    return { type, data: type === sizes ? data.map(measure) : data }
  })
  return [{ type: '构件信息', data: [{ type: '构件信息', name: '构件ID', value: id }] }, ...groups]
}
