import { useCascaderAreaData } from '@vant/area-data'

export type Area = {
  /** The district's official number. */
  value: number
  label: string
  children?: Area[]
}

/** A selected area: the names and the numbers of its parts, each joined by the field's separator. */
export interface AreaValue {
  value: string
  code: string
  id: string
}

type Given = ReturnType<typeof useCascaderAreaData>
const read = (areas: Given): Area[] =>
  areas.map(({ text, value, children }) => ({ label: text, value: Number(value), ...(children && { children: read(children) }) }))

/** The provinces of China with their cities and districts. */
export const areaData: Area[] = read(useCascaderAreaData())
