/** A project's own record, and the values of its form. */
import { cutTime } from '@/common/dates'
import { parseList, parseRecord } from '@/entities/json'
import { isSame } from '@/entities/merge'
import { sumOf, toNumber } from '@/entities/numbers'
import { place } from '@/entities/place'
import type { FormField, FormValues } from '@/forms/formList/fields'

type Fields = Record<string, unknown>
/**
 * One category of the project with its amounts; the amounts are read by name through the index
 * signature of Fields.
 */
export interface Scale extends Fields {
  ScaleUnit?: string
  /**
   * The position in the form. It may be missing or text, so valuesOf converts it before sorting.
   */
  Sort?: number
}

/**
 * The columns that are added up in totals. The constant type restricts totalOf to these names.
 */
const amounts = ['ProjectScale', 'InvestmentAmount', 'ContractAmount', 'CompletedAmount'] as const
const totalOf = (scales: readonly Scale[], amount: (typeof amounts)[number]): number => sumOf(scales.map(scale => scale[amount]))

/** One row for each unit. Where only one category has the unit, its row is the total. */
export function totals(scales: readonly Scale[]): Scale[] {
  // A Set keeps the order of first appearance, so the totals follow the order of the categories.
  // Rows without a unit form a group of their own.
  const units = [...new Set(scales.map(({ ScaleUnit }) => ScaleUnit))]
  return units.map(unit => {
    const sameUnit = scales.filter(({ ScaleUnit }) => ScaleUnit === unit)
    // Sums become text with two decimals: 100 and 50.5 give "150.50".
    const sums = Object.fromEntries(amounts.map(amount => [amount, totalOf(sameUnit, amount).toFixed(2)]))
    // The first row supplies the other fields, such as the unit. The sums replace its amounts only
    // if several rows share the unit; a single row keeps its amounts exactly as stored, without
    // rounding.
    return { ...sameUnit[0], ...(sameUnit.length > 1 && sums) }
  })
}

/**
 * The address field of the form gets this as its mark. addressOf also has the hyphen in its
 * pattern for leading separators, so both have to change together.
 */
const separator = '-'
/** "浙江省-杭州市-余杭区-临溪大道 1 号"; the street may contain a hyphen, too. */
const addressOf = ({ Province, City, Area, Address }: Fields): string =>
  [Province, City, Area]
    .map(part => part ?? '')
    .join(separator)
    .replace(/^-+/, '') + (Address ? separator + Address : '')
/**
 * The inverse of addressOf only while the province is present: without it, the leading separators
 * are gone and each part would move one place forward.
 */
function partsOf(address: string): Fields {
  // The first three parts are fixed, and whatever follows is the street. From "浙江省-杭州市-余杭区-临溪大道-1
  // 号", street is ['临溪大道', '1 号'], which the join turns back into "临溪大道-1 号". Parts that are
  // missing become empty strings.
  const [Province = '', City = '', Area = '', ...street] = address.split(separator)
  return { Province, City, Area, Address: street.join(separator) }
}

/**
 * Flattens the project and its two nested records into the single level that the form needs;
 * projectOf puts them back.
 */
export function valuesOf(project: Fields): FormValues {
  // Both dates are taken out of the nested record first. Otherwise the spread of sub below would
  // overwrite the shortened dates with the stored ones.
  const { ProjectStartDate, ProjectEndDate, ...sub } = parseRecord(project.ProjectInfoSubTable) ?? {}
  const extend = parseRecord(project.ProjectInfoExtend) ?? {}
  // Sorts a copy, so the parsed list isn't reordered. A category without a usable Sort counts as
  // 0.
  const scales = parseList<Scale>(project.ProjectConstructionScales).toSorted((a, b) => (toNumber(a.Sort) ?? 0) - (toNumber(b.Sort) ?? 0))
  return {
    Name: project.Name,
    address: addressOf(extend),
    PointCoordinates: place.read(project.PointCoordinates),
    ProjectStartDate: cutTime(ProjectStartDate as string),
    ProjectEndDate: cutTime(ProjectEndDate as string),
    ProjectStage: extend.ProjectStage,
    ...sub,
    ProjectConstructionScales: scales,
    ProjectConstructionScalesSum: totals(scales),
    Picture: parseList(project.Picture),
    AnnexFile: parseList(project.AnnexFile)
  }
}

/** The record to send: changed fields, and everything else as the server has sent it. */
export function projectOf(project: Fields, values: FormValues): Fields {
  // These fields are part of the nested ProjectInfoSubTable, so they are picked out here and don't
  // go to the top level of the record.
  const { ProjectStartDate, ProjectEndDate, ProjectCode, Abbreviation, IsFocus } = values
  // The totals are calculated from this list again when saving; the ProjectConstructionScalesSum
  // among the form's values is not used.
  const scales = parseList<Scale>(values.ProjectConstructionScales)
  const extend = parseRecord(project.ProjectInfoExtend) ?? {}
  // The stored project comes first so that what follows replaces it. The nested records are
  // rebuilt in the same way, which keeps fields that the form doesn't know. An empty end date is
  // sent as null, and pictures and videos go as JSON text.
  return {
    ...project,
    Name: values.Name,
    ProjectInfoSubTable: {
      ...parseRecord(project.ProjectInfoSubTable),
      ProjectStartDate,
      ProjectEndDate: ProjectEndDate || null,
      ProjectCode,
      Abbreviation,
      IsFocus: Boolean(IsFocus)
    },
    ProjectInfoExtend: {
      ...extend,
      ProjectStage: values.ProjectStage,
      // Without a province, the parts of an address can't be told apart.
      ...(values.address !== addressOf(extend) && partsOf(String(values.address ?? '')))
    },
    // The stored place can contain more than the form shows of it.
    ...(!isSame(values.PointCoordinates, place.read(project.PointCoordinates)) && {
      PointCoordinates: place.write(place.read(values.PointCoordinates))
    }),
    ProjectConstructionScales: scales,
    ProjectConstructionScalesSum: totals(scales),
    Picture: JSON.stringify(parseList(values.Picture)),
    AnnexFile: JSON.stringify(parseList(values.AnnexFile))
  }
}

/**
 * The codes are the keys that valuesOf fills and projectOf reads, so a new field usually needs an
 * entry in both.
 */
export const fields: FormField[] = [
  { code: 'Name', label: '项目名称', placeholder: '请输入' },
  { code: 'address', label: '项目地址', el: 'area', streetInput: true, mark: separator, placeholder: '请输入', required: false },
  { code: 'PointCoordinates', label: '企业看板位置', el: 'mapLocation', required: false },
  { code: 'ProjectStartDate', label: '起始时间', el: 'date', timeType: 'date', placeholder: '请选择' },
  {
    code: 'ProjectEndDate',
    label: '结束时间',
    el: 'date',
    timeType: 'date',
    placeholder: '请选择',
    required: false,
    // The dates are compared as text, which matches their order only while both are written year
    // first with padded numbers: "2024-05-02" is after "2024-05-01". Equal dates pass, and so does
    // an open end.
    refuse: ({ ProjectStartDate: start, ProjectEndDate: end }) => (end && String(start) > String(end) ? '起始时间大于结束时间' : undefined)
  },
  { code: 'ProjectCode', label: '项目编号', el: 'selectPop', Pop: true, typeList: [{ text: '手动输入' }, { text: 'MC[2021]' }] },
  {
    code: 'ProjectStage',
    label: '当前阶段',
    el: 'select',
    placeholder: '请输入',
    required: false,
    list: ['决策阶段', '勘察设计', '招标采购', '施工阶段', '竣工阶段', '运维阶段']
  },
  { code: 'Abbreviation', label: '项目简称', placeholder: '请输入', required: false },
  { code: 'IsFocus', label: '重点项目', el: 's', required: false },
  {
    code: 'ProjectConstructionScales',
    label: '项目类别',
    el: 'addProjectBasic',
    required: false,
    // Compares the sums over all categories, not row by row: contracts of 100 and 50 allow 120
    // completed in the first row if the second has at most 30. Equal sums pass.
    refuse(values) {
      const scales = parseList<Scale>(values.ProjectConstructionScales)
      return totalOf(scales, 'CompletedAmount') > totalOf(scales, 'ContractAmount') ? '保存失败：已完成产值不能超过总产值!' : undefined
    }
  },
  { code: 'ProjectConstructionScalesSum', label: '合计', el: 'addProjectBasic', sum: true, required: false },
  { code: 'ConsultationType', label: '咨询类别', disabled: true, required: false },
  { code: 'Picture', label: '效果图', el: 'uploadVideo', Type: 'image', required: false },
  { code: 'AnnexFile', label: '介绍视频', el: 'uploadVideo', Type: 'video', required: false }
]
